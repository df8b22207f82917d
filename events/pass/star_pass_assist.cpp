#include "events/pass/star_pass_assist.h"

#include "app/overlays/loading_indicator.h"
#include "app/overlays/toast.h"
#include "app/popups/popup_root.h"
#include "app/popups/view_control.h"
#include "app/ports/events.h"
#include "app/texts/locale.h"
#include "app/uri_execute.h"
#include "content/local_paths.h"
#include "events/claim.h"
#include "events/hub/event_management_control.h"
#include "events/pass/pass_params.h"
#include "events/pass/pass_purchases.h"
#include "foundation/event_bus.h"
#include "foundation/task_manager.h"
#include "lobby/news/screens/event_banners_popup.h"  // a link leads away from the board
#include "net/except.h"
#include "net/response_code.h"
#include "net/time_control.h"
#include "ui/ports.h"

namespace {

using OPEN_TYPE = StarPassAssist::OPEN_TYPE;
using POPUP_EVENT_TYPE = StarPassAssist::POPUP_EVENT_TYPE;
using Pass = Shared<StarPassControl::DataInfo>;
using Bus = BroadcastTunnel<std::string, NoArgs>;
using EVENT = StarPassPopup::EVENT;

constexpr int32_t isNewDay = 103, isGone = 6058;  // notices
constexpr int32_t alreadyTaken = -15004;

struct {
  Ref<StarPassPopup> popup;  // while it is open
  int16_t missionTab = 0;
  bool openUri = false;  // a mission's link was followed
} shown;

const bool isFilled = [] {
  Ports::StarPassAssist_Open = [](Ports::StarPassView view, int32_t pass, std::function<void(bool)> closed) {
    StarPassAssist::Open([closed](auto event) { closed(event != POPUP_EVENT_TYPE::EVENT_NULL); }, OPEN_TYPE(view), {},
                         pass);
  };
  return true;
}();

std::string T(int32_t code) { return LocaleControl::GetString(code); }
void Run(Task task) { CoroutineTaskManager::AddTask(std::move(task)); }
answered<> ToldThatItIsOver() { return answered<>(&StarPassAssist::OpenPopup_StarPassPeriod); }

// --- The popup of one pass

Shared<StarPassPopup::Params> Params();

// Without anything left to show it closes.
void Refresh(bool begins) {
  auto& popup = shown.popup;
  if (!popup || !popup->IsOpened()) return;
  if (auto params = Params())
    popup->PopupSettingRefresh(*params, begins);
  else
    popup->Close();
}
void Return() {
  Refresh(true);
  if (shown.popup && shown.popup->IsOpened()) shown.popup->Show();
}
void HidePopup() {
  if (shown.popup) shown.popup->Hide();
}
Task EndPass() {
  HidePopup();
  co_await ToldThatItIsOver();
  if (shown.popup) shown.popup->Close();
}

// What came of a claim. False: the popup has gone, or stays hidden because the game starts anew.
Task Finish(int32_t result, bool& isDone) {
  isDone = result == ResponseCode::OK || result == alreadyTaken;
  if (isDone) co_return;
  if (result == ResponseCode::NOT_STARPASS_PERIOD) {
    co_await EndPass();
  } else {
    HidePopup();
    ApiExceptControl::Except(result);
  }
}

// `ask` is one of the control's requests.
answered<int32_t> Claimed(std::vector<RecentProvide>& rewards, std::function<void(StarPassControl::Claimed)> ask) {
  return answered<int32_t>([&rewards, ask](auto done) {
    LoadingIndicator::Active();
    ask([&rewards, done](int32_t result, const std::vector<RecentProvide>& given) {
      LoadingIndicator::Complete();
      rewards = given;
      done(result);
    });
  });
}

answered<int32_t> Missions() {  // asks for them, whatever the time
  return answered<int32_t>([](auto done) {
    LoadingIndicator::Active();
    StarPassControl::GetMissionList([done](int32_t result) {
      LoadingIndicator::Complete();
      done(result);
    });
  });
}

void MarkTaken(int32_t id, int16_t tier, bool premium) {
  if (auto pass = StarPassControl::GetDisplayData(id)) pass->SetRewardState(premium, tier, true);
}

Task TakeTier(int32_t id, int16_t tier, bool premium) {
  auto pass = StarPassControl::GetDisplayData(id);
  if (!pass || !pass->CanTake(premium, tier)) co_return;
  std::vector<RecentProvide> rewards;
  int32_t result =
      co_await Claimed(rewards, [=](auto done) { StarPassControl::GetTierReward(done, id, tier, premium); });
  if (result == ResponseCode::OK) co_await ShowClaimed(rewards, "starPass", &HidePopup);
  bool isDone = false;
  co_await Finish(result, isDone);
  if (!isDone) co_return;
  MarkTaken(id, tier, premium);
  Return();
}

Task TakeAll(Pass pass) {
  if (!pass->IsStarPassReward()) {
    Toast::Active(T(181450040));
    co_return;
  }
  int32_t id = pass->StarPassID();
  int16_t reached = pass->CurrentStarPassTier();
  bool isPremium = pass->IsPremium();
  std::vector<RecentProvide> rewards;
  int32_t result = co_await Claimed(rewards, [=](auto done) { StarPassControl::GetTierRewardAll(done, id); });
  if (result == ResponseCode::OK && !rewards.empty()) co_await ShowClaimed(rewards, "starPass", &HidePopup);
  bool isDone = false;
  co_await Finish(result, isDone);
  if (!isDone) co_return;
  for (int16_t tier = 1; tier <= reached; tier++) {
    MarkTaken(id, tier, false);
    if (isPremium) MarkTaken(id, tier, true);
  }
  Return();
}

// --- Its missions

Task TakeMission(int32_t id, int32_t progressId) {
  std::vector<RecentProvide> rewards;
  int32_t result = co_await Claimed(rewards, [=](auto done) { StarPassControl::GetMissionReward(progressId, done); });
  if (result == ResponseCode::OK) co_await ShowClaimed(rewards, "", &HidePopup);
  if (result == ResponseCode::NOT_EXISTS_MISSION) {  // taken on another device, say
    HidePopup();
    co_await answered<bool>([](auto done) { ViewControl::OpenLocalePopup(isGone, done); });
    result = co_await Missions();
  }
  bool isDone = false;
  co_await Finish(result, isDone);
  if (!isDone) co_return;
  if (auto pass = StarPassControl::GetDisplayData(id)) pass->MissionListSorting(shown.missionTab);
  Return();
}

void OnMission(int32_t progressId, MissionItem::STATUS button) {
  UIPorts::PlaySound(AssetControl::SOUND_SELECT);
  auto pass = StarPassControl::DisplayData();
  if (!pass || !shown.popup) return;
  if (button == MissionItem::STATUS::Receipt) return Run(TakeMission(pass->StarPassID(), progressId));
  for (auto& [tab, missions] : pass->MissionData)
    for (auto& mission : missions) {
      if (mission.info.progressId != progressId) continue;
      auto uri = mission.GetData()->UriString();
      if (uri.empty()) return;
      shown.openUri = true;
      shown.popup->Close();
      return UriExecuteControl::OpenUri(uri);
    }
}

void OnMissionTab(int16_t tab) {
  shown.missionTab = tab;
  Refresh(false);
}

// --- What time brings

Task BeginDay() {
  HidePopup();
  co_await answered<bool>([](auto done) { ViewControl::OpenLocalePopup(isNewDay, done); });
  int32_t result = co_await answered<int32_t>([](auto done) { StarPassAssist::GetMissionList(done); });
  if (result == ResponseCode::NOT_STARPASS_PERIOD)
    co_await EndPass();
  else
    Return();
}

Task EndSeason() {
  HidePopup();
  co_await answered<int32_t>(&StarPassAssist::GetStarPassState);
  co_await EndPass();
}

bool IsOver(const StarPassControl::AssetData& pass) {
  return TimeControl::CurrentTime() >= pass.DisplayPassEventTerm().EndAt();
}

// --- Its buttons

Task Buy(Task purchase) {
  co_await purchase;
  if (shown.popup && shown.popup->IsOpened()) Return();
}

void OnEvent(EVENT event) {
  auto pass = StarPassControl::DisplayData();
  if (!shown.popup) return;
  if (!pass) return shown.popup->Close();
  switch (event) {
    case EVENT::RewardAll:
      return Run(TakeAll(pass));
    case EVENT::TierBuy:
      if (pass->CurrentStarPassTier() >= pass->PassMaxTier()) return Toast::Active(T(181450041));
      return Run(Buy(BuyTiers(shown.popup, pass)));
    case EVENT::StarPassBuy:
      return Run(Buy(BuyPremiumPass(shown.popup, pass)));
    case EVENT::Tick:
      if (IsOver(*pass->GetData())) return Run(EndSeason());
      if (StarPassControl::IsMissionListDue()) return Run(BeginDay());
  }
}

Shared<StarPassPopup::Params> Params() {
  auto take = [](int16_t tier, bool premium) { Run(TakeTier(StarPassControl::StarPassID, tier, premium)); };
  auto params = PassParams::Of(StarPassControl::DisplayData(), shown.missionTab, {take, &OnMissionTab, &OnMission});
  if (params) params->eventCallback = &OnEvent;
  return params;
}

Task OpenPass(OPEN_TYPE type, StarPassAssist::OpenCallback opened, int32_t id, POPUP_EVENT_TYPE& ended) {
  auto& passes = StarPassControl::GetAllDisplayDatas();
  StarPassControl::StarPassID = id < 0 && !passes.empty() ? passes.front()->StarPassID() : id;
  shown.missionTab = 0;
  auto params = Params();
  if (opened) opened(params != nullptr);
  if (!params) co_return;
  if (shown.popup) shown.popup->Close();  // a link has led here from it
  if (type == OPEN_TYPE::MISSION_VIEW) params->openTabType = StarPassPopup::TAB_TYPE::MISSION_VIEW;
  bool isX = false;
  co_await answered<>([&](auto done) {
    ViewControl::OpenPopup("Custom/Popup_StarPass", params,
                           ViewControl::TellingResult([&isX, done](const PopupResult& result) {
                             isX = result.isX;
                             done();
                           }),
                           [type](Ref<Popup> popup) {
                             shown.popup = popup.as<StarPassPopup>();
                             if (type == OPEN_TYPE::BUY_PREMIUM_PASS) OnEvent(EVENT::StarPassBuy);
                           });
  });
  shown.popup = nullptr;
  Bus::Notify(EventKeys::EventNewMark);
  ended = isX ? POPUP_EVENT_TYPE::ON_BTN_X : POPUP_EVENT_TYPE::CLOSE;
  if (!std::exchange(shown.openUri, false)) co_return;
  if (auto root = PopupRoot::Instance()) root->ClosePopupForce_Target<EventBannersPopup>();
}

// --- The popup of all passes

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
  co_await answered<bool>([](auto done) { ViewControl::OpenLocalePopup(isNewDay, done); });
  int32_t result = co_await answered<int32_t>([](auto done) { StarPassAssist::GetMissionList(done); });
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
    items.push_back({id, StarPassControl::IsTotalNewMark(id), event->EventMainPath(), T(40405001),
                     PassParams::TermOf(*pass->GetData()), pass->GetData()->DisplayPassEventTerm().EndAt(),
                     [id] { Run(OnBanner(id)); }, [id] { Run(OnBannerDetail(id)); }});
  }
  return items;
}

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
  bool isX = false;
  co_await answered<>([&](auto done) {
    ViewControl::OpenPopup("Custom/Popup_Starpass_banner", params,
                           ViewControl::TellingResult([&isX, done](const PopupResult& result) {
                             isX = result.isX;
                             done();
                           }),
                           [](Ref<Popup> popup) { banner = popup.as<StarPassBannerPopup>(); });
  });
  banner = nullptr;
  Bus::Notify(EventKeys::MissionNewMark);
  ended = isX ? POPUP_EVENT_TYPE::ON_BTN_X : POPUP_EVENT_TYPE::CLOSE;
}

