/*
 * Leads the player through a rewarded video or an offerwall, and hands out rewards through
 * separate calls. Open queues Start, which goes on to OpenOfferwalls or WatchVideo; their outcomes
 * are reported through Complete to the one callback that the whole file shares. Complete gives no
 * reward itself: GetAdReward and GetAdRewardResult ask the server for it, put the answer into the
 * provide list and show it with ShowRewards. The loading indicator is switched on before a request
 * and off when its answer comes.
 */
#include "device/ads/ad_assist.h"

#include "app/overlays/loading_indicator.h"
#include "app/popups/notices/network.h"
#include "app/ports/carddata.h"
#include "app/ports/stage.h"
#include "app/ports/wallet.h"
#include "app/scenes/scene_control.h"
#include "app/texts/locale.h"
#include "device/ads/ad_control.h"
#include "device/platform/platform.h"
#include "device/tracking/business_events.h"
#include "foundation/log.h"
#include "foundation/string.h"
#include "foundation/task_manager.h"
#include "net/response_code.h"
#include "net/time_control.h"

namespace {

constexpr int32_t freeCardPack = 2054, nothingToPlay = 2201;   // popups
constexpr int32_t alreadyTaken = -9004, notAvailable = -9007;  // the server's answers

std::function<void(bool)> completeCallback;  // of the latest flow

void Complete(bool isWatched) {
  // The callback is taken out before it is called, so it runs once at most, and a flow that sets a
  // new one meanwhile doesn't lose it.
  if (auto callback = std::exchange(completeCallback, nullptr)) callback(isWatched);
}

// --- The question before a video

// The pack comes again after some hours: the message says how many.
void AskForFreeCardPack(ADType type, std::function<void(bool)> answer) {
  auto texts = LocalePopupControl::Find(freeCardPack);
  // Without texts there is nothing to ask, which counts as a refusal.
  if (!texts) return answer(false);
  auto params = ViewControl::MakeSimplePopupParam(freeCardPack);
  // The comparison serves as the index: message 1 for the premium pack, 0 for the normal one.
  params->message = Text::Format(texts->GetMessage(type == ADType::PremiumCardPack), ADControl::GetCoolTimeHour(type));
  params->btnCancelText = texts->GetButton(0);
  params->btnOkText = texts->GetButton(1);
  // With a single text, the only button has to confirm: texts "Watch" and "" become OK "Watch" and
  // an empty cancel button.
  if (params->btnOkText.empty()) std::swap(params->btnOkText, params->btnCancelText);
  ViewControl::OpenPopup("Custom/Popup_Video_1Btn", params, ViewControl::TellingIsOk(std::move(answer)));
}

// The two card packs have a popup of their own and ignore popupCode.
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
  // A card refresh skips the question and starts with the date of birth.
  bool asks = type != ADType::CardRefresh;
  // Remembered to notice a change of scene while the popups are open.
  int32_t screen = SceneControl::Generation();
  for (;;) {
    // Refusing here ends the flow. Refusing the date of birth below leads back to this question,
    // unless none was asked or the scene has changed since. The lambda may capture by reference,
    // as the parameters live in the coroutine while it waits.
    if (asks && !co_await answered<bool>([&](auto done) { Ask(type, popupCode, done); })) co_return Complete(false);
    if (co_await answered<bool>([](auto done) { AskForDateOfBirth(done); })) break;
    if (!asks || screen != SceneControl::Generation()) co_return Complete(false);
  }
  // On anything but a phone no video is requested, and the flow counts as watched.
  if (!ThisDevice::IsPhone()) co_return Complete(true);

  using RewardedAds = RewardedAdsScript;
  LoadingIndicator::Active();
  auto outcome = co_await answered<RewardedAds::Outcome>([&](auto done) { ADControl::ShowRewardVideo(type, done); });
  LoadingIndicator::Complete();
  if (outcome.result == RewardedAds::AdResult::Success) co_return Complete(true);
  // Both popups take the same arguments, so only the function is chosen: one for a video that
  // isn't ready, the other for the remaining failures. The flow ends when the popup answers.
  auto tell = outcome.result == RewardedAds::AdResult::NotReady ? ViewControl::OpenAdLoadingPopup
                                                                : ViewControl::OpenAdFailedToLoadPopup;
  tell(outcome.text, [](auto, auto&) { Complete(false); });
}

// --- Offers

