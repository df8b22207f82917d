#include "tests/support/allocations.h"
#include "tests/support/test.h"

namespace {

Ref<ParticleSystem> system(Ref<Object> parent = {}) {
  auto made = Object::create("sparks", parent)->add<ParticleSystem>();
  made->rate = 10;
  made->lifetime = 2;
  return made;
}

}  // namespace

TEST(Particles, flyFadeAndEnd) {
  Headless game;
  auto loop = system(), burst = system(), silent = system();
  burst->looping = false;
  silent->autoPlay = false;
  silent->stop(true);
  game.run(1.05);
  EXPECT_EQ(loop->count(), 10);
  EXPECT_EQ(burst->count(), 10);
  EXPECT_FALSE(silent->isPlaying());
  game.run(2);
  EXPECT_NEAR(loop->count(), 20, 1) << "as many end as begin";
  EXPECT_NEAR(burst->count(), 10, 1);
  game.run(2);
  EXPECT_FALSE(burst->isPlaying());
  EXPECT_EQ(burst->count(), 0);

  loop->most = 5;
  game.run(3);
  EXPECT_EQ(loop->count(), 5);
  loop->stop();
  EXPECT_TRUE(loop->isPlaying()) << "what flies ends by itself";
  game.run(2.1);
  EXPECT_FALSE(loop->isPlaying());
}

TEST(Particles, systemsBelowGoAlong) {
  Headless game;
  auto outer = system(), inner = system(outer->object());
  game.run(1.05);
  EXPECT_EQ(outer->count(), 20);
  outer->stop(true);
  EXPECT_EQ(inner->count(), 0);
  game.run(1);
  EXPECT_EQ(outer->count(), 0);
  outer->play();
  game.run(1.05);
  EXPECT_EQ(inner->count(), 10);
}

TEST(Particles, steadyFramesAllocateNothing) {
  Headless game;
  system()->rate = 50;
  game.run(4);
  auto before = allocations();
  for (int i = 0; i < 100; ++i) game.step();
  EXPECT_EQ(allocations(), before);
}
