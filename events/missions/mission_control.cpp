/*
 * Keeps the daily and weekly missions with the times at which they end. GetMissionList asks the
 * server, and a good reply runs Fill, Sort and SetTime in turn before the caller hears of it.
 * Reports on single missions arrive through GetTitleAndRefreshMissionInfo and change a row in
 * place. IsNewMark follows both ways, and IsListDue tells when the day has passed and a new
 * request makes sense.
 */
#include "events/missions/mission_control.h"

#include "device/audio/voice_control.h"
#include "events/missions/rules/periods.h"
#include "events/missions/unknown_missions.h"
#include "net/commands/mission.h"
#include "net/ports.h"
#include "net/response_code.h"
#include "net/time_control.h"

using namespace std::chrono_literals;

namespace {

struct State {
  // Empty until the first good reply, which sets "not known yet" apart from "known, but without
  // missions".
  std::optional<std::array<MissionControl::List, MissionControl::Max>> lists;
  std::array<DateTime, MissionControl::Max> ends{};
  bool isAsked = false;
  DateTime mayAskAgain;
} state;

const bool isFilled = [] {
  NetPorts::RefreshMission = &MissionControl::GetTitleAndRefreshMissionInfo;
  return true;
}();

bool HasStatus(const MissionInfo& info, MISSION_RESULT_TPYE status) { return info.status == int32_t(status); }

// Completed missions share place 1000 and so sink below those with a smaller index; the stable
// sort keeps their order among themselves.
int32_t PlaceOf(const MissionControl::Data& mission) {
  constexpr int32_t last = 1000;
  return HasStatus(mission.info, MISSION_RESULT_TPYE::Complete) ? last : mission.assetData->Index();
}

bool IsListed(const MissionInfo& info) { return info.category >= 0 && info.category < MissionControl::Max; }

// Null when it can't be shown.
Shared<MissionControl::Data> MissionOf(const MissionInfo& info) {
  auto asset = IsListed(info) ? MissionDataControl::GetData(info.code) : nullptr;
  if (!asset || !asset->detailData) return nullptr;
  auto mission = std::make_shared<MissionControl::Data>(MissionControl::Data{info, asset, {}});
  if (!info.conditionScript.isNull()) {
    // These values belong to this mission alone, while the next line also hands the script to the
    // detail data that the asset shares.
    mission->own = MissionDetailControl::ValuesOf(info.conditionScript);
    asset->detailData->SetInfoConditions(info.conditionScript, true);
  }
  return mission;
}

void Fill(const std::vector<MissionInfo>& infos) {
  state.lists.emplace();
  UnknownMissions unknown("missions");
  for (auto& info : infos)
    if (auto mission = MissionOf(info))
      (*state.lists)[size_t(info.category)].push_back(mission);
    else
      unknown.Add(info.code);
}

}  // namespace

int32_t MissionControl::Data::Condition(std::string_view name) const {
  // It is one source or the other: as soon as the mission has a value of its own, the table's are
  // ignored, and a name missing there gives 0.
  auto& values = own.empty() ? assetData->detailData->Conditions : own;
  auto found = values.find(name);
  return found == values.end() ? 0 : found->second;
}

void MissionControl::Open() { Close(); }
void MissionControl::Close() {
  state = {};
  IsNewMark = false;
}

void MissionControl::GetMissionList(std::function<void(int32_t)> done) {
  state.isAsked = true;
  Mission::getMissionList([done](const Handle& reply, const std::vector<MissionInfo>& infos) {
    state.isAsked = false;
    if (reply->isSucceed()) {
      Fill(infos);
      Sort();
      SetTime();
    } else {
      // A failure keeps the old lists and end times, so the list would be due again at once. A
      // request that fails at 12:00:00 makes it due from 12:00:10.
      state.mayAskAgain = TimeControl::CurrentTime() + 10s;
    }
    IsNewMark = IsNew();
    if (done) done(reply->isSucceed() ? ResponseCode::OK : ResponseCode::EXCEPT);
  });
}

