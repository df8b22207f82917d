/*
 * Four threads hand work and log lines to a game that goes on stepping, and nothing may be lost.
 */
#include "tests/support/test.h"

TEST(App, hearsOtherThreads) {
  Headless game;
  std::vector<std::string> written;
  Log::written.add([&](LogLevel, const std::string& text, const std::string&) { written.push_back(text); });
  int calls = 0;
  std::vector<std::thread> threads;
  for (int i = 0; i < 4; ++i)
    threads.emplace_back([&] {
      for (int j = 0; j < 50; ++j) {
        App::runOnMain([&calls] { ++calls; });  // unguarded: it runs on the main thread only
        Log::write(LogLevel::Error, "from afar");
        Time::microseconds();
      }
    });
  for (int i = 0; i < 5; ++i) game.step();
  for (auto& t : threads) t.join();
  // Collects what came in after the fifth step; 4 threads of 50 rounds make 200.
  game.step();
  EXPECT_EQ(calls, 200);
  EXPECT_EQ(written.size(), 200u);
  EXPECT_EQ(game.errors().size(), 200u);
}
