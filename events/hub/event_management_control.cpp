#include "events/hub/event_management_control.h"

#include "app/texts/locale.h"
#include "content/paths.h"
#include "content/pending.h"
#include "data/ports.h"
#include "events/missions/event_mission_control.h"
#include "net/time_control.h"

namespace {

using Data = EventManagementControl::Data;

struct State {
  bool isOpened = false;
  EventManagementControl::List all, shown;  // in the table's order; by index
} state;

struct {  // outlives the tables
  std::vector<EventManagementControl::SpData> times;
  int32_t count = 0, ordinaryCount = 0;
  EventManagementType type{};
} special;

const ContentControl control{"EventManagementControl", &EventManagementControl::Open, &EventManagementControl::Close};
const ConfiguredSetting navigator{"EventManagementControl.IsMissionNavigator",
                                  &EventManagementControl::IsMissionNavigator};

// It ended before the tables opened, and so did the use of its items.
bool IsOver(const EventManagementData& row) {
  auto now = TimeControl::CurrentTimeMs();
  return row.timeEndAt && now > *row.timeEndAt && now > row.eventItemEndAt.value_or(0);
}

bool Runs(const Data& event, int64_t now) {
  return event.StartAt() < now && (now < event.EndAt() || now < event.EventItemEndAt());
}

template <class Fits>
Shared<Data> First(const Fits& fits) {
  auto found = std::ranges::find_if(state.all, fits);
  return found == state.all.end() ? nullptr : *found;
}

Shared<DownloadPath> Picture(const EventManagementData& row, const std::string& url, const std::string& part) {
  if (url.empty()) return nullptr;
  bool isKorean = LocaleControl::LanguageBuiltInType() == Language::koKR;
  return AssetPathControl::ToLocaleImagePath(url, isKorean ? "koKR" : "enUS",
                                             AssetPathControl::PATH_FOLDER_IMAGE_EVENT_MISSION,
                                             std::to_string(row.code), part + (isKorean ? "_ko" : "_en"));
}

}  // namespace

// --- An event

EventManagementControl::Data::Data(Shared<EventManagementData> row)
    : model(std::move(row)), PassAddPath(IsOver(*model)) {
  if (!IsSpecialEventType()) period_ = DisplayTerm();
  if (PassAddPath) return;
  for (auto& path : {EventMainPath(), EventHeadPath(), EventTailPath(), EventTailBgPath()})
    AssetControl::AddDownloadPath(path);
}

std::string Data::EventName() const { return LocaleControl::GetString(int32_t(model->eventNameLocale)); }
std::string Data::HelpDesc() const { return LocaleControl::GetString(int32_t(model->helpDescLocale)); }
bool Data::IsSpecialEventType() const {
  return EventType() == EventManagementType::NEWBIE || EventType() == EventManagementType::COMEBACK;
}

void Data::InfoDisplayEndTime(int64_t startedAt, int64_t endedAt) {
  isUnlimited_ = endedAt == 0;
  period_ = Term(startedAt, isUnlimited_ ? std::nullopt : std::optional(endedAt), 0, 0);
}
DateTime Data::EndTime() const { return IsSpecialEventType() ? period_.EndAt() : DisplayTerm().EndAt(); }

Shared<DownloadPath> Data::EventMainPath() const { return Picture(*model, model->eventImageMain, ""); }
Shared<DownloadPath> Data::EventHeadPath() const { return Picture(*model, model->eventImageHead, "_h"); }
Shared<DownloadPath> Data::EventTailPath() const { return Picture(*model, model->eventImageTail, "_t"); }
Shared<DownloadPath> Data::EventTailBgPath() const { return Picture(*model, model->eventImageTailbg, "_t_bg"); }

// --- All of them

void EventManagementControl::Open() {
  Close();
  state.isOpened = true;
  for (auto row : Storage<int16_t, EventManagementData>::Values()) state.all.push_back(std::make_shared<Data>(row));
}
void EventManagementControl::Close() { state = {}; }

Shared<Data> EventManagementControl::Find(int16_t code) {
  return First([=](auto& event) { return event->Code() == code; });
}
Shared<Data> EventManagementControl::Find(EventManagementType type, int16_t eventCode) {
  return First([=](auto& event) { return event->EventType() == type && event->EventCode() == eventCode; });
}
Shared<Data> EventManagementControl::FindMission(int16_t eventCode) {
  return First([=](auto& event) {
    bool hasMissions = event->EventType() == EventManagementType::MISSION || event->IsSpecialEventType();
    return hasMissions && event->EventCode() == eventCode;
  });
}
Shared<Data> EventManagementControl::GetOpenCollect() {
  return First([now = TimeControl::CurrentTimeMs()](auto& event) {
    return event->EventType() == EventManagementType::COLLECT && Runs(*event, now);
  });
}
bool EventManagementControl::EnableDownloadPath(int16_t eventCode) {
  auto event = First([=](auto& each) { return each->EventCode() == eventCode; });
  return event && !event->PassAddPath;
}

