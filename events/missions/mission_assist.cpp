/*
 * Runs the missions popup from opening to closing and turns the lists of MissionControl and the
 * events into its rows, tabs and marks. Open prepares the parameters, shows the popup and waits
 * for its answer, while the popup calls back into GetParams and OnReset for fresh content. Clicks
 * on a row lead to Go or Claim. The shared `popup` is set once the popup has opened and cleared
 * after its answer, so callbacks that may come later test it first.
 */
#include "events/missions/mission_assist.h"

#include "app/overlays/loading_indicator.h"
#include "app/popups/view_control.h"
#include "app/ports/events.h"
#include "app/ports/settings.h"
#include "app/texts/locale.h"
#include "app/uri_execute.h"
#include "content/local_paths.h"
#include "content/preload.h"
#include "device/audio/voice_control.h"
#include "events/hub/event_rows.h"
#include "events/missions/mission_claim.h"
#include "events/missions/mission_control.h"
#include "events/missions/mission_text.h"
#include "foundation/event_bus.h"
#include "foundation/task_manager.h"
#include "ui/ports.h"

namespace {

using TAP = MissionPopup::TAP;
using Mission = Shared<MissionControl::Data>;
using Bus = BroadcastTunnel<std::string, NoArgs>;
using enum MISSION_RESULT_TPYE;

Ref<MissionPopup> popup;  // while it is open

const bool isFilled = [] {
  // The port drops the result and calls `completed` unchecked, so callers have to pass a real
  // function. The cast needs MissionTab and TAP to number their tabs alike.
  Ports::MissionAssist_Open = [](Ports::MissionTab tab, std::function<void()> completed) {
    MissionAssist::Open([completed](bool) { completed(); }, TAP(tab));
  };
  return true;
}();

// --- What a mission's button does

// These can't be done anywhere: a notice tells what they count.
int32_t NoticeOf(MissionType type) {
  switch (type) {
    case MissionType::DAILY_MISSION_CLEAR:
      return 34;
    case MissionType::DAILY_MISSION_CLEAR_FOR_WEEKLY:
      return 35;
    case MissionType::AD_WATCH:
      return 36;
    case MissionType::WEEKLY_MISSION_CLEAR:
      return 37;
    default:
      return 0;
  }
}

Task Explain(Ref<MissionPopup> self, int32_t notice, int32_t goal) {
  self->Hide();
  co_await answered<bool>(
      [&](auto done) { ViewControl::OpenLocalePopupMessageFormat(notice, std::to_string(goal), done); });
  // The popup may have gone while the notice was open, hence the second test after the wait.
  if (self) self->Show();
}

// A notice number other than 0 wins over the link: an AD_WATCH mission with a count of 5 shows
// text 36 with "5" and opens nothing.
void Go(const Mission& mission) {
  if (int32_t notice = NoticeOf(mission->Type()))
    return Run(Explain(popup, notice, mission->assetData->CompleteCount()));
  auto uri = UriOf(*mission);
  if (uri.empty()) return;
  popup->OnOk();
  UriExecuteControl::OpenUri(uri);
}

Task Claim(int32_t progressId) {
  return ClaimMission(popup, {progressId, popup->CurrentToggleIndex() == TAP::Daily ? "dailyMission" : "weeklyMission",
                              [] {
                                // Worked out again from the lists and not just lowered, since
                                // other rewards may still wait. Sorting then moves completed
                                // missions to the end.
                                MissionControl::IsNewMark = MissionControl::IsNew();
                                MissionControl::Sort();
                              },
                              &MissionAssist::GetMissionList});
}

// --- What the popup shows

MissionItem::Params RowOf(const Mission& mission) {
  auto& asset = *mission->assetData;
  MissionItem::Params row;
  row.title = asset.Name();
  row.detail = DescriptionOf(*mission);
  row.progress = mission->info.progress;
  row.max = asset.CompleteCount();
  row.iconPath = asset.ItemIconPath;
  row.itemName = asset.ItemName();
  row.itemValue = asset.RewardQuantity();
  row.status = mission->info.status;
  row.missionIcon = mission->Type();
  row.inCompleteLocale = T(40103089);
  row.receiptLocale = T(40103090);
  // The row keeps the id and not the mission, because a new list replaces the Data objects and the
  // old one would no longer be updated.
  row.clickedCallback = [id = mission->info.progressId](auto button) {
    UIPorts::PlaySound(AssetControl::SOUND_SELECT);
    auto now = MissionControl::Find(id);  // the list may have changed
    if (!now || !popup) return;
    if (button == MissionItem::STATUS::Go) Go(now);
    if (button == MissionItem::STATUS::Receipt) Run(Claim(id));
  };
  return row;
}

void OnEvent(MissionEventItem::EVENT event, int16_t code) {
  if (!popup) return;
  // A refresh returns before the sound, which belongs to the player's taps.
  if (event == MissionEventItem::EVENT::Refresh) return popup->Refresh();
  UIPorts::PlaySound(AssetControl::SOUND_SELECT);
  Run(event == MissionEventItem::EVENT::Item ? EventRows::Open(popup, code) : EventRows::TellHelp(popup, code));
}

// The daily and weekly marks leave out the missions for clearing the others, as IsCompleted skips
// those. The event marks are just raised here, so `params` has to come in with them down.
void MarkTabs(MissionPopup::Params& params) {
  auto mark = [&](TAP tab) -> bool& { return params.isNewMark[size_t(tab)]; };
  mark(TAP::Daily) = MissionControl::IsCompleted(MissionControl::Daily, ActiveReward);
  mark(TAP::Weekly) = MissionControl::IsCompleted(MissionControl::Weekly, ActiveReward);
  if (!EventManagementControl::IsEvent()) return;
  for (auto& event : EventManagementControl::DisplayList())
    if (EventRows::IsNew(*event)) mark(event->IsSpecialEventType() ? TAP::SpecialEvent : TAP::Event) = true;
}

// Null: no list of missions has come yet.
Shared<MissionPopup::Params> GetParams(TAP tab) {
  // Tabs other than Weekly take the daily list and its end time, the two event tabs included.
  auto* list = MissionControl::GetDisplayList(tab == TAP::Weekly ? MissionControl::Weekly : MissionControl::Daily);
  if (!list) return nullptr;
  auto params = std::make_shared<MissionPopup::Params>();
  for (auto& mission : *list) params->missions.push_back(RowOf(mission));
  params->endTime = MissionControl::GetEndTime(tab == TAP::Weekly ? MissionControl::Weekly : MissionControl::Daily);
  params->events = EventRows::All(&OnEvent);
  params->isSpecialEvent = EventManagementControl::SpecialEventCount() > 0;
  MarkTabs(*params);
  return params;
}

void OnReset() {
  // The popup can call this freely: IsListDue holds back a second request while one is under way
  // or has lately failed.
  if (MissionControl::IsListDue())
    MissionAssist::GetMissionList([](int32_t) {
      if (popup) popup->Refresh();
    });
}

std::string SpecialTitle() {
  switch (EventManagementControl::SpecialEventType()) {
    case EventManagementType::NEWBIE:
      return T(70003010);
    case EventManagementType::COMEBACK:
      return T(70003011);
    default:
      return "";
  }
}

// Adds to GetParams what stays the same while the popup is open, and gives it GetParams itself as
// `fill` for later content.
Shared<MissionPopup::Params> FirstParams(TAP tab) {
  auto params = GetParams(tab);
  if (!params) return nullptr;
  params->icon = LocaleControl::GetString(33, LocaleType::Icon);
  params->title = LocaleControl::GetString(33, LocaleType::Title);
  params->menuTitle = {T(70003001), T(70003002), T(70003007), SpecialTitle()};
  params->emptyEventString = T(70003008);
  params->isHelpActive = Ports::HelpControl_IsEnableHelp();
  // Without a special event its tab can't be chosen, so a wish for SpecialEvent ends at Event.
  params->toggleIndex = tab == TAP::SpecialEvent && !params->isSpecialEvent ? TAP::Event : tab;
  params->fill = &GetParams;
  params->resetCallback = &OnReset;
  return params;
}

// --- From start to end

void Cheer() {
  auto* weekly = MissionControl::GetDisplayList(MissionControl::Weekly);
  // The mission for clearing the week has its reward waiting; once that is taken the voice stays
  // silent.
  bool isAllDone =
      weekly && std::ranges::any_of(*weekly, [](auto& mission) {
        return mission->Type() == MissionType::WEEKLY_MISSION_CLEAR && mission->info.status == int32_t(ActiveReward);
      });
  if (isAllDone && VoiceControl::IsVoiceUse(VoiceType::WeeklyMissionClear))
    VoiceControl::PlayVoice(VoiceType::WeeklyMissionClear);
}

void RefreshMarks() {
  if (!popup || !popup->IsOpened()) return;
  // Carries just the events and marks; the other fields keep their defaults, so this object is no
  // full set of parameters.
  MissionPopup::Params now;
  now.events = EventRows::All(&OnEvent);
  MarkTabs(now);
  popup->RefreshNewMarks(now);
}
// Named so that Bus::Add and Bus::Remove are given the same object.
const Action eventMarks = &RefreshMarks;

Task Open(MissionAssist::CompleteCallback completed, TAP tab) {
  EventManagementControl::RefreshSpecialEventAllClear();
  if (EventManagementControl::IsEvent()) {
    LoadingIndicator::Active();
    co_await answered<>([](auto done) { AssetControl::PreloadTexture(EventRows::Banners(), done); });
    LoadingIndicator::Complete();
  }
  // Built after the banners have loaded, so the rows show the lists as they stand now and not as
  // they were before the wait.
  auto params = FirstParams(tab);
  if (!params) {
    if (completed) completed(false);
    co_return;
  }
  if (popup) popup->OnX();  // a link has led here from it
  Bus::Add(EventKeys::EventNewMark, eventMarks);
  bool isOk = co_await answered<bool>([&](auto done) {
    ViewControl::OpenPopup("Custom/Popup_Mission", params, ViewControl::TellingIsOk(done), [](Ref<Popup> opened) {
      popup = opened.as<MissionPopup>();
      Cheer();
    });
  });
  Bus::Remove(EventKeys::EventNewMark, eventMarks);
  popup = nullptr;
  if (completed) completed(isOk);
}

}  // namespace

// The leading colons pick the coroutine above; a plain Open would find this method itself.
void MissionAssist::Open(CompleteCallback completed, TAP tab) { Run(::Open(std::move(completed), tab)); }

bool MissionAssist::IsNewMark() { return MissionControl::IsNewMark; }

void MissionAssist::GetMissionList(std::function<void(int32_t)> done) {
  // The sign is taken down before `done` runs, so whatever `done` opens isn't covered by it.
  LoadingIndicator::Active();
  MissionControl::GetMissionList([done](int32_t result) {
    LoadingIndicator::Complete();
    if (done) done(result);
  });
}
