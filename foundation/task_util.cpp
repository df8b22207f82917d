/*
 * Polls a condition on a worker while a task waits for the outcome or a deadline, whichever comes
 * first.
 */
#include "foundation/task_util.h"

bool TaskUtil::PollWait::await_resume() const {
  // Not ready means that the deadline won, and get() would block here.
  if (!IsReady(*result)) return false;
  result->get();
  return true;
}

TaskUtil::PollWait TaskUtil::WaitUntil(std::function<bool()> condition, int frequency, int timeout,
                                       std::stop_token cancellation) {
  auto poll = OnWorker([=] {
    if (cancellation.stop_requested()) return;
    while (!condition() && !cancellation.stop_requested())
      if (!Background::Sleep(std::chrono::milliseconds(frequency))) return;
  });
  // Widened before multiplying, since an int overflows beyond about 2'147'483 ms.
  int64_t due = timeout < 0 ? INT64_MAX : Time::microseconds() + int64_t(timeout) * 1000;
  auto isOver = [result = poll.result, due] {
    return WorkerJob<void>::IsReady(*result) || Time::microseconds() >= due;
  };
  return {
      {until(isOver), poll.result}
  };
}
