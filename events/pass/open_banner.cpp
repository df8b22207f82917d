#include "events/pass/open_banner.h"

#include "app/popups/view_control.h"
#include "app/texts/locale.h"
#include "events/hub/event_management_control.h"
#include "events/pass/open_pass.h"
#include "events/pass/pass_params.h"
#include "foundation/event_bus.h"
#include "foundation/task_manager.h"
#include "net/response_code.h"

namespace {

using OPEN_TYPE = StarPassAssist::OPEN_TYPE;
using POPUP_EVENT_TYPE = StarPassAssist::POPUP_EVENT_TYPE;

Ref<StarPassBannerPopup> banner;  // while it is open

void ReturnToBanner() {
  if (!banner || !banner->IsOpened()) return;
  banner->Refresh();
  if (banner && banner->IsOpened()) banner->Show();
}

// True: it was told that the pass is over.
Task TellWhenOver(int32_t id, bool& isTold) {
  auto pass = StarPassControl::GetDisplayData(id);
  isTold = !pass || IsOver(*pass->GetData());
  if (!isTold) co_return;
  co_await answered<int32_t>(&StarPassAssist::GetStarPassState);
  co_await ToldThatItIsOver();
}

Task OnBanner(int32_t id) {
  banner->Hide();
  bool isOver = false;
  co_await TellWhenOver(id, isOver);
  auto ended = POPUP_EVENT_TYPE::EVENT_NULL;
  if (!isOver) co_await OpenPass(OPEN_TYPE::TIER_REWARD_VIEW, {}, id, ended);
  bool isLeft = ended == POPUP_EVENT_TYPE::CLOSE ||  // also by a link
                (ended == POPUP_EVENT_TYPE::EVENT_NULL && !isOver && StarPassControl::IsStarPassOpen());
  if (isLeft && banner) banner->Close();
  ReturnToBanner();
}

Task OnBannerDetail(int32_t id) {
  banner->Hide();
  bool isOver = false;
  co_await TellWhenOver(id, isOver);
  auto event = EventManagementControl::Find(EventManagementType::STARPASS, int16_t(id));
  if (!isOver && event) {
    auto params = std::make_shared<PopupParams>();
    params->title = T(40405004);
    params->message = event->HelpDesc();
    params->btnOkText = T(21600000);
    co_await answered<bool>([&](auto done) { ViewControl::OpenNoticePopup(params, done); });
  }
  ReturnToBanner();
}

Task BeginDayOfBanner() {
  banner->Hide();
  int32_t result = 0;
  co_await TellNewDay(result);
  if (result == ResponseCode::NOT_STARPASS_PERIOD) {
    co_await ToldThatItIsOver();
    if (banner) banner->Close();
  }
  ReturnToBanner();
}

std::vector<StarPassBannerItem::Param> Banners() {
  std::vector<StarPassBannerItem::Param> items;
  EventManagementControl::UpdateDisplayList();
  for (auto& event : EventManagementControl::DisplayList()) {
    auto pass = event->EventType() == EventManagementType::STARPASS
                    ? StarPassControl::GetDisplayData(event->EventCode())
                    : nullptr;
    if (!pass) continue;
    int32_t id = pass->StarPassID();
    items.push_back({id, StarPassControl::IsTotalNewMark(id), event->EventMainPath(),
                     PassParams::RemainFormatOf(*pass->GetData()), PassParams::TermOf(*pass->GetData()),
                     pass->GetData()->DisplayPassEventTerm().EndAt(), [id] { Run(OnBanner(id)); },
                     [id] { Run(OnBannerDetail(id)); }});
  }
  return items;
}

}  // namespace

Task OpenBanner(StarPassAssist::OpenCallback opened, POPUP_EVENT_TYPE& ended) {
  bool isAny = StarPassControl::IsStarPassOpen();
  if (!isAny) co_await ToldThatItIsOver();
  if (opened) opened(isAny);
  if (!isAny) co_return;
  auto params = std::make_shared<StarPassBannerPopup::Params>();
  params->title = T(181412004);
  params->getItems = &Banners;
  params->tickCallback = [] {
    if (StarPassControl::IsMissionListDue()) Run(BeginDayOfBanner());
  };
  bool isX = co_await answered<bool>([&](auto done) {
    ViewControl::OpenPopup("Custom/Popup_Starpass_banner", params,
                           ViewControl::TellingResult([done](const PopupResult& result) { done(result.isX); }),
                           [](Ref<Popup> popup) { banner = popup.as<StarPassBannerPopup>(); });
  });
  banner = nullptr;
  BroadcastTunnel<std::string, NoArgs>::Notify(EventKeys::MissionNewMark);
  ended = isX ? POPUP_EVENT_TYPE::ON_BTN_X : POPUP_EVENT_TYPE::CLOSE;
}