bool MissionControl::IsListDue() {
  auto now = TimeControl::CurrentTime();
  // Before the first good reply nothing is due, so the first request has to come from elsewhere.
  // The daily end alone decides; the weekly one isn't asked.
  return state.lists && !state.isAsked && now >= state.ends[Daily] && now >= state.mayAskAgain;
}

void MissionControl::GetMissionReward(int64_t progressId, Claimed done) {
  Mission::getMissionReward(
      [done](const Handle& reply, const std::vector<RecentProvide>& rewards) { done(reply->code(), rewards); },
      progressId);
}

const MissionControl::List* MissionControl::GetDisplayList(EVENT_TYPE type) {
  bool isKnown = state.lists && type >= 0 && type < Max;
  return isKnown ? &(*state.lists)[size_t(type)] : nullptr;
}

Shared<MissionControl::Data> MissionControl::Find(int32_t progressId) {
  if (state.lists)
    for (auto& list : *state.lists)
      for (auto& mission : list)
        if (mission->info.progressId == progressId) return mission;
  return nullptr;
}

// Throws std::out_of_range for a type outside the array, unlike GetDisplayList, which gives null.
DateTime MissionControl::GetEndTime(EVENT_TYPE type) { return state.ends.at(size_t(type)); }

bool MissionControl::IsNew() {
  auto waits = [](auto& mission) { return HasStatus(mission->info, MISSION_RESULT_TPYE::ActiveReward); };
  return state.lists && std::ranges::any_of(*state.lists, [&](auto& list) { return std::ranges::any_of(list, waits); });
}

// True when at least one mission has the given status, not when the whole list has it. The
// missions for clearing the others don't count here, though IsNew does count them.
bool MissionControl::IsCompleted(EVENT_TYPE type, MISSION_RESULT_TPYE result) {
  auto* list = GetDisplayList(type);
  return list && std::ranges::any_of(*list, [result](auto& mission) {
           bool isForAll = mission->Type() == MissionType::DAILY_MISSION_CLEAR ||
                           mission->Type() == MissionType::WEEKLY_MISSION_CLEAR;
           return !isForAll && HasStatus(mission->info, result);
         });
}

void MissionControl::Sort() {
  if (!state.lists) return;
  for (auto& list : *state.lists) std::ranges::stable_sort(list, {}, [](auto& mission) { return PlaceOf(*mission); });
}

void MissionControl::SetTime() {
  auto now = TimeControl::CurrentTime();
  state.ends[Daily] = EndOfMissionDay(now);
  state.ends[Weekly] = EndOfMissionWeek(now);
}

void MissionControl::ChangeMissionInfo(const MissionInfo& info) {
  if (!state.lists || !IsListed(info)) return;
  auto& list = (*state.lists)[size_t(info.category)];
  auto found = std::ranges::find(list, info.progressId, [](auto& mission) { return mission->info.progressId; });
  // A mission that isn't listed is passed over without asking for a new list. A row that is found
  // keeps its place until the next Sort, even if it is now Complete.
  if (found == list.end()) return;
  (*found)->info = info;
  if (!HasStatus(info, MISSION_RESULT_TPYE::ActiveReward)) return;
  IsNewMark = true;
  if ((*found)->Type() == MissionType::WEEKLY_MISSION_CLEAR && VoiceControl::IsVoiceUse(VoiceType::WeeklyMissionClear))
    VoiceControl::PlayVoice(VoiceType::WeeklyMissionClear);
}

std::string MissionControl::GetTitleAndRefreshMissionInfo(const MissionInfo& info) {
  ChangeMissionInfo(info);
  // The name comes from the table and not from the lists, so a notice appears even before the
  // first list has arrived.
  auto asset = HasStatus(info, MISSION_RESULT_TPYE::ActiveReward) ? MissionDataControl::GetData(info.code) : nullptr;
  return asset ? asset->Name() : "";
}