Task Open(StarPassAssist::CompleteCallback completed, OPEN_TYPE type, StarPassAssist::OpenCallback opened, int32_t id) {
  auto ended = POPUP_EVENT_TYPE::EVENT_NULL;
  if (type == OPEN_TYPE::BANNER)
    co_await OpenBanner(opened, ended);
  else
    co_await OpenPass(type, opened, id, ended);
  if (completed) completed(ended);
}

}  // namespace

void StarPassAssist::Open(CompleteCallback completed, OPEN_TYPE type, OpenCallback opened, int32_t starpassID) {
  Run(::Open(std::move(completed), type, std::move(opened), starpassID));
}
void StarPassAssist::Open(std::function<void()> closed) {
  Open([closed](POPUP_EVENT_TYPE) { closed(); }, OPEN_TYPE::BANNER, {}, -1);
}

bool StarPassAssist::IsOpenStarPass() { return StarPassControl::IsStarPassOpen(); }
bool StarPassAssist::IsRefreshStarPassInfo() {
  auto at = StarPassControl::RefreshTime();
  return at != DateNone && TimeControl::CurrentTime() >= at;
}
bool StarPassAssist::IsMissionChanged(DateTime now) {
  auto at = StarPassControl::MissionRefreshTime();
  return at != DateNone && now >= at && StarPassControl::IsMissionListDue();
}

void StarPassAssist::GetStarPassState(std::function<void(int32_t)> done) {
  LoadingIndicator::Active();
  StarPassControl::GetStarPassState([done](int32_t result) {
    LoadingIndicator::Complete();
    if (done) done(result);
  });
}

void StarPassAssist::GetMissionList(std::function<void(int32_t)> done) {
  if (!StarPassControl::IsMissionListDue()) {
    if (done) done(ResponseCode::OK);
    return;
  }
  LoadingIndicator::Active();
  StarPassControl::GetMissionList([done](int32_t result) {
    LoadingIndicator::Complete();
    bool isKnown = result == ResponseCode::OK || result == ResponseCode::NOT_STARPASS_PERIOD;
    if (!isKnown) ApiExceptControl::Except(result);
    if (done) done(result);
  });
}

void StarPassAssist::OpenPopup_StarPassPeriod(std::function<void()> closed) {
  constexpr int32_t isOver = 101;
  ViewControl::OpenLocalePopup(isOver, [closed](bool) {
    if (closed) closed();
  });
}
