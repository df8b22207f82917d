#include "net/time_control.h"

#include "foundation/format.h"
#include "foundation/time.h"
#include "net/commands/platform.h"
#include "net/error_router.h"
#include "net/ports.h"

using namespace std::chrono_literals;

namespace {

struct State {
  bool isOpened = false, isSynced = false;
  int64_t serverRealTimeMs = 0;  // when the server answered
  int64_t baseCpuTimeMs = 0;     // the steady clock at that moment
  int64_t systemUnixMs = 0;      // ... and the device's own
  int32_t refreshGeneration = 0;

  // Of one frame.
  int64_t frame = -1;
  int64_t currentLocalTimeMs = 0;
  DateTime currentTime;
} state;

const State& Current() {
  if (state.frame != Time::frame()) {
    state.frame = Time::frame();
    state.currentLocalTimeMs = TimeControl::RealLocalTimeMs();
    state.currentTime = TimeControl::RealTime();
  }
  return state;
}

int32_t DayOf(DateTime time) { return int32_t(time.ticks / TimeSpan(24h).count()); }
int32_t DayOfYear(DateTime time) { return DayOf(time) - DayOf(DateTime(time.Year(), 1, 1)); }

bool IsKorean() { return NetPorts::LanguageBuiltInType() == 0; }

std::string DateText(DateTime time) {  // "Mar 5 (Tue)" or "3. 5. (화)"
  constexpr const char* months[] = {"Jan", "Feb", "Mar", "Apr", "May", "Jun", "Jul", "Aug", "Sep", "Oct", "Nov", "Dec"};
  constexpr const char* days[] = {"Sun", "Mon", "Tue", "Wed", "Thu", "Fri", "Sat"};
  constexpr const char* koreanDays[] = {"일", "월", "화", "수", "목", "금", "토"};
  if (IsKorean()) return fmt::format("{}. {}. ({})", time.Month(), time.Day(), koreanDays[time.DayOfWeek()]);
  return fmt::format("{} {} ({})", months[time.Month() - 1], time.Day(), days[time.DayOfWeek()]);
}
int HourOfHalfDay(DateTime time) { return (time.Hour() + 11) % 12 + 1; }

std::string EnglishEnd(DateTime time, bool isDateOnly) {
  if (isDateOnly) return DateText(time);
  return fmt::format("{} {} {}", DateText(time), HourOfHalfDay(time), time.Hour() < 12 ? "AM" : "PM");
}

std::string KoreanEnd(DateTime time, bool isDateOnly) {
  if (isDateOnly) return DateText(time);
  int32_t half = time.Hour() == 12 ? 40405005 : time.Hour() > 12 ? 40405008 : 40405007;
  return fmt::format("{} {}  {}", DateText(time), NetPorts::GetString(half), HourOfHalfDay(time));
}

}  // namespace

void TimeControl::Open(std::function<void(Handle)> callback) {
  Close();
  state.isOpened = true;
  Refresh(std::move(callback), true);
}

void TimeControl::Close() { state.isOpened = state.isSynced = false; }
bool TimeControl::IsOpened() { return state.isOpened; }
bool TimeControl::IsSynced() { return state.isSynced; }

void TimeControl::Refresh(std::function<void(Handle)> callback, bool isNetworkTest) {
  int32_t generation = ++state.refreshGeneration;
  auto onAnswer = [generation, callback = std::move(callback)](const Handle& reply, int64_t serverMs) {
    if (generation != state.refreshGeneration) return;
    if (reply->isSucceed() && !reply->result().isNull()) {
      state.serverRealTimeMs = serverMs;
      state.baseCpuTimeMs = Time::withSleepMs();
      state.systemUnixMs = Time::unixMs();
      state.isSynced = true;
      state.frame = -1;
    }
    if (callback) callback(reply);
  };
  auto request = Platform::getTimestamp(onAnswer, isNetworkTest)->setTimer(15, -1);
  if (isNetworkTest) request->setExternalOption(ApiExceptControl::FLAG_IGNORE);
}

