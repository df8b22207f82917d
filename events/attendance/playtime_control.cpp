#include "events/attendance/playtime_control.h"

#include "app/ports/events.h"
#include "app/scenes/scene_control.h"
#include "content/extra_resources.h"
#include "data/config.h"
#include "data/ports.h"
#include "events/attendance/attendance_management_control.h"
#include "events/attendance/attendance_system_control.h"
#include "events/attendance/rules/playtime_steps.h"
#include "foundation/task_manager.h"
#include "net/commands/account.h"
#include "net/response_code.h"
#include "net/time_control.h"

using namespace std::chrono_literals;

namespace {

using Control = PlaytimeAttendanceControl;

const ContentControl control{"PlaytimeAttendanceControl", &Control::Open, &Control::Close};

const bool isFilled = [] {
  Ports::PlaytimeAttendanceControl_CumulTimePref = &Control::CumulTimePref;
  Ports::PlaytimeAttendanceControl_CumulativeSec = &Control::CumulativeSec;
  Ports::PlaytimeAttendanceControl_SetupPlayTimePrefabs = &Control::SetupPlayTimePrefabs;
  return true;
}();

constexpr const char *dayKey = "nvhxz", *secondsKey = "uyts", *formerSecondsKey = "oihnx";
constexpr int32_t constVar = 7919;  // added to the stored seconds
constexpr int32_t takeable = 2;

struct {
  bool isEnabled = false, isCounting = false;
  int16_t code = 0;  // of today's table
  std::vector<Control::PlaytimeStruct> steps;
  std::vector<int32_t> minutes;  // of the steps
  std::vector<bool> isTaken;
  int32_t reported = 0;  // the highest step that the server was told of today
  int32_t pending = 0;   // seconds that aren't stored
  std::optional<DateTime> day;
  std::optional<TaskHandle> task;
} state;

int32_t DayKey(DateTime now) { return now.Year() * (int32_t((now.Date() - DateTime(now.Year(), 1, 1)) / 24h) + 1); }

void Store(int32_t seconds) {
  engine::preferences().setInt(secondsKey, seconds + constVar);
  engine::preferences().save();
}

// Without one, and with one without steps, nothing is offered.
void FindTable() {
  state.steps.clear();
  state.minutes.clear();
  auto sheet = AttendanceManagementControl::FindPlaytimeTodayData();
  auto row = sheet && sheet->playtimeAttendanceCode
                 ? Storage<int16_t, PlaytimeAttendanceData>::Find(*sheet->playtimeAttendanceCode)
                 : nullptr;
  for (size_t i = 0; row && i < row->runningTime.size(); i++) {
    if (!row->runningTime[i]) continue;
    state.steps.push_back({*row->runningTime[i], ExtraResourceControl::FindPath(row->rewardIcon[i].value_or(-1)),
                           row->rewardQuantity[i].value_or(-1), row->rewardQuantityShow[i].value_or(false)});
    state.minutes.push_back(*row->runningTime[i]);
  }
  state.code = row ? row->code : int16_t(0);
  state.isTaken.assign(state.steps.size(), false);
  state.reported = 0;
}

void BeginDay() {
  Control::SetupPlayTimePrefabs(0);
  Control::SetTodayPref(TimeControl::CurrentTime());
}

void Tick() {
  if (!TimeControl::IsTodayLogIn(Control::TodayPref())) return BeginDay();
  PlayedTime time{Control::CumulTimePref(), state.pending};
  auto before = time.stored;
  time.AddSecond(state.minutes.back() * 60);
  bool isPlaying = SceneControl::SceneId() == SCENE_TYPE::Ingame;  // nothing is written or sent then
  if (!isPlaying) time.StoreMinutes();
  state.pending = time.pending;
  if (time.stored != before) Store(time.stored);
  if (isPlaying) return;
  auto step = ReachedStep(state.minutes, state.isTaken, time.Sum());
  if (step <= state.reported) return;
  state.reported = step;
  Account::savePlayTime(step, takeable);
}

Task Count() {
  for (;; co_await seconds(1)) {
    if (!state.isCounting || !TimeControl::IsSynced()) continue;
    if (!Control::IsOffered()) co_return;
    Tick();
  }
}

}  // namespace

