/*
 * Checks cancellation signals, waiting on a condition inside a coroutine, and background jobs. A
 * signal counts as cancelled through its own flag or through a check function, and a newer signal
 * of the same name cancels the older one. WaitUntil is driven by stepping the game until the
 * coroutine stores its outcome. The last tests start jobs and rely on Background::End, which
 * returns after the jobs are done and leaves Background usable again.
 */
#include "foundation/signal.h"
#include "foundation/task_manager.h"
#include "foundation/task_util.h"
#include "tests/support/test.h"

namespace {

TEST(Signals, flagAndCheck) {
  EXPECT_FALSE(CancellableSignal::IsCanceled(nullptr));
  CancellableSignal::Cancel(nullptr);
  bool gone = false;
  for (bool hasCheck : {false, true}) {
    auto signal = std::make_shared<CancellableSignal>(
        hasCheck ? [&] { return gone; } : CancellableSignal::BooleanFunction(), "shop");
    EXPECT_EQ(signal->ToString(), "shop");
    // The second pass would otherwise begin with the true left by the first.
    gone = false;
    EXPECT_FALSE(CancellableSignal::IsCanceled(signal));
    CancellableSignal::Cancel(signal);
    EXPECT_TRUE(CancellableSignal::IsCanceled(signal));
    gone = true;
    CancellableSignal::Reset(signal);
    // Reset clears the flag alone; a check that still says true keeps the signal cancelled.
    EXPECT_EQ(CancellableSignal::IsCanceled(signal), hasCheck);
  }
}

// g: a new request for "a"; h: one for "b"; c: cancel "a"; C: cancel all. Then who is cancelled, in order.
TEST(Signals, onlyTheNewestOfAName) {
  // Each digit is one signal in order of creation, 1 for cancelled. ghg makes a, b, a: the third
  // cancels the first and leaves b, so 100.
  struct Case {
    std::string sequence, canceled;
  } cases[] = {
      {"g",   "0"  },
      {"gg",  "10" },
      {"ggg", "110"},
      {"ghg", "100"},
      {"ghc", "10" },
      {"gcg", "10" },
      {"ghC", "11" },
      {"gCg", "10" }
  };
  for (auto& c : cases) {
    // The helper is shared by the cases; this cancels what the one before left.
    SingleTaskHelper::CancelAll();
    std::vector<std::shared_ptr<CancellableSignal>> signals;
    for (char step : c.sequence) {
      if (step == 'g') signals.push_back(SingleTaskHelper::GenerateSignal("a"));
      if (step == 'h') signals.push_back(SingleTaskHelper::GenerateSignal("b"));
      if (step == 'c') EXPECT_TRUE(SingleTaskHelper::Cancel("a"));
      if (step == 'C') SingleTaskHelper::CancelAll();
    }
    std::string canceled;
    for (auto& signal : signals) canceled += CancellableSignal::IsCanceled(signal) ? '1' : '0';
    EXPECT_EQ(canceled, c.canceled) << c.sequence;
  }
  EXPECT_FALSE(SingleTaskHelper::Cancel("never"));
  bool gone = false;
  auto signal = SingleTaskHelper::GenerateSignal("c", [&] { return gone; });
  EXPECT_FALSE(CancellableSignal::IsCanceled(signal));
  gone = true;
  EXPECT_TRUE(CancellableSignal::IsCanceled(signal));
}

TEST(Signals, fromFourThreads) {
  std::vector<std::thread> threads;
  std::mutex lock;
  std::vector<std::shared_ptr<CancellableSignal>> signals;
  for (int i = 0; i < 4; ++i)
    threads.emplace_back([&, i] {
      for (int n = 0; n < 2000; ++n) {
        auto signal = SingleTaskHelper::GenerateSignal("name");
        if (n % 7 == i) SingleTaskHelper::Cancel("name");
        CancellableSignal::IsCanceled(signal);
        // The lock guards the vector; requesting and checking signals above runs without it.
        std::lock_guard guard(lock);
        signals.push_back(signal);
        CancellableSignal::Cancel(signals[signals.size() / 2]);
      }
    });
  for (auto& thread : threads) thread.join();
  // Each new signal cancels the one before, so at most the newest survives, and that one may have
  // been cancelled too.
  EXPECT_LE(std::ranges::count_if(signals, [](auto& s) { return !CancellableSignal::IsCanceled(s); }), 1);
}

struct Outcome {
  std::string text;
};
// Parameters are taken by value because the coroutine keeps its own copies while suspended;
// references could outlive what they point to. Empty text means still running, so errors are
// turned into text as well.
Task Poll(std::shared_ptr<Outcome> outcome, std::function<bool()> condition, int timeout, std::stop_token token) {
  try {
    // A stopped token also gives true, hence "held" in the fourth case.
    outcome->text = co_await TaskUtil::WaitUntil(condition, 1, timeout, token) ? "held" : "timed out";
  } catch (const std::exception& e) {
    outcome->text = e.what();
  }
}

TEST(Workers, waitUntil) {
  Headless game;
  Object::create("Runner")->add<CoroutineTaskManager>();
  std::stop_source stopped;
  stopped.request_stop();
  auto count = std::make_shared<std::atomic<int>>(0);
  struct Case {
    std::function<bool()> condition;
    int timeout;
    std::stop_token token;
    std::string outcome;
  } cases[] = {
      {[] { return true; },                                  -1,  {},                  "held"     },
      {[count] { return ++*count == 20; },                   -1,  {},                  "held"     },
      {[] { return false; },                                 100, {},                  "timed out"}, // the test goes on until the program ends
      {[] { return false; },                                 -1,  stopped.get_token(), "held"     },
      {[]() -> bool { throw std::runtime_error("broken"); }, -1,  {},                  "broken"   },
  };
  for (auto& c : cases) {
    auto outcome = std::make_shared<Outcome>();
    CoroutineTaskManager::AddTask(Poll(outcome, c.condition, c.timeout, c.token));
    auto end = std::chrono::steady_clock::now() + std::chrono::seconds(10);
    // The coroutine advances with the steps; ten seconds bound the wait if it does not finish.
    while (outcome->text.empty() && std::chrono::steady_clock::now() < end) {
      game.step();
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    EXPECT_EQ(outcome->text, c.outcome);
  }
}

TEST(Workers, theEndWaitsForJobs) {
  std::atomic<int> ended = 0;
  for (int i = 0; i < 20; ++i)
    Background::Run([&] {
      // Sleep gives false once End is called, which ends the loop long before the hour is over.
      while (Background::Sleep(std::chrono::hours(1))) {
      }
      ++ended;
    });
  Background::End();
  EXPECT_EQ(ended, 20);
  EXPECT_TRUE(Background::Sleep(std::chrono::milliseconds(0)));  // another program may begin
}

// Each thread keeps memory of its own, so those there are serve again.
TEST(Workers, areFewAndLast) {
  std::mutex mutex;
  std::set<std::thread::id> threads;
  std::atomic<int> ended = 0;
  for (int i = 0; i < 200; ++i)
    Background::Run([&] {
      {
        std::lock_guard lock(mutex);
        threads.insert(std::this_thread::get_id());
      }
      ++ended;
    });
  // Must come before the locals go away, since the jobs hold references to them. Afterwards
  // threads can be read without the mutex.
  Background::End();
  EXPECT_EQ(ended, 200);
  EXPECT_LE(threads.size(), 8u);
}

}  // namespace
