/*
 * Lets four threads destroy handles while the main thread keeps opening new ones on the same
 * cache. The references come back when the main thread calls UpdateGarbages. Once the threads are
 * joined and the leftovers dropped, no reference may remain.
 */
#include "foundation/collections/pool_dictionary.h"
#include "tests/support/test.h"

namespace {

TEST(PoolDictionaryThreads, handlesDroppedElsewhere) {
  using Cache = PoolDictionary<int, std::shared_ptr<int>>;
  using Handle = PoolDictionaryAutoObj<int, std::shared_ptr<int>>;
  auto cache = std::make_shared<Cache>(4, 0);
  std::mutex lock;
  std::vector<std::unique_ptr<Handle>> dropped;
  std::atomic<bool> done = false;
  std::vector<std::thread> droppers;
  for (int i = 0; i < 4; ++i)
    droppers.emplace_back([&] {
      while (!done) {
        // Declared before the guard and so destroyed after it: the handle dies outside the lock,
        // while the main thread may be working on the cache.
        std::unique_ptr<Handle> mine;
        std::lock_guard guard(lock);
        if (dropped.empty()) continue;
        mine = std::move(dropped.back());
        dropped.pop_back();
      }
    });
  for (int step = 0; step < 20'000; ++step) {
    auto handle = std::make_unique<Handle>();
    int key = step % 3;
    if (!handle->Commit(key, cache)) handle->Open(key, std::make_shared<int>(key), 1, cache);
    ASSERT_EQ(*handle->Value(), key);
    {
      std::lock_guard guard(lock);
      dropped.push_back(std::move(handle));
    }
    cache->UpdateGarbages();
  }
  done = true;
  for (auto& thread : droppers) thread.join();
  dropped.clear();
  cache->UpdateGarbages();
  EXPECT_EQ(cache->CommitCount(), 0);
  EXPECT_EQ(cache->UncommitCount(), 3);
}

}  // namespace
