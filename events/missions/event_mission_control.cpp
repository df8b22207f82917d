/*
 * Holds the player's event missions in one list per event, where a row joins the server's info
 * with the table's asset. A reply to GetEventMissionList rebuilds the lists through Fill and Sort
 * and hands the periods of special events to EventManagementControl. Between replies the net layer
 * reports single missions through GetTitleAndRefreshMissionInfo, which overwrites a row in place
 * and returns the text of a notice. A report on a row that isn't listed raises the flag behind
 * IsRefresh, and the next reply lowers it.
 */
#include "events/missions/event_mission_control.h"

#include "app/texts/locale.h"
#include "device/tracking/tracking_control.h"
#include "events/hub/event_management_control.h"
#include "events/missions/unknown_missions.h"
#include "net/commands/mission.h"
#include "net/ports.h"
#include "net/response_code.h"

namespace {

using Data = EventMissionControl::Data;
using enum MISSION_RESULT_TPYE;

struct State {
  std::map<int16_t, EventMissionControl::List> lists;  // by event
  bool isRefresh = false;
} state;

const bool isFilled = [] {
  NetPorts::RefreshEventMission = &EventMissionControl::GetTitleAndRefreshMissionInfo;
  return true;
}();

bool HasStatus(const MissionInfo& info, MISSION_RESULT_TPYE status) { return info.status == int32_t(status); }
bool HasStatus(const Shared<Data>& mission, MISSION_RESULT_TPYE status) { return HasStatus(mission->info, status); }
bool IsSpecial(const MissionInfo& info) {
  auto category = MISSION_CATEGORY_TYPE(info.category);
  return category == MISSION_CATEGORY_TYPE::Newbie || category == MISSION_CATEGORY_TYPE::Comeback;
}

using SpecialTimes = std::vector<EventManagementControl::SpData>;

// When a special event runs, only the server knows: it may begin for each player on another day.
void AddTo(SpecialTimes& specials, const MissionInfo& info, int16_t eventCode) {
  auto event = EventManagementControl::FindMission(eventCode);
  auto known = std::ranges::find(specials, eventCode, &EventManagementControl::SpData::eventCode);
  if (known == specials.end()) {
    if (!event) return DebugX::LogWarning("managementData 에셋 에러 EventCode : {0}", eventCode);
    // The event gets the dates from the server before its term is read on the next line, so keep
    // this order.
    event->InfoDisplayEndTime(info.startedAt, info.endedAt);
    specials.push_back({eventCode, event->DisplayPeriodTerm()});
  } else if (known->allClear) {
    // From an event's second mission on, the flag can only fall from true to false, so one that
    // isn't Complete settles it.
    known->allClear = event && event->IsUnlimited() && HasStatus(info, Complete);
  }
}

// Clearing first makes events that the reply leaves out disappear. A code without a row in the
// tables is noted in `unknown` and skipped, so a listed mission has its asset.
void Fill(const std::vector<MissionInfo>& infos) {
  state.lists.clear();
  SpecialTimes specials;
  UnknownMissions unknown("missions of events");
  for (auto& info : infos) {
    auto asset = EventMissionDataControl::GetData(info.code);
    if (!asset) {
      unknown.Add(info.code);
      continue;
    }
    state.lists[asset->EventCode()].push_back(std::make_shared<Data>(Data{info, asset}));
    if (IsSpecial(info)) AddTo(specials, info, asset->EventCode());
  }
  EventManagementControl::SetSpecialTime(std::move(specials));
}

// An event mission with event 12, group 2 and index 3 is reported as "EventMission12_2_3", a
// newbie one with index 3 as "3_step".
void Report(const MissionInfo& info, const EventMissionDataControl::Data& mission) {
  auto step = fmt::format("{}_step", mission.Index());
  auto report = [](const char* name, const std::string& what) {
    TrackingControl::TrackEvent({"02_information", name, what, "", {{what, 1}}});
  };
  switch (MISSION_CATEGORY_TYPE(info.category)) {
    case MISSION_CATEGORY_TYPE::Comeback:
      return report("ComebackUserMissionClear", step);
    case MISSION_CATEGORY_TYPE::Newbie:
      return report("NewUserMissionClear", step);
    case MISSION_CATEGORY_TYPE::Event:
      return report("EventMissionClear",
                    fmt::format("EventMission{}_{}_{}", mission.EventCode(), mission.GroupCode(), mission.Index()));
    default:
      return;
  }
}

}  // namespace

