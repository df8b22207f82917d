#include "device/ads/ad_assist.h"

#include "app/loading_indicator.h"
#include "app/locale.h"
#include "app/popups/network.h"
#include "app/ports/carddata.h"
#include "app/ports/device.h"
#include "app/ports/stage.h"
#include "app/ports/wallet.h"
#include "app/scene_control.h"
#include "device/ads/ad_control.h"
#include "device/kits/stand_ins.h"
#include "device/tracking/business_events.h"
#include "foundation/log.h"
#include "foundation/string.h"
#include "foundation/task_manager.h"
#include "net/response_code.h"
#include "net/time_control.h"

namespace {

constexpr int32_t freeCardPack = 2054, nothingToPlay = 2201;   // popups
constexpr int32_t alreadyTaken = -9004, notAvailable = -9007;  // the server's answers

struct State {
  bool isRunning = false;
  std::function<void(bool)> completeCallback;
} state;

void Complete(bool isWatched) {
  auto callback = std::exchange(state, {}).completeCallback;
  if (callback) callback(isWatched);
}

// --- The question before a video

// The pack comes again after some hours: the message says how many.
void AskForFreeCardPack(ADType type, std::function<void(bool)> answer) {
  auto texts = LocalePopupControl::Find(freeCardPack);
  if (!texts) return answer(false);
  auto params = ViewControl::MakeSimplePopupParam(freeCardPack);
  params->message = Text::Format(texts->GetMessage(type == ADType::PremiumCardPack), ADControl::GetCoolTimeHour(type));
  params->btnCancelText = texts->GetButton(0);
  params->btnOkText = texts->GetButton(1);
  if (params->btnOkText.empty()) std::swap(params->btnOkText, params->btnCancelText);
  ViewControl::OpenPopup("Custom/Popup_Video_1Btn", params, ViewControl::TellingIsOk(std::move(answer)));
}

void Ask(ADType type, int32_t popupCode, std::function<void(bool)> answer) {
  if (type == ADType::NormalCardPack || type == ADType::PremiumCardPack)
    AskForFreeCardPack(type, std::move(answer));
  else
    ViewControl::OpenLocalePopup(popupCode, std::move(answer));
}

void AskForDateOfBirth(const std::function<void(bool)>& answer) {
  ViewControl::OpenDateOfBirthPopup([answer] { answer(true); }, [answer] { answer(false); });
}

// --- The video

Task WatchVideo(ADType type, int32_t popupCode) {
  bool asks = type != ADType::CardRefresh;
  for (;;) {
    if (asks && !co_await answered<bool>([&](auto done) { Ask(type, popupCode, done); })) co_return Complete(false);
    if (co_await answered<bool>([](auto done) { AskForDateOfBirth(done); })) break;
    if (!asks) co_return Complete(false);
  }
  bool isPhone = !StandIns::Is("platform", "desktop") && !StandIns::Is("platform", "editor");
  if (!isPhone) co_return Complete(true);

  using RewardedAds = RewardedAdsScript;
  LoadingIndicator::Active();
  auto outcome = co_await answered<RewardedAds::Outcome>([&](auto done) { ADControl::ShowRewardVideo(type, done); });
  LoadingIndicator::Complete();
  if (outcome.result == RewardedAds::AdResult::Success) co_return Complete(true);
  auto tell = outcome.result == RewardedAds::AdResult::NotReady ? ViewControl::OpenAdLoadingPopup
                                                                : ViewControl::OpenAdFailedToLoadPopup;
  tell(outcome.text, [](auto, auto&) { Complete(false); });
}

Task Start(ADType type, int32_t popupCode, std::function<void(bool)> callback) {
  co_await nextFrame();
  state.completeCallback = std::move(callback);
  if (type == ADType::Offerwall)
    ADAssist::OpenOfferwalls(popupCode, Complete);
  else if (!std::exchange(state.isRunning, true))
    CoroutineTaskManager::AddTask(WatchVideo(type, popupCode));
}

// --- Offers

void ShowOffers(ADAssist::OfferwallType type, std::function<void(bool)> callback) {
  bool isRegional = type == ADAssist::OfferwallType::Regional;
  auto request = isRegional ? ADControl::RequestOfferwallRegional : ADControl::RequestOfferwall;
  auto show = isRegional ? ADControl::ShowOfferwallRegional : ADControl::ShowOfferwall;
  LoadingIndicator::Active();
  request([show, callback = std::move(callback)](bool isThere) {
    auto end = [callback, isTold = std::make_shared<bool>(false)](bool isShown) {
      if (std::exchange(*isTold, true)) return;  // the service answers when it shows, and when it closes
      LoadingIndicator::Complete();
      callback(isShown);
    };
    isThere ? show([end](bool) { end(true); }) : end(false);
  });
}

// --- Rewards

ProvideParam RewardTexts() {
  return {.icon = LocaleControl::GetString(21700222),
          .title = LocaleControl::GetString(21700220),
          .message = LocaleControl::GetString(15),
          .btnOkText = LocaleControl::GetString(21700221)};
}

std::string PlaceName(ADType type) {  // in the reports of events
  switch (type) {
    case ADType::Lobby:
      return "store";
    case ADType::Message:
      return "message";
    case ADType::NormalCardPack:
      return "normalCardPack";
    case ADType::PremiumCardPack:
      return "premiumCardPack";
    default:
      return "";
  }
}

void ShowRewards(const std::vector<RecentProvide>& list, const std::string& place, const std::string& tag,
                 std::function<void(bool)> callback) {
  TrackingBusinessControl::SendProvideList(&list, "", place + "_ads");
  TrackingBusinessControl::SendProvideList_EarnAds(&list, place);
  Ports::ProvideControl_Open(RewardTexts(), std::move(callback), tag);
}

void TellNothingToPlay() {
  ViewControl::OpenNoticePopup(ViewControl::MakeSimplePopupParam(nothingToPlay), [](bool) {
    LoadingIndicator::Active();
    SceneControl::OpenScene(SCENE_TYPE::Lobby);
  });
}

}  // namespace