MISSION_CATEGORY_TYPE EventManagementControl::GetCategoryType(EventManagementType type) {
  switch (type) {
    case EventManagementType::MISSION:
      return MISSION_CATEGORY_TYPE::Event;
    case EventManagementType::NEWBIE:
      return MISSION_CATEGORY_TYPE::Newbie;
    case EventManagementType::COMEBACK:
      return MISSION_CATEGORY_TYPE::Comeback;
    default:
      return MISSION_CATEGORY_TYPE::Max;
  }
}

// --- What runs now

bool EventManagementControl::IsEvent() {
  if (!state.isOpened) return false;
  if (EventMissionControl::IsRefresh()) return true;
  auto now = TimeControl::CurrentTime();
  auto nowMs = TimeControl::CurrentTimeMs();
  return std::ranges::any_of(state.all, [=](auto& event) {
    if (event->IsSpecialEventType()) {
      auto* known = FindSpecial(event->EventCode());
      auto& period = event->DisplayPeriodTerm();
      if (known && !known->allClear && period.StartAt() < now && now < period.EndAt()) return true;
    }
    return Runs(*event, nowMs);
  });
}

void EventManagementControl::UpdateDisplayList() {
  if (!state.isOpened) return;
  state.shown.clear();
  special.count = special.ordinaryCount = 0;
  special.type = EventManagementType::NONE;
  auto now = TimeControl::CurrentTime();
  for (auto& event : state.all) {
    if (event->IsSpecialEventType()) {
      auto* known = FindSpecial(event->EventCode());
      if (!known || !event->IsEventDisplayed(now)) continue;
      if (!known->allClear) special.count++, special.type = event->EventType();
    } else {
      if (!event->IsDisplayed(now)) continue;
      special.ordinaryCount++;
    }
    state.shown.push_back(event);
  }
  if (special.count == 0) IsMissionNavigator = false;
  std::ranges::stable_sort(state.shown, {}, [](auto& event) { return event->Index(); });
}

const EventManagementControl::List& EventManagementControl::DisplayList() { return state.shown; }
int32_t EventManagementControl::FidDisplayIndex(int16_t code) {
  auto found = std::ranges::find(state.shown, code, [](auto& event) { return event->Code(); });
  return found == state.shown.end() ? -1 : int32_t(found - state.shown.begin());
}
int32_t EventManagementControl::EventCount() { return special.ordinaryCount; }
int32_t EventManagementControl::SpecialEventCount() { return special.count; }
EventManagementType EventManagementControl::SpecialEventType() { return special.type; }

// --- Special events

const std::vector<EventManagementControl::SpData>& EventManagementControl::SpecialTime() { return special.times; }
void EventManagementControl::SetSpecialTime(std::vector<SpData> times) { special.times = std::move(times); }
const EventManagementControl::SpData* EventManagementControl::FindSpecial(int16_t eventCode) {
  auto found = std::ranges::find(special.times, eventCode, &SpData::eventCode);
  return found == special.times.end() ? nullptr : &*found;
}

bool EventManagementControl::IsRefreshSpecialTime() {
  if (!state.isOpened) return false;
  if (EventMissionControl::IsRefresh()) return true;
  auto now = TimeControl::CurrentTime();
  bool hasEnded =
      std::ranges::any_of(special.times, [=](auto& event) { return !event.allClear && event.timeTerm.IsOld(now); });
  if (hasEnded) EventMissionControl::IsAllCompleteRefresh = true;
  return hasEnded;
}

bool EventManagementControl::RefreshSpecialEventAllClear() {
  if (!std::exchange(EventMissionControl::IsAllCompleteRefresh, false) || special.times.empty()) return false;
  auto now = TimeControl::CurrentTime();
  int32_t open = 0;
  for (auto& event : special.times) {
    event.allClear = event.timeTerm.IsOld(now) || EventMissionControl::MissionAllClear(event.eventCode);
    open += !event.allClear;
  }
  return std::exchange(special.count, open) != open;
}