void ShowOffers(bool isRegional) {
  auto request = isRegional ? ADControl::RequestOfferwallRegional : ADControl::RequestOfferwall;
  auto show = isRegional ? ADControl::ShowOfferwallRegional : ADControl::ShowOfferwall;
  LoadingIndicator::Active();
  request([show](bool isThere) {
    // The flag is shared because end is copied into the callback of show; a plain bool would be
    // separate in each copy, and a second answer would get through.
    auto end = [isTold = std::make_shared<bool>(false)](bool isShown) {
      if (std::exchange(*isTold, true)) return;  // the service answers when it shows, and when it closes
      LoadingIndicator::Complete();
      Complete(isShown);
    };
    // Once offers are there, the first answer of show counts as shown, whatever its value.
    isThere ? show([end](bool) { end(true); }) : end(false);
  });
}

void OpenOfferwalls(int32_t type, Ref<Popup> popup) {
  using enum ADAssist::OfferwallType;
  if (type != int32_t(Basic) && type != int32_t(Regional)) {
    DebugX::LogError("정의되지 않은 오퍼월 타입 : {0}", type);
    return Complete(true);
  }
  // The popup makes room for the date of birth and comes back whatever the answer. After a refusal
  // it is shown before Complete, so the callback finds it visible.
  if (popup) popup->Hide();
  AskForDateOfBirth([type, popup](bool isConfirmed) {
    if (isConfirmed) ShowOffers(type == int32_t(Regional));
    if (popup) popup->Show();
    if (!isConfirmed) Complete(false);
  });
}

// The parameters are taken by value, since the coroutine goes on after the caller has returned.
Task Start(ADType type, int32_t popupCode, std::function<void(bool)> callback, Ref<Popup> popup) {
  co_await nextFrame();
  // Set only after the wait, so a flow that ends in the meantime still reaches its own callback.
  completeCallback = std::move(callback);
  // For an offerwall popupCode isn't a popup but the number of an OfferwallType.
  if (type == ADType::Offerwall) co_return OpenOfferwalls(popupCode, popup);
  co_await WatchVideo(type, popupCode);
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

// The two events name the place differently: the lobby gives "store_ads" in the first and "store"
// in the second.
void ShowRewards(const std::vector<RecentProvide>& list, const std::string& place, const std::string& tag,
                 std::function<void(bool)> callback) {
  TrackingBusinessControl::SendProvideList(&list, "", place + "_ads");
  TrackingBusinessControl::SendProvideList_EarnAds(&list, place);
  Ports::ProvideControl_Open(RewardTexts(), std::move(callback), tag);
}

void TellNothingToPlay() {
  ViewControl::OpenNoticePopup(ViewControl::MakeSimplePopupParam(nothingToPlay),
                               [asked = SceneControl::Generation()](bool) {
                                 // If the player has moved to another scene before closing the
                                 // popup, don't pull them into the lobby.
                                 if (asked != SceneControl::Generation()) return;
                                 LoadingIndicator::Active();
                                 SceneControl::OpenScene(SCENE_TYPE::Lobby);
                               });
}

}  // namespace

// Returns at once; the flow begins a frame later and tells callback whether it counts as watched.
void ADAssist::Open(ADType type, int32_t popupCode, std::function<void(bool)> callback, Ref<Popup> popup) {
  CoroutineTaskManager::AddTask(Start(type, popupCode, std::move(callback), popup));
}

int32_t ADAssist::ParseOfferwallType(const std::string& text) {
  // A number is taken as it is, without a check of its range: "7" gives 7. "Regional" gives that
  // type, and other texts fall back to BasicOfferwallType.
  if (auto number = StringExtension::TryParse<int32_t>(text)) return *number;
  return int32_t(text == "Regional" ? OfferwallType::Regional : BasicOfferwallType);
}

void ADAssist::GetAdReward(ADType type, std::function<void(bool)> callback) {
  LoadingIndicator::Active();
  ADControl::ProvideAdminReward(type, [type, callback = std::move(callback)](int32_t result, auto list) {
    LoadingIndicator::Complete();
    SceneControl::IsEnableBackButton = true;
    // Only a video for another game has this answer, because without that game the player is sent
    // back to the lobby.
    if (type == ADType::GamePlay && (result == alreadyTaken || result == notAvailable)) return TellNothingToPlay();
    if (result != ResponseCode::OK) return;
    LoadingIndicator::Active();
    auto provides = Ports::ProvideControl_CreateList(list);
    // The rewards are shown only after the card book has answered. This callback holds copies,
    // since the outer one may have returned by then.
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
    if (result != ResponseCode::OK) return callback();  // the result screen waits for it
    Ports::ProvideControl_Clear();
    Ports::ProvideControl_AddRewards(Ports::ProvideControl_CreateList(list), "", StoreBuyType::NONE);
    // The answer of the popup is dropped, as the caller only needs to know that it is over.
    ShowRewards(list, "play", "", [callback](bool) { callback(); });
  });
}
