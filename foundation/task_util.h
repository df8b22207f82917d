#pragma once
#include <future>
#include <stop_token>

#include "engine/engine.h"
#include "engine/patience.h"
#include "foundation/background.h"

// Waits of a task for what other threads do. The task itself stays on the main thread.
//   std::string text = co_await OnWorker([bytes] { return Unpack(bytes); });

// A job that was started. `co_await` gives its result, or throws its error.
template <class Result>
struct WorkerJob : TaskWait {
  std::shared_ptr<std::future<Result>> result;
  static bool IsReady(const std::future<Result>& r, std::chrono::milliseconds patience = {}) {
    return r.wait_for(patience) == std::future_status::ready;
  }
  Result await_resume() const { return result->get(); }
};

template <class Job>
auto OnWorker(Job job) {
  using Result = std::invoke_result_t<Job&>;
  auto task = std::make_shared<std::packaged_task<Result()>>(std::move(job));
  auto result = std::make_shared<std::future<Result>>(task->get_future());
  Background::Run([task] { (*task)(); });
  return WorkerJob<Result>{until([result] { return WorkerJob<Result>::IsReady(*result, framePatience()); }), result};
}

namespace TaskUtil {

struct PollWait : WorkerJob<void> {
  bool await_resume() const;
};

// Tests a condition every `frequency` milliseconds on a thread of its own: it must be safe to call there. `co_await`
// gives true when that ended, because the condition held or `cancellation` came, and false when `timeout` milliseconds
// were over first (-1: never). It throws what the condition throws. After a time-out the tests go on.
PollWait WaitUntil(std::function<bool()> condition, int frequency, int timeout, std::stop_token cancellation = {});

}  // namespace TaskUtil
