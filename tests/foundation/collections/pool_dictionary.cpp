/*
 * Checks a keyed cache that counts the references to its entries and adds up their weights, both
 * directly and through handles. An entry in use stays; one whose references are gone is kept for
 * reuse until a new entry or a raised weight needs its room, and the one released longest ago goes
 * first. A closed handle gives its reference back at once, while that of a destroyed one waits for
 * UpdateGarbages. The random run holds the cache against the handles still alive.
 */
#include "foundation/collections/pool_dictionary.h"

#include <random>

#include "tests/foundation/error_of.h"
#include "tests/support/test.h"

namespace {

using Cache = PoolDictionary<std::string, int>;
using Handle = PoolDictionaryAutoObj<std::string, int>;

// "a1 b2 | c d": in use with their references, then kept without use, the last released first.
std::string Text(const Cache& cache) {
  // The used entries are sorted so that the expected texts do not depend on the order of the walk;
  // the kept ones stay unsorted because their order is part of what is checked.
  std::vector<std::string> used;
  std::string kept = "|";
  for (auto& entry : cache.GetEnumerator()) {
    if (entry->RefCount > 0)
      used.push_back(entry->Key + std::to_string(entry->RefCount) + " ");
    else
      kept += " " + entry->Key;
  }
  std::ranges::sort(used);
  return fmt::format("{}{}", fmt::join(used, ""), kept);
}

TEST(PoolDictionary, roomForNewEntries) {
  // The number of entries is a hard limit and the weight a soft one: "heavy" goes in with 500 over
  // a limit of 100. A weight capacity of 0 sets no limit, so the first case may hold 10 under it.
  struct Case {
    int capacity, weightCapacity;
    std::function<void(Cache&)> action;
    std::string left;
    int weight;
  } cases[] = {
      {2,  0,
       [](Cache& c) {
         c.Add("a", 1, 5), c.Add("b", 2, 5);
         c.Decommit("a", false);
         c.Add("c", 3, 5);
       },                                                                     "b1 c1 |",  10  },
      {10, 100, // reaching the limit is too much already
       [](Cache& c) {
         // 30 + 30 + 40 is exactly 100, so x, released first, is dropped, which leaves 30 + 40 =
         // 70.
         c.Add("x", 1, 30), c.Add("y", 2, 30);
         c.Decommit("x", false), c.Decommit("y", false);
         c.Add("z", 3, 40);
       },                                                      "z1 | y",   70  },
      {10, 100, // nothing weighs nothing
       [](Cache& c) {
         c.Add("x", 1, 100, false);
         c.Add("y", 2, 0);
       },                                                      "y1 | x",   100 },
      {10, 100, [](Cache& c) { c.Add("heavy", 1, 500); },                     "heavy1 |", 500 },
      {10, 100, // room is made for the entry itself, never by dropping it
       [](Cache& c) {
         c.Add("x", 1, 30, false), c.Add("y", 2, 30, false);
         c.ModifyWeight("x", 90);
       },                                                      "| x",      90  },
      {10, 100,
       [](Cache& c) {
         c.Add("x", 1, 30), c.Add("y", 2, 30, false);
         c.ModifyWeight("x", 1000);
       },                                                                     "x1 |",     1000},
      {10, 100, [](Cache& c) { c.Add("x", 1, -5), c.ModifyWeight("x", -7); }, "x1 |",     0   },
  };
  for (auto& c : cases) {
    Cache cache(c.capacity, c.weightCapacity);
    c.action(cache);
    EXPECT_EQ(Text(cache), c.left);
    EXPECT_EQ(cache.WeightCurrent, c.weight) << c.left;
  }

  Cache full(2, 0);
  // With both places taken by entries in use nothing can be dropped, so the third add throws and
  // leaves entries and weight as they were.
  full.Add("a", 1, 0), full.Add("b", 1, 0);
  EXPECT_EQ(ErrorOf([&] { full.Add("c", 1, 1); }), "overflow: PoolDictionary Error: overflow");
  EXPECT_EQ(Text(full), "a1 b1 |");
  EXPECT_EQ(full.WeightCurrent, 0);
  EXPECT_EQ(ErrorOf([] {
              Cache cache(9, 0);
              cache.Add("a", 1, 0), cache.Add("a", 1, 0);
            }),
            "invalid argument: PoolDictionary Error: the key is already in use");
}

TEST(PoolDictionary, referencesAndGenerations) {
  Cache cache(10, 0);
  auto first = cache.Add("a", 1, 3);
  EXPECT_EQ(cache.Commit("a"), first);
  EXPECT_EQ(first->ForegroundGeneration, 1);
  EXPECT_TRUE(cache.Decommit("a", false));
  EXPECT_EQ(Text(cache), "a1 |");
  EXPECT_TRUE(cache.Decommit("a", false));
  EXPECT_FALSE(cache.Decommit("a", false));
  EXPECT_EQ(cache.Commit("a"), first);  // the same data again
  // The generation rises when an unused entry is taken up again, not with each further reference:
  // it was still 1 after the first Commit above.
  EXPECT_EQ(first->ForegroundGeneration, 2);

  // A queued release counts if its generation matches the current one of the entry: 1 is ignored
  // against 2, and so is a key that is not there.
  cache.InternalAddGarbage("a", 1);  // of somebody who took it before
  cache.InternalAddGarbage("gone", 1);
  cache.UpdateGarbages();
  EXPECT_EQ(Text(cache), "a1 |");
  cache.InternalAddGarbage("a", 2);
  cache.UpdateGarbages();
  EXPECT_EQ(Text(cache), "| a");

  EXPECT_EQ(cache.GetReferenceCount("a"), 0);
  EXPECT_EQ(cache.GetReferenceCount("b"), -1);
  EXPECT_TRUE(cache.Remove("a"));
  EXPECT_FALSE(cache.Remove("a"));
  EXPECT_EQ(cache.WeightCurrent, 0);
}

TEST(PoolDictionary, handles) {
  auto cache = std::make_shared<Cache>(10, 0);
  Handle handle;
  EXPECT_EQ(handle.Generation(), -1);
  EXPECT_EQ(handle.RefCount(), -2);
  EXPECT_FALSE(handle.Commit("a", cache));
  handle.Open("a", 1, 5, cache);
  EXPECT_EQ(handle.RefCount(), 1);
  {
    Handle second, third;
    EXPECT_TRUE(second.Commit("a", cache));
    EXPECT_TRUE(third.Commit("a", cache));
    EXPECT_TRUE(third.Commit("a", cache));  // again: still one reference
    EXPECT_EQ(Text(*cache), "a3 |");
    second.Close();
    EXPECT_EQ(Text(*cache), "a2 |");
  }
  EXPECT_EQ(Text(*cache), "a2 |");  // the dropped one waits for the frame's turn
  cache->UpdateGarbages();
  EXPECT_EQ(Text(*cache), "a1 |");

  cache->Add("b", 2, 0, false);
  // Commit lets go of the entry held before, and does so even when the new key is not found, as
  // the next call with "c" shows.
  EXPECT_TRUE(handle.Commit("b", cache));
  EXPECT_EQ(Text(*cache), "b1 | a");
  EXPECT_FALSE(handle.Commit("c", cache));
  EXPECT_EQ(Text(*cache), "| b a");

  handle.ForceSet("own", 7, -1);
  EXPECT_EQ(handle.Value(), 7);
  EXPECT_EQ(handle.RefCount(), -2);
  EXPECT_FALSE(handle.ModifyWeight(3));
}

// A handle dropped late must not take away the reference of whoever uses the entry now.
TEST(PoolDictionary, handleOutlivesItsReference) {
  auto cache = std::make_shared<Cache>(10, 0);
  Handle now;
  {
    Handle late;
    late.Open("a", 1, 5, cache);
    // Takes the reference away from late, which still believes it holds one. The Commit below then
    // starts generation 2, so the release that late leaves behind for generation 1 is ignored.
    cache->DecommitForceAll();
    now.Commit("a", cache);
  }
  cache->UpdateGarbages();
  EXPECT_EQ(Text(*cache), "a1 |");

  auto orphan = std::make_unique<Handle>();
  orphan->Commit("a", cache);
  now.Close();
  cache.reset();
  EXPECT_EQ(orphan->Value(), 1);  // it keeps its cache
}

TEST(PoolDictionary, randomOperations) {
  std::mt19937 random(6);
  auto below = [&](int n) { return int(random() % unsigned(n)); };
  auto cache = std::make_shared<Cache>(12, 100);
  std::vector<std::unique_ptr<Handle>> handles(8);
  for (int step = 0; step < 50'000; ++step) {
    auto& handle = handles[size_t(below(8))];
    std::string key(1, char('a' + below(20)));
    switch (below(6)) {
      case 0:
        handle.reset();
        break;
      case 1:
        if (handle) handle->Close();
        break;
      case 2:
        cache->UpdateGarbages();
        break;
      case 3:
        if (handle) handle->ModifyWeight(below(40));
        break;
      default:
        handle = std::make_unique<Handle>();
        if (handle->Commit(key, cache)) break;
        if (ErrorOf([&] { handle->Open(key, step, below(40), cache); }) != "")
          ASSERT_EQ(cache->UncommitCount(), 0);  // only when everything is in use
    }
    // References of destroyed handles stay counted until the next UpdateGarbages, so an entry may
    // have more references than live handles, but not fewer.
    std::map<std::string, int> held;
    for (auto& h : handles)
      if (h && h->Dictionary) ++held[h->Key()];
    int64_t weight = 0;
    for (auto& entry : cache->GetEnumerator()) {
      weight += entry->Weight;
      ASSERT_GE(entry->RefCount, held[entry->Key]);
      held.erase(entry->Key);
    }
    ASSERT_EQ(std::ranges::count_if(held, [](auto& h) { return h.second > 0; }), 0);  // none in use was dropped
    ASSERT_EQ(cache->WeightCurrent, weight);
    ASSERT_LE(cache->Count(), 12);
  }
}

}  // namespace
