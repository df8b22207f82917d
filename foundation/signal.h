#pragma once
#include "engine/std.h"

// Tells a task that nobody waits for it any more. Whoever starts a task gives it one; the task tests it after every
// wait and ends quietly when it is cancelled. Any thread.
class CancellableSignal {
 public:
  using BooleanFunction = std::function<bool()>;

  // `func` typically asks whether the view that wants the result is gone; it runs on the thread that tests the signal.
  // The signal never holds that view. `comment` is for logs.
  explicit CancellableSignal(BooleanFunction func = nullptr, std::string comment = "", int skipStackFrame = 0);

  // An absent signal is never cancelled.
  static bool IsCanceled(const std::shared_ptr<CancellableSignal>& signal);
  static void Cancel(const std::shared_ptr<CancellableSignal>& signal);
  static void Reset(const std::shared_ptr<CancellableSignal>& signal);  // from now on `func` alone decides again

  const std::string& ToString() const { return comment_; }

 private:
  const BooleanFunction func_;
  const std::string comment_;
  std::atomic<bool> forceCancel_ = false;
};

// Tasks with a name, of which only the newest goes on. Any thread.
namespace SingleTaskHelper {

// Cancels the signals made for that name before. `extra` cancels this one, too, and is asked without a lock.
std::shared_ptr<CancellableSignal> GenerateSignal(const std::string& taskName,
                                                  CancellableSignal::BooleanFunction extra = nullptr);
bool Cancel(const std::string& taskName);  // false when there is no task of that name
void CancelAll();

}  // namespace SingleTaskHelper