int64_t TimeControl::CurrentLocalTimeMs() { return state.isSynced ? Current().currentLocalTimeMs : -1; }
int64_t TimeControl::CurrentTimeMs() {
  return state.isSynced ? state.serverRealTimeMs + Current().currentLocalTimeMs : -1;
}
DateTime TimeControl::CurrentTime() { return state.isSynced ? Current().currentTime : DateNone; }
int32_t TimeControl::CurrentDay() { return DayOf(CurrentTime()); }
int32_t TimeControl::CurrentDayOfMonth() { return state.isSynced ? CurrentTime().Day() : 0; }
int32_t TimeControl::CurrentDayOfWeek() { return state.isSynced ? CurrentTime().DayOfWeek() : 0; }

int64_t TimeControl::RealLocalTimeMs() { return state.isSynced ? Time::withSleepMs() - state.baseCpuTimeMs : -1; }
int64_t TimeControl::RealTimeMs() { return state.isSynced ? state.serverRealTimeMs + RealLocalTimeMs() : -1; }
DateTime TimeControl::RealTime() { return state.isSynced ? UnixMsToDateTime(RealTimeMs()) : DateNone; }
int32_t TimeControl::RealDay() { return DayOf(RealTime()); }
int32_t TimeControl::RealDayOfMonth() { return state.isSynced ? RealTime().Day() : 0; }
int32_t TimeControl::RealDayOfWeek() { return state.isSynced ? RealTime().DayOfWeek() : 0; }
DateTime TimeControl::RealTimeBySystem() {
  return state.isSynced ? UnixMsToDateTime(state.serverRealTimeMs + Time::unixMs() - state.systemUnixMs) : DateNone;
}

bool TimeControl::WithinPeriod(int64_t start, int64_t end, TimeSpan& remainTime) {
  if (end == 0) return true;
  DateTime now = CurrentTime();
  remainTime = UnixMsToDateTime(end) - now;
  return now > UnixMsToDateTime(start) && remainTime > 0s;
}

bool TimeControl::IsTodayLogIn(DateTime time) {
  if (!state.isOpened) return false;
  DateTime now = CurrentTime();
  if (now.Year() != 1 && now.Year() != time.Year()) return false;
  return DayOfYear(now) == DayOfYear(time);
}

DateTime TimeControl::UnixMsToDateTime(int64_t unixMs) { return TimeExtension::MsToDateTime(unixMs); }

DateTime TimeControl::IntConvertToDate(int32_t time) { return StringConvertToDate(std::to_string(time)); }

DateTime TimeControl::StringConvertToDate(std::string_view time) {
  if (time.size() != 6 || time.find_first_not_of("0123456789") != time.npos) return DateNone;
  int yearAndMonth = std::stoi(std::string(time));
  int year = yearAndMonth / 100, month = yearAndMonth % 100;
  return year >= 1 && month >= 1 && month <= 12 ? DateTime(year, month, 1) : DateNone;
}

std::string TimeControl::TimeFormat(DateTime time) {
  bool isMorning = time.Hour() < 12;
  if (IsKorean()) return fmt::format("{} {} {}시", DateText(time), isMorning ? "오전" : "오후", HourOfHalfDay(time));
  return fmt::format("{} {} {}", DateText(time), HourOfHalfDay(time), isMorning ? "AM" : "PM");
}

std::string TimeControl::GetTimeString(TimeSpan remainingTime) {
  auto whole = [&](auto unit) { return int64_t(remainingTime / unit); };
  if (whole(24h) >= 1) return Text::Format(NetPorts::GetString(62503015), whole(24h), whole(1h) % 24);
  if (whole(1h) >= 1) return Text::Format(NetPorts::GetString(62503016), whole(1h), whole(1min) % 60);
  return Text::Format(NetPorts::GetString(62503017), whole(1min), whole(1s) % 60);
}

std::string TimeControl::EndTimeFormat(DateTime time, bool notUseTextFormat, bool engTurmEnd) {
  bool isMidnight = time.Hour() == 0;
  bool isDateOnly = isMidnight || (time.Hour() == 23 && time.Minute() >= 50);
  if (isMidnight) time = time - 24h;
  std::string text = IsKorean() ? KoreanEnd(time, isDateOnly) : EnglishEnd(time, isDateOnly);
  if (notUseTextFormat) return text;
  int32_t words = IsKorean() ? (isDateOnly ? 40405006 : 40405002) : (engTurmEnd ? 21705011 : 40405006);
  return Text::Format(NetPorts::GetString(words), text);
}