void EventMissionControl::Open() { Close(); }
void EventMissionControl::Close() {
  state = {};
  IsAllCompleteRefresh = false;
}

void EventMissionControl::GetEventMissionList(std::function<void(int32_t)> done) {
  Mission::getEventMissionList([done](const Handle& reply, const std::vector<MissionInfo>& infos) {
    // The flag falls on failure too, while the old lists stay as they were.
    state.isRefresh = false;
    if (reply->isSucceed()) {
      Fill(infos);
      Sort();
    }
    if (done) done(reply->isSucceed() ? ResponseCode::OK : ResponseCode::EXCEPT);
  });
}

const EventMissionControl::List& EventMissionControl::GetDisplayList(int16_t eventCode) {
  // A static empty list lets the method return a reference for an unknown event. References to
  // real lists end with the next Fill or Close.
  static const List none;
  auto found = state.lists.find(eventCode);
  return found == state.lists.end() ? none : found->second;
}

Shared<Data> EventMissionControl::Find(int32_t progressId) {
  for (auto& [event, list] : state.lists)
    for (auto& mission : list)
      if (mission->info.progressId == progressId) return mission;
  return nullptr;
}

bool EventMissionControl::IsNew(MISSION_CATEGORY_TYPE type, int16_t eventCode, int16_t groupCode) {
  return std::ranges::any_of(GetDisplayList(eventCode), [=](auto& mission) {
    bool isMeant = (groupCode == 0 || mission->assetData->GroupCode() == groupCode) &&
                   (type == MISSION_CATEGORY_TYPE::Max || mission->info.category == int32_t(type));
    return isMeant && HasStatus(mission, ActiveReward);
  });
}

Shared<Data> EventMissionControl::GetSpecialEvent(int16_t eventCode) {
  auto& list = GetDisplayList(eventCode);
  // Status is the outer loop, so a waiting reward late in the list comes before a mission in
  // progress at its head.
  for (auto status : {ActiveReward, Progress})
    for (auto& mission : list)
      if (HasStatus(mission, status)) return mission;
  return nullptr;
}

std::vector<int32_t> EventMissionControl::GetMissionGroupProgress(int16_t eventCode) {
  std::vector<int32_t> groups;
  for (auto& mission : GetDisplayList(eventCode))
    if (!HasStatus(mission, Lock) && std::ranges::count(groups, mission->assetData->GroupCode()) == 0)
      groups.push_back(mission->assetData->GroupCode());
  return groups;
}

bool EventMissionControl::MissionAllClear(int16_t eventCode) {
  return std::ranges::all_of(GetDisplayList(eventCode), [](auto& mission) { return HasStatus(mission, Complete); });
}

void EventMissionControl::Sort() {
  // The key keeps groups apart while an index stays below 100: group 2, index 5 gives 205, but
  // group 1, index 100 would tie with group 2, index 0.
  for (auto& [event, list] : state.lists)
    std::ranges::stable_sort(
        list, {}, [](auto& mission) { return 100 * mission->assetData->GroupCode() + mission->assetData->Index(); });
}

void EventMissionControl::ChangeMissionInfo(const MissionInfo& info) {
  // The row is sought under the event code in the info, whereas Fill files it under the asset's,
  // so the two have to agree. Overwriting it needs no new sort, as the order comes from the asset
  // alone.
  auto& list = GetDisplayList(info.eventCode);
  auto found = std::ranges::find(list, info.progressId, [](auto& mission) { return mission->info.progressId; });
  if (found == list.end()) {
    state.isRefresh = true;
    return;
  }
  (*found)->info = info;
  if (IsSpecial(info) && HasStatus(info, Complete)) IsAllCompleteRefresh = true;
}

std::string EventMissionControl::GetTitleAndRefreshMissionInfo(const MissionInfo& info) {
  ChangeMissionInfo(info);
  if (HasStatus(info, ActiveReward)) {
    auto asset = EventMissionDataControl::GetData(info.code);
    if (!asset) return "";
    Report(info, *asset);
    return asset->Title();
  }
  // A special mission counts as just opened while it is in progress at 0; from 1 on, reports give
  // no notice.
  bool hasOpened = IsSpecial(info) && HasStatus(info, Progress) && info.progress == 0;
  if (!hasOpened) return "";
  return LocaleControl::GetString(info.category == int32_t(MISSION_CATEGORY_TYPE::Comeback) ? 70005113 : 70005112);
}

bool EventMissionControl::IsRefresh() { return state.isRefresh; }
