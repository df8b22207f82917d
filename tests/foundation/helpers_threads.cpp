/*
 * Runs random numbers, decompression, the email check and logging on four threads together and
 * counts the passes in which all the results are right.
 */
#include "foundation/gzip.h"
#include "foundation/log.h"
#include "foundation/string.h"
#include "tests/support/test.h"

// What its header offers to any thread, from four at once.
TEST(Helpers, fromAnyThread) {
  const std::string packed = GZipCompressor::Compress("the same text for all");
  std::atomic<int> right = 0;
  std::vector<std::thread> threads;
  for (int t = 0; t < 4; ++t)
    threads.emplace_back([&, t] {
      for (int i = 0; i < 50; ++i) {
        // Reseeds in passes 0, 10, 20, 30 and 40, while other threads may be drawing numbers.
        if (i % 10 == 0) SystemExtension::RandomSeedSafe(t);
        int number = SystemExtension::RandomRangeSafe(0, 10);
        double part = SystemExtension::RandomValueSafe();
        std::string text;
        GZipCompressor::Decompress(packed, text);
        bool isEmail = StringExtension::IsValidEmail("player@example.com", StringExtension::EmailType::Quarv);
        right += number >= 0 && number < 10 && part >= 0 && part < 1 && text == "the same text for all" && isEmail;
      }
      DebugX::Log("thread {0} is done", t);
    });
  for (auto& thread : threads) thread.join();
  // 4 threads x 50 passes; one wrong result leaves the sum short.
  EXPECT_EQ(right, 200);
}
