#include <thread>

#include "engine/core.h"
#include "engine/visible.h"
#include "tests/support/test.h"

namespace {

// Keeps what stood on the screen at a test's first failed assertion: build/failed/SUITE.TEST.png and .txt.
class FailurePictures : public testing::EmptyTestEventListener {
  // A failure is told under the framework's lock, which a question for the name would wait for.
  void OnTestStart(const testing::TestInfo& test) override {
    name_ = fmt::format("{}.{}", test.test_suite_name(), test.name());
  }

  void OnTestPartResult(const testing::TestPartResult& result) override {
    bool isGameRunning = Core::headless() && !App::isQuitting();
    if (!result.failed() || name_.empty() || !isGameRunning || std::this_thread::get_id() != mainThread_) return;
    auto file = (Paths::build() / "failed" / std::exchange(name_, "")).string();
    try {
      saveDump(file + ".txt");
      savePicture(file + ".png");
      fmt::print("What stood on the screen: {}.png and .txt\n", file);
    } catch (const std::exception& e) {
      fmt::print("What stood on the screen can't be shown: {}\n", e.what());
    }
  }

  const std::thread::id mainThread_ = std::this_thread::get_id();
  std::string name_;  // empty: it is kept already
};

const bool isListening = [] {
  testing::UnitTest::GetInstance()->listeners().Append(new FailurePictures);
  return true;
}();

}  // namespace
