#include "events/missions/event_mission_assist.h"

#include "app/overlays/loading_indicator.h"
#include "app/popups/popup_root.h"
#include "app/popups/view_control.h"
#include "app/ports/events.h"
#include "app/texts/locale.h"
#include "content/local_paths.h"
#include "content/preload.h"
#include "events/hub/event_management_control.h"
#include "events/missions/event_mission_control.h"
#include "events/missions/mission_claim.h"
#include "events/missions/screens/event_detail_popup.h"
#include "foundation/event_bus.h"
#include "foundation/format.h"
#include "foundation/task_manager.h"
#include "lobby/news/screens/event_banners_popup.h"  // a link leads away from the board
#include "ui/ports.h"

namespace {

using Event = Shared<EventManagementControl::Data>;
using Mission = Shared<EventMissionControl::Data>;
using Bus = BroadcastTunnel<std::string, NoArgs>;
using URI_RESULT = UriExecuteControl::URI_RESULT;

struct Flow {
  Event event;
  int16_t groups = 0;  // it has missions in 1 to this one
  Ref<MissionEventDetailPopup> popup;
  UriExecuteControl::OnResult closecallback;
  bool openUri = false;  // a mission's link was followed
};
using Running = Shared<Flow>;

const EventMissionControl::List& MissionsOf(const Event& event) {
  return EventMissionControl::GetDisplayList(event->EventCode());
}

const bool isFilled = [] {
  Ports::EventManagementControl_FindMission = [](int16_t code) -> std::optional<Ports::EventMission> {
    auto event = EventManagementControl::FindMission(code);
    if (!event) return std::nullopt;
    return Ports::EventMission{event->EventCode(), event->EventHeadPath(), event->EventTailPath()};
  };
  Ports::EventMissionAssist_Open = [](int16_t code, int16_t group, Action completed, std::function<void(bool)> closed) {
    EventMissionAssist::Open(
        code, [completed](bool) { completed(); }, [closed](URI_RESULT result) { closed(result == URI_RESULT::Ok); },
        group);
  };
  return true;
}();

// --- What a mission's button does

void FollowLink(const Running& flow, const std::string& uri) {
  if (uri.empty()) return;
  flow->openUri = true;
  auto popup = flow->popup;
  popup->OnX();
  UriExecuteControl::OpenUri(uri, false, std::exchange(flow->closecallback, nullptr));
}

std::string SourceOf(int32_t category) {
  switch (MISSION_CATEGORY_TYPE(category)) {
    case MISSION_CATEGORY_TYPE::Comeback:
      return "comebackMission";
    case MISSION_CATEGORY_TYPE::Newbie:
      return "newuserMission";
    case MISSION_CATEGORY_TYPE::Event:
      return "eventMission";
    default:
      return "";
  }
}

Task Claim(Ref<MissionEventDetailPopup> popup, int32_t progressId, int32_t category) {
  return ClaimMission(popup, {progressId, SourceOf(category),
                              [] {
                                Bus::Notify(EventKeys::EventNewMark);
                                Bus::Notify(EventKeys::MissionNavi);
                              },
                              &EventMissionAssist::GetEventMissionList});
}

// --- What the popup shows

MissionItem::Params RowOf(const Running& flow, const Mission& mission) {
  auto& [info, asset] = *mission;
  MissionItem::Params row;
  row.title = asset->Title();
  row.detail = asset->Desc();
  row.progress = info.progress;
  row.max = asset->CompleteCount();
  row.iconPath = asset->ItemIconPath();
  row.itemName = asset->ItemName();
  row.itemValue = asset->RewardQuantity();
  row.status = info.status;
  if (asset->detailData) row.missionIcon = asset->detailData->Type();
  row.lockActive = flow->event->IsSpecialEventType() && info.status == int32_t(MISSION_RESULT_TPYE::Lock);
  if (row.lockActive) row.lockText = Text::Format(T(70003012), asset->Index());
  row.inCompleteLocale = T(40103089);
  row.receiptLocale = T(40103090);
  row.clickedCallback = [flow, id = info.progressId, category = info.category, uri = asset->Uri()](auto button) {
    UIPorts::PlaySound(AssetControl::SOUND_SELECT);
    if (button == MissionItem::STATUS::Go) FollowLink(flow, uri);
    if (button == MissionItem::STATUS::Receipt) CoroutineTaskManager::AddTask(Claim(flow->popup, id, category));
  };
  return row;
}

std::vector<MissionEventGroup::Params> GroupsOf(const Running& flow, int32_t tab) {
  std::vector<MissionEventGroup::Params> groups;
  int16_t last = -1;
  for (auto& mission : MissionsOf(flow->event)) {
    int16_t group = mission->assetData->GroupCode();
    if (tab > 0 && group != tab) continue;
    if (std::exchange(last, group) != group) {
      auto& shown = groups.emplace_back();
      if (auto header = EventMissionDataControl::FindGroupData(flow->event->EventCode(), group)) {
        shown.title = header->TabTitle();
        shown.detail = header->MissionDesc();
        shown.background = header->BackgroundPath();
      }
    }
    groups.back().missions.push_back(RowOf(flow, mission));
  }
  return groups;
}

// All missions, each group, and the event's last picture, which special events don't have.
std::vector<MissionTab::Params> TabsOf(const Running& flow) {
  auto& event = *flow->event;
  auto open = EventMissionControl::GetMissionGroupProgress(event.EventCode());
  auto category = EventManagementControl::GetCategoryType(event.EventType());
  std::vector<MissionTab::Params> tabs;
  for (int16_t tab = 0; tab <= flow->groups + !event.IsSpecialEventType(); tab++) {
    auto header = EventMissionDataControl::FindGroupData(event.EventCode(), tab);
    tabs.push_back({tab == 0 ? T(40405000)
                    : header ? header->TabTitle()
                             : "",
                    EventMissionControl::IsNew(category, event.EventCode(), tab),
                    event.IsSpecialEventType() && tab > 0 && std::ranges::count(open, int32_t(tab)) == 0});
  }
  return tabs;
}

Task TellHelp(Running flow) {
  constexpr int32_t help = 65;
  UIPorts::PlaySound(AssetControl::SOUND_SELECT);
  flow->popup->Hide();
  co_await answered<bool>([&](auto done) { ViewControl::OpenLocalePopup(help, flow->event->HelpDesc(), done); });
  if (flow->popup) flow->popup->Show();
}

Shared<MissionEventDetailPopup::Params> ParamsOf(const Running& flow, int16_t tab) {
  auto& event = *flow->event;
  auto params = std::make_shared<MissionEventDetailPopup::Params>();
  params->backBtnIsOk = true;
  params->remainedFormat = T(40405001);
  params->endTime = event.EndTime();
  params->isEndTimeOff = params->endTime == DateLast;
  if (params->isEndTimeOff) params->unlimitedTimeTxt = T(40405009);
  params->headerPath = event.EventHeadPath();
  params->footerPath = event.EventTailPath();
  params->footerBgPath = event.EventTailBgPath();
  params->openTab = tab > flow->groups ? 0 : tab;
  params->getTabs = [flow] { return TabsOf(flow); };
  params->getGroups = [flow](int32_t chosen) { return GroupsOf(flow, chosen); };
  params->hasFooter = [isSpecial = event.IsSpecialEventType(), groups = flow->groups](int32_t chosen) {
    return !isSpecial && (chosen == 0 || chosen > groups);
  };
  params->clickedDetailCallback = [flow] { CoroutineTaskManager::AddTask(TellHelp(flow)); };
  return params;
}

AssetControl::DownloadPaths PicturesOf(const Event& event) {
  AssetControl::DownloadPaths pictures;
  AssetControl::AddPathSafe(&pictures, event->EventHeadPath());
  AssetControl::AddPathSafe(&pictures, event->EventTailPath());
  for (auto& mission : MissionsOf(event)) AssetControl::AddPathSafe(&pictures, mission->assetData->BackgroundPath());
  return pictures;
}

// --- From start to end

Task Show(Running flow, int16_t group, bool& isOk) {
  auto& missions = MissionsOf(flow->event);
  for (auto& mission : missions) flow->groups = std::max(flow->groups, mission->assetData->GroupCode());
  LoadingIndicator::Active();
  co_await answered<>([&](auto done) { AssetControl::PreloadTexture(PicturesOf(flow->event), done); });
  LoadingIndicator::Complete();
  isOk = co_await answered<bool>([&](auto done) {
    ViewControl::OpenPopup("Custom/Popup_MissionEvent_Detail", ParamsOf(flow, group), ViewControl::TellingIsOk(done),
                           [flow](Ref<Popup> popup) { flow->popup = popup.as<MissionEventDetailPopup>(); });
  });
  Bus::Notify(EventKeys::EventRefresh);
}

Task Run(int16_t eventCode, EventMissionAssist::CompleteCallback completed, UriExecuteControl::OnResult closecallback,
         int16_t group) {
  if (EventMissionControl::GetDisplayList(eventCode).empty())
    co_await answered<int32_t>(&EventMissionAssist::GetEventMissionList);
  auto flow = std::make_shared<Flow>();
  flow->event = EventManagementControl::FindMission(eventCode);
  flow->closecallback = std::move(closecallback);
  bool isOk = false;
  if (flow->event && !MissionsOf(flow->event).empty()) co_await Show(flow, group, isOk);
  if (completed) completed(isOk);
  if (flow->openUri) {
    if (auto root = PopupRoot::Instance()) root->ClosePopupForce_Target<EventBannersPopup>();
  } else if (flow->closecallback) {
    flow->closecallback(URI_RESULT::Cancel);
  }
}

}  // namespace

void EventMissionAssist::Open(int16_t eventCode, CompleteCallback completed, UriExecuteControl::OnResult closecallback,
                              int16_t groupCode) {
  CoroutineTaskManager::AddTask(Run(eventCode, std::move(completed), std::move(closecallback), groupCode));
}

void EventMissionAssist::GetEventMissionList(std::function<void(int32_t)> done) {
  LoadingIndicator::Active();
  EventMissionControl::GetEventMissionList([done](int32_t result) {
    LoadingIndicator::Complete();
    if (done) done(result);
  });
}