void Control::Open() {
  Close();
  state.isEnabled = ConfigControl::GetSafe(false, GameConfig::ENABLE_PLAYTIME_ATTENDANCE);
  FindTable();
  state.task = CoroutineTaskManager::AddTask(Count());
}
void Control::Close() {
  CoroutineTaskManager::RemoveTask(state.task);
  int32_t pending = state.pending;
  state = {};
  state.pending = pending;  // seconds that were played stay so
}

// --- Today's table

bool Control::IsOffered() { return state.isEnabled && !state.steps.empty(); }
int16_t Control::Code() { return state.code; }
const std::vector<Control::PlaytimeStruct>& Control::Steps() { return state.steps; }
bool Control::IsRewardReady() { return ReachedStep(state.minutes, state.isTaken, TodaySeconds()) > 0; }

void Control::UpdateTaken() {
  AttendanceSystemControl::GetPlaytimeAttendanceInfo(
      state.code, [code = state.code](int32_t result, const PlaytimeAttendance& record, bool isToday) {
        if (result == ResponseCode::OK && isToday && code == state.code) SetTaken(record);
      });
}
void Control::SetTaken(const PlaytimeAttendance& record) {
  for (size_t i = 0; i < state.isTaken.size(); i++) state.isTaken[i] = record.isTakeReward[i];
}
void Control::SetTaken(int32_t step) {
  if (step >= 1 && size_t(step) <= state.isTaken.size()) state.isTaken[size_t(step - 1)] = true;
}

// --- The time

void Control::StartCounting() { state.isCounting = true; }
bool Control::IsCounting() { return state.isCounting; }
int32_t Control::TodaySeconds() { return CumulTimePref() + CumulativeSec(); }
int32_t Control::CumulativeSec() { return state.pending; }

int32_t Control::CumulTimePref() {
  auto& stored = engine::preferences();
  if (stored.has(formerSecondsKey)) {  // of an older version of the game
    int32_t seconds = std::max(stored.getInt(formerSecondsKey) - DayKey(TimeControl::CurrentTime()), 0);
    stored.remove(formerSecondsKey);
    Store(seconds);
  }
  return std::max(stored.getInt(secondsKey, constVar) - constVar, 0);
}

void Control::SetupPlayTimePrefabs(int32_t seconds) {
  engine::preferences().remove(formerSecondsKey);
  Store(seconds);
  state.pending = 0;
}

DateTime Control::TodayPref() {
  if (!state.day) {
    int year = 0, month = 0, day = 0;
    auto text = engine::preferences().getText(dayKey);
    bool isDate = std::sscanf(text.c_str(), "%4d-%2d-%2dT", &year, &month, &day) == 3;
    try {
      state.day = isDate ? DateTime(year, month, day) : DateNone;
    } catch (const std::out_of_range&) {
      state.day = DateNone;
    }
  }
  return *state.day;
}
void Control::SetTodayPref(DateTime day) {
  bool isNewDay = TodayPref().Date() != day.Date();
  state.day = day;
  engine::preferences().setText(dayKey, fmt::format("{:04}-{:02}-{:02}T{:02}:{:02}:{:02}", day.Year(), day.Month(),
                                                    day.Day(), day.Hour(), day.Minute(), day.Second()));
  engine::preferences().save();
  if (!isNewDay) return;
  FindTable();
  Renew = true;
}

void Control::Playtime_Refill(int32_t playTimeTakeable, int32_t playTimeStatus) {
  if (playTimeStatus != takeable || playTimeTakeable < 1 || size_t(playTimeTakeable) > state.minutes.size()) return;
  int32_t seconds = state.minutes[size_t(playTimeTakeable - 1)] * 60;
  if (CumulTimePref() < seconds) Store(seconds);
}
