/*
 * Sells one picture: asks the player, pays, and shows how it went. Sell runs these steps as a
 * coroutine that waits for each popup and for the server before it goes on. Buy leaves its outcome
 * as a code, which TellWhyNot turns into a notice if it is no success. Each path ends with one
 * call of `completed`.
 */
#include "lobby/profile/profile_purchase_assist.h"

#include "app/overlays/loading_indicator.h"
#include "app/popups/notices/purchase.h"
#include "carddata/master/group_control.h"
#include "foundation/task_manager.h"
#include "lobby/profile/rules/price.h"
#include "lobby/profile/screens/profile_purchase_popups.h"
#include "net/commands/account.h"
#include "net/response_code.h"
#include "store/store_assist.h"
#include "wallet/user_profile.h"
#include "wallet/user_wallet.h"

namespace {

using Profile = Shared<ProfileControl::Data>;

constexpr int32_t offerHasChanged = -6007;

answered<PopupResult> Opened(const std::string& popup, Shared<PopupParams> params) {
  return answered<PopupResult>(
      [=](auto closed) { ViewControl::OpenPopup(popup, params, ViewControl::TellingResult(closed)); });
}

answered<PopupResult> IsWanted(const Profile& profile) {
  auto params = std::make_shared<ProfilePurchasePopup::Params>();
  ViewControl::Texts{60201001, 60202001, 62703001, 61404001}.Fill(*params);
  if (auto group = GroupControl::Find(profile->GroupCode())) params->groupName = group->Name();
  if (profile->artistData) params->artistName = profile->artistData->Name();
  params->paymentType = profile->PaymentType();
  params->price = profile->Price();
  params->profilePath = profile->ProfileImagePath();
  return Opened("Custom/Popup_Profile_Purchase", params);
}

answered<int32_t> Bought(int32_t code) {
  // The indicator goes on before the request and off before the result is passed on, so it doesn't
  // cover the popups that follow.
  LoadingIndicator::Active();
  return answered<int32_t>([code](auto done) {
    Account::buyProfileImage(
        [done](const Handle& reply) {
          LoadingIndicator::Complete();
          done(reply->isSucceed() ? ResponseCode::OK : reply->code());
        },
        code);
  });
}

// 1000, or the server's code. What is too expensive never gets there.
Task Buy(Profile profile, int32_t& result) {
  // `result` is a variable in Sell's frame. It stays valid because Sell waits for this task;
  // started on its own, the task could outlive it.
  bool isInPoints = CurrencyOf(profile->PaymentType()) == Currency::RhythmPoint;
  int32_t balance = isInPoints ? UserControl::RhythmPoint() : UserControl::Diamond();
  // A balance equal to the price is enough. With 200 points and a price of 300, the result is
  // TOO_FEW_RHYTHM_POINTS and no request is sent.
  if (balance < profile->Price()) {
    result = isInPoints ? ResponseCode::TOO_FEW_RHYTHM_POINTS : ResponseCode::TOO_FEW_DIAMONDS;
    co_return;
  }
  result = co_await Bought(profile->Code());
  if (result != ResponseCode::OK) co_return;
  // Ownership and balance are changed here only after the server's OK, so a failed purchase costs
  // nothing.
  UserControl::AddOwnProfile(profile->Code());
  isInPoints ? UserControl::DecreaseRhythmPoint(profile->Price()) : UserControl::DecreaseDiamond(profile->Price());
}

// More can be bought in the store.
Task OfferStore(const ViewControl::Question& shortage, StorePopup::TYPE tab) {
  auto answer = co_await answered<PopupResult>([&](auto closed) { shortage(ViewControl::TellingResult(closed)); });
  // The purchase isn't tried again after the store has closed; Sell reports a failure, and the
  // player has to tap the picture once more.
  if (answer.isOk) co_await answered<>([&](auto closed) { StoreAssist::Open(tab, closed); });
}

Task TellWhyNot(int32_t result) {
  switch (result) {
    case ResponseCode::TOO_FEW_DIAMONDS:
      co_return co_await OfferStore(ViewControl::OpenDiamondShortagePopup2, StorePopup::TYPE::Diamond);
    case ResponseCode::TOO_FEW_RHYTHM_POINTS:
      co_return co_await OfferStore(ViewControl::OpenRhythmPointShortagePopup2, StorePopup::TYPE::RhythmPoint);
    case offerHasChanged:
      co_await answered<>([](auto closed) { ViewControl::OpenItemUpdatePopup(closed); });
      break;
    // Any other code, whatever the server sent, gets the general notice.
    default:
      co_await answered<>([](auto closed) { ViewControl::OpenBuyFailedByExceptPopup(closed); });
  }
}

Task Sell(Profile profile, ProfilePurchaseAssist::CompleteCallback completed) {
  auto answer = co_await IsWanted(profile);
  if (!answer.isOk) co_return completed(false, false);
  int32_t result = 0;
  co_await Buy(profile, result);
  if (result != ResponseCode::OK) {
    co_await TellWhyNot(result);
    co_return completed(false, false);
  }
  auto params = std::make_shared<ProfilePurchaseCompletePopup::Params>();
  ViewControl::Texts{60201001, 60202001, 0, 60304001}.Fill(*params);
  params->profilePath = profile->ProfileImagePath();
  answer = co_await Opened("Custom/Popup_Profile_Purchase_Complete", params);
  co_await answered<>([](auto closed) { ViewControl::OpenSucceedBuyProfilePopup(closed); });
  // `answer` is still that of the completion popup, as the notice after it returns none. OK there
  // means staying among the pictures; anything else becomes `exit`.
  completed(true, !answer.isOk);
}

}  // namespace

void ProfilePurchaseAssist::Open(int32_t profileCode, CompleteCallback completed) {
  // An unknown code is answered at once, without a popup.
  if (auto profile = ProfileControl::Find(profileCode))
    CoroutineTaskManager::AddTask(Sell(profile, std::move(completed)));
  else
    completed(false, false);
}
