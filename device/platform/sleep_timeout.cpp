#include "device/platform/sleep_timeout.h"

#include "engine/engine.h"

namespace {

constexpr double delay = 15;
bool isNeverSleep = false;
std::optional<double> askedAt;  // to leave it to the system

void Set(bool isNever) {
  isNeverSleep = isNever;
  askedAt.reset();
  Screen::setAwake(isNever);
}

}  // namespace

void SleepTimeoutWrapper::SetNeverSleep() { Set(true); }
void SleepTimeoutWrapper::SetSystemSetting() {
  if (isNeverSleep && !askedAt) askedAt = Time::now();
}
void SleepTimeoutWrapper::UpdateSystemSetting() {
  if (askedAt && Time::now() - *askedAt > delay) Set(false);
}
bool SleepTimeoutWrapper::IsNeverSleep() { return isNeverSleep; }
