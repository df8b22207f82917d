/*
 * Sorts a queue's wait by its limits and words the time left.
 */
#include "login/title/rules/queue_wait.h"

#include "foundation/format.h"

QueueWait WaitFor(double waitSeconds, QueueLimits limits) {
  // With limits 3 and 1800, a wait of 2.9 is Short, 3 and 1800 are Countdown, and 1801 is Refused.
  if (waitSeconds > limits.maxWaitTime) return QueueWait::Refused;
  return waitSeconds >= limits.popupSkipTime ? QueueWait::Countdown : QueueWait::Short;
}

std::string RemainingTimeText(TimeSpan left, std::string_view minutes, std::string_view seconds) {
  // Division cuts off the rest: 119 s show as 1 minute, 59.9 s as 59 seconds.
  int64_t inMinutes = left / std::chrono::minutes(1);
  return inMinutes >= 1 ? Text::Format(minutes, inMinutes)
                        : Text::Format(seconds, int64_t(left / std::chrono::seconds(1)));
}
