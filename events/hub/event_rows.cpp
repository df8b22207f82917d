#include "events/hub/event_rows.h"

#include "app/popups/view_control.h"
#include "app/texts/locale.h"
#include "content/preload.h"
#include "events/hub/collect_event_assist.h"
#include "events/hub/collect_event_control.h"
#include "events/missions/event_mission_assist.h"
#include "events/missions/event_mission_control.h"
#include "events/pass/star_pass_assist.h"
#include "events/pass/star_pass_control.h"
#include "lobby/backgrounds/my_lobby_assist.h"  // the button of the pass stands in the lobby's own view
#include "net/response_code.h"

namespace {

using EventRows::Event;
using enum EventManagementType;

MissionEventItem::Param RowOf(const Event& event) {
  MissionEventItem::Param row;
  row.code = event.Code();
  row.title = event.EventName();
  row.isNew = EventRows::IsNew(event);
  row.bannerPath = event.EventMainPath();
  row.remainedFormat = T(40405001);
  row.endTime = event.EndTime();
  row.isEndTimeOff = row.endTime == DateLast;
  if (row.isEndTimeOff) row.unlimitedTimeTxt = T(40405009);
  row.eventType = event.EventType();
  auto* special = event.IsSpecialEventType() ? EventManagementControl::FindSpecial(event.EventCode()) : nullptr;
  row.isHide = special && special->allClear;
  return row;
}

Shared<Event> Running(int16_t code) {
  EventManagementControl::UpdateDisplayList();
  return EventManagementControl::FidDisplayIndex(code) < 0 ? nullptr : EventManagementControl::Find(code);
}

void Return(const Ref<Popup>& list) {
  if (!list || !list->IsOpened()) return;
  list->Refresh();
  if (list->IsOpened()) list->Show();
}

Task OpenPass(Ref<Popup> list, int32_t pass) {
  using Ended = StarPassAssist::POPUP_EVENT_TYPE;
  auto ended = Ended::ON_BTN_X;
  if (co_await answered<bool>(&StarPassAssist::CheckOpen))
    ended = co_await answered<Ended>(
        [=](auto done) { StarPassAssist::Open(done, StarPassAssist::OPEN_TYPE::TIER_REWARD_VIEW, {}, pass); });
  MyLobbyAssist::MyLobbyRefresh();
  if (ended != Ended::ON_BTN_X && StarPassAssist::IsOpenStarPass() && list) list->Close();
}

}  // namespace

bool EventRows::IsNew(const Event& event) {
  switch (event.EventType()) {
    case COLLECT:
      return CollectEventControl::GetPremiumBoxOpenAvailable();
    case STARPASS:
      return StarPassControl::IsTotalNewMark(event.EventCode());
    case NONE:
      return false;
    default:
      return EventMissionControl::IsNew(EventManagementControl::GetCategoryType(event.EventType()), event.EventCode(),
                                        0);
  }
}

std::vector<MissionEventItem::Param> EventRows::All(
    const std::function<void(MissionEventItem::EVENT, int16_t code)>& callback) {
  EventManagementControl::UpdateDisplayList();
  std::vector<MissionEventItem::Param> rows;
  for (auto& event : EventManagementControl::DisplayList()) rows.emplace_back(RowOf(*event)).callback = callback;
  return rows;
}

AssetControl::DownloadPaths EventRows::Banners() {
  EventManagementControl::UpdateDisplayList();
  AssetControl::DownloadPaths banners;
  for (auto& event : EventManagementControl::DisplayList()) AssetControl::AddPathSafe(&banners, event->EventMainPath());
  return banners;
}

Task EventRows::Open(Ref<Popup> list, int16_t code) {
  auto event = Running(code);
  bool isOver = !event || (event->EventType() == COLLECT && !CollectEventControl::IsEvent());
  if (isOver || event->EventType() == NONE) {
    list->Refresh();
    co_return;
  }
  list->Hide();
  if (event->EventType() == COLLECT) {
    co_await answered<>(&CollectEventAssist::Open);
  } else if (event->EventType() == STARPASS) {
    co_await OpenPass(list, event->EventCode());
  } else {
    bool isOk =
        co_await answered<bool>([&](auto done) { EventMissionAssist::Open(event->EventCode(), done, nullptr, 0); });
    if (!isOk && list) list->OnX();
  }
  Return(list);
}

Task EventRows::TellHelp(Ref<Popup> list, int16_t code) {
  constexpr int32_t help = 65;
  auto event = Running(code);
  if (!event) co_return;
  list->Hide();
  co_await answered<bool>([&](auto done) { ViewControl::OpenLocalePopup(help, event->HelpDesc(), done); });
  if (list) list->Show();
}
