/*
 * Checks how a pool lends out a fixed number of entries and how a particle engine lives within
 * one. poolOf builds the entries under a switched-off object and turns it on at the end, so the
 * pool starts with its list complete. Entries are shown by index and come back when hidden;
 * particles also come back when their life is over or they pass their limit.
 */
#include "foundation/task_manager.h"
#include "tests/support/allocations.h"
#include "tests/support/test.h"
#include "ui/pool/pool.h"
#include "ui/widgets/particles.h"

namespace {

template <class P, class Entry>
Ref<P> poolOf(int count) {
  auto object = Object::create("pool", {}, true);
  object->setActive(false);
  auto pool = object->add<P>();
  for (int i = 0; i < count; ++i) {
    auto entry = Object::create("entry", object, true);
    pool->pool.push_back(entry->add<Entry>());
    if constexpr (std::derived_from<Entry, GraphicCache>)
      pool->pool.back().template as<Entry>()->graphic = Object::create("picture", entry, true)->add<Image>();
  }
  object->setActive(true);
  return pool;
}

}  // namespace

TEST(Pools, handOutInTurn) {
  Headless game;
  auto pool = poolOf<Pool, PoolCache>(3);
  EXPECT_EQ(pool->RemainCount(), 3);
  EXPECT_FALSE((*pool)[0]->IsActivate());

  auto take = [&] { return pool->ShowCache(pool->NextIndex())->Index(); };
  EXPECT_EQ(take(), 0);
  EXPECT_EQ(take(), 1);
  EXPECT_TRUE(pool->HideCache(0));
  EXPECT_FALSE(pool->HideCache(0));
  // The search goes on from the last index handed out, so 2 comes before the freed 0. That leaves
  // 1 as the entry shown longest, at the head of the visible ones.
  EXPECT_EQ(take(), 2);
  EXPECT_EQ(take(), 0);
  EXPECT_EQ(pool->VisibledFirstNode()->Value->Index(), 1);

  std::vector<std::string> log;
  Delegate<void(LogLevel, const std::string&, const std::string&)> listener =
      [&](LogLevel, const std::string& text, const std::string&) { log.push_back(text); };
  Log::written.add(listener);
  EXPECT_FALSE(pool->ShowCache(pool->NextIndex()));
  // Removed while log still exists, since the listener writes into it.
  Log::written.remove(listener);
  EXPECT_EQ(log, std::vector<std::string>{"GRAHPIC_POOL_WARN:TOO_MANY_USING_CACHE:Pool, POOL_COUNT:3"});

  auto stamp = (*pool)[2]->UniqueKey();
  pool->ShowCache(2);  // in use already
  EXPECT_EQ((*pool)[2]->UniqueKey(), stamp);
  EXPECT_EQ(pool->VisibledCount(), 3);
  pool->HideAll();
  EXPECT_EQ(pool->RemainCount(), 3);
  EXPECT_EQ(pool->ToString(), "{Type:Pool, Name:pool, Count:3, Remain:3}");
}

TEST(Particles, liveAndDieInThePool) {
  Headless game;
  Object::create("tasks")->add<CoroutineTaskManager>();
  auto engine = poolOf<ParticleEngine, ParticleCache>(5);
  // 60 a second, each living 0.45 s, would need about 27 entries at once, so the five are reused
  // as particles die. Emission ends after 1 s and the last particle by about 1.45 s, between the
  // looks at 1.2 s and 1.8 s.
  engine->emissionRate = 60, engine->duration = 1, engine->looping = false;
  engine->particleInfo.push_back({.minLifeTime = 0.45f, .maxLifeTime = 0.45f, .minRadius = 10, .maxRadius = 10});
  game.run(0.3);
  EXPECT_EQ(engine->VisibledCount(), 5);  // all it has, however fast it emits
  auto before = allocations();
  game.run(0.4);
  EXPECT_EQ(allocations(), before);
  game.run(0.5);
  EXPECT_FALSE(engine->IsPlaying());
  EXPECT_GT(engine->VisibledCount(), 0);  // those in flight finish
  game.run(0.6);
  EXPECT_EQ(engine->VisibledCount(), 0);
}

TEST(Particles, disappearBeyondTheirLimit) {
  Headless game;
  auto engine = poolOf<ParticleEngine, ParticleCache>(1);
  engine->autoPlay = false;
  // Nine seconds of life outlast the half second of the run, so only the limit can remove the
  // particle; a limit of zero means none.
  ParticleCache::Info fast{.minLifeTime = 9, .maxLifeTime = 9, .minSpeed = 20, .maxSpeed = 20};
  for (Vec2 limit : {
           Vec2{},
           Vec2{100, 100}
  }) {
    engine->ShowCache(0).as<ParticleCache>()->Play(engine->object(), &fast, limit);
    game.run(0.5);
    EXPECT_EQ(engine->VisibledCount(), limit == Vec2{} ? 1 : 0);
    engine->HideAll();
  }
}

TEST(Particles, kindsByWeight) {
  Headless game;
  auto engine = poolOf<ParticleEngine, ParticleCache>(1);
  engine->particleInfo = {{.probability = 100}, {.probability = 0}, {.probability = 300}};
  int counts[3] = {};
  // The result points into particleInfo, so the difference is an index. A weight of 100 out of 400
  // should win about 1000 of 4000 draws.
  for (int i = 0; i < 4000; ++i) ++counts[engine->GetParticleInfo() - engine->particleInfo.data()];
  EXPECT_NEAR(counts[0], 1000, 150);
  EXPECT_EQ(counts[1], 0);
  engine->particleInfo = {{.probability = 0}};
  EXPECT_EQ(engine->GetParticleInfo(), nullptr);
}
