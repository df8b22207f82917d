#include "wallet/mail/rules/countdown.h"

TimeLeft::TimeLeft(TimeSpan span) {
  auto whole = std::chrono::duration_cast<std::chrono::seconds>(span).count();
  days = int32_t(whole / 86'400);
  hours = int32_t(whole / 3600 % 24);
  minutes = int32_t(whole / 60 % 60);
  seconds = int32_t(whole % 60);
}