void ADAssist::Open(ADType type, int32_t popupCode, std::function<void(bool)> callback) {
  CoroutineTaskManager::AddTask(Start(type, popupCode, std::move(callback)));
}

int32_t ADAssist::ParseOfferwallType(const std::string& text) {
  if (auto number = StringExtension::TryParse<int32_t>(text)) return *number;
  return int32_t(text == "Regional" ? OfferwallType::Regional : BasicOfferwallType);
}

void ADAssist::OpenOfferwalls(int32_t offerwallType, std::function<void(bool)> callback, Ref<Popup> popup) {
  if (offerwallType != int32_t(OfferwallType::Basic) && offerwallType != int32_t(OfferwallType::Regional)) {
    DebugX::LogError("정의되지 않은 오퍼월 타입 : {0}", offerwallType);
    return callback(true);
  }
  if (popup) popup->Hide();
  AskForDateOfBirth([=](bool isConfirmed) {
    if (isConfirmed) ShowOffers(OfferwallType(offerwallType), callback);
    if (popup) popup->Show();
    if (!isConfirmed) callback(false);
  });
}

void ADAssist::GetAdReward(ADType type, std::function<void(bool)> callback) {
  LoadingIndicator::Active();
  ADControl::ProvideAdminReward(type, [type, callback = std::move(callback)](int32_t result, auto list) {
    LoadingIndicator::Complete();
    SceneControl::IsEnableBackButton = true;
    if (type == ADType::GamePlay && (result == alreadyTaken || result == notAvailable)) return TellNothingToPlay();
    if (result != ResponseCode::OK) return;
    LoadingIndicator::Active();
    auto provides = Ports::ProvideControl_CreateList(list);
    Ports::CardBookControl_RegistWithProvideList(provides, [=](int32_t) {
      LoadingIndicator::Complete();
      Ports::ProvideControl_Clear();
      Ports::ProvideControl_AddRewards(provides, "adminReward", StoreBuyType::NONE);
      if (auto info = ADControl::GetData(type)) info->dateTime = TimeControl::CurrentTimeUnixMs();
      ShowRewards(list, PlaceName(type), "adminReward", callback);
    });
  });
}

void ADAssist::GetAdRewardResult(std::function<void()> callback) {
  LoadingIndicator::Active();
  Ports::GameControl_ProvideRewardAgain([callback = std::move(callback)](int32_t result, const auto& list) {
    LoadingIndicator::Complete();
    if (result != ResponseCode::OK) return;
    Ports::ProvideControl_Clear();
    Ports::ProvideControl_AddRewards(Ports::ProvideControl_CreateList(list), "", StoreBuyType::NONE);
    ShowRewards(list, "play", "", [callback](bool) { callback(); });
  });
}

namespace {

const bool isFilled = [] {
  Ports::ADAssist_OpenOfferwall = [](const std::string& type, auto closed) {
    ADAssist::Open(ADType::Offerwall, type.empty() ? 0 : ADAssist::ParseOfferwallType(type), closed);
  };
  Ports::ADControl_IsEnabled = &ADControl::IsEnabled;
  Ports::ADControl_CheckShowingAd = &ADControl::CheckShowingAd;
  Ports::RewardedAdsScript_InitMediation = [] { RewardedAdsScript::InitMediation(); };
  return true;
}();

}  // namespace
