#include "app/popups/notices/purchase.h"
#include "net/response_code.h"
#include "store/flows.h"
#include "store/points/point_reward_control.h"
#include "store/store_assist.h"

// StoreFlows: what was bought, how it went, and where the player goes from there.

namespace {

using namespace StoreFlows;
using Tab = StorePopup::TYPE;

bool IsOk(const Sale& sale) { return sale.money ? *sale.money == IAP_RESULT::Ok : sale.result == ResponseCode::OK; }

// Gives the player what he has bought. Special items can be used at once: then the answer is true.
answered<bool> RewardsShown(const Sale& sale) {
  return answered<bool>([=](auto done) {
    ViewControl::PlayPurchaseDonePopup(sale.rewards.empty() ? nullptr : &sale.rewards, done,
                                       sale.kind == StoreBuyType::CardPack, sale.kind == StoreBuyType::Special,
                                       sale.kind != StoreBuyType::Recommend, sale.kind);
  });
}

// Whoever is short hears nothing: he comes to where the currency is sold.
void OpenBuyResultPopup(const Window& window, const Sale& sale, const ViewControl::Answer& answer) {
  auto done = [answer] { answer(true); };
  switch (sale.result) {
    case ResponseCode::OK:
      if (sale.membership > 0) return ViewControl::OpenMembershipCompletePopup(window, sale.membership, answer);
      return void(ViewControl::OpenBuySucceedPopup(done));
    case ResponseCode::TOO_FEW_DIAMONDS:
    case ResponseCode::TOO_FEW_RHYTHM_POINTS:
    case ResponseCode::TOO_FEW_COINS:
      return done();
    case goneFromSale:
      return void(ViewControl::OpenItemUpdatePopup(done));
    default:
      return void(ViewControl::OpenBuyFailedByExceptPopup(done));
  }
}
answered<bool> Told(const Window& window, const Sale& sale) {
  return answered<bool>([=](auto done) {
    if (sale.money)
      ViewControl::OpenInAppPurchaseResultPopup(window, sale.membership, *sale.money, sale.result, done);
    else
      OpenBuyResultPopup(window, sale, done);
  });
}

void Count(const Sale& sale) {
  if (!IsOk(sale)) return;
  if (sale.counts) ++(*sale.counts)[sale.code];
  RecommendStoreControl::UpdateDisplayList();  // some products come when others were bought, or go
  SpecialStoreControl::UpdateDisplayList();
}

void ReturnAfter(const Window& window, const Sale& sale) {
  if (!sale.money && sale.result == ResponseCode::TOO_FEW_DIAMONDS) return Return(window, Tab::Diamond);
  if (!sale.money && sale.result == ResponseCode::TOO_FEW_RHYTHM_POINTS) return Return(window, Tab::RhythmPoint);
  Return(window);
  if (window && window->IsOpened()) window->SetCurrentItems();
}

}  // namespace

void StoreFlows::Return(const Ref<Popup>& popup) {
  if (popup && popup->IsOpened()) popup->Show();
}
void StoreFlows::Return(const Window& window, Tab tab) {
  Return(window);
  if (window && window->IsOpened()) window->SetState(tab);
}

Task StoreFlows::DoBuyResult(Window window, Sale sale) {
  co_await RewardsShown(sale);
  bool isLeft = !window || !window->IsOpened();  // the player uses it already, on another screen
  if (!isLeft) co_await Told(window, sale);
  Count(sale);
  if (isLeft) co_return;
  if (IsOk(sale) && PointRewardControl::CheckDataCode(sale.pointReward))
    co_await answered<>(&StoreAssist::ClaimPointRewards);
  ReturnAfter(window, sale);
}

Task StoreFlows::DoBuyResult_SelectCard(Window window, Sale sale, Shared<SpecialStoreControl::Data> ticket) {
  bool isUsed = co_await RewardsShown(sale);
  Count(sale);
  if (!isUsed || !IsOk(sale)) co_await Told(window, sale);
  ReturnAfter(window, sale);
  if (isUsed && IsOk(sale)) OpenSelectCard(window, ticket);
}
