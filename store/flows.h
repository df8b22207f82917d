#pragma once
#include "store/store_control.h"
#include "store/store_popup.h"

// What the store's window leads to. Each flow hides the window while its own popups stand in its place. At its end the
// window is back, unless it has been closed, and nobody is waited for.
namespace StoreFlows {

using Window = Ref<StorePopup>;

Window Current();                              // null: the store is closed
void Return(const Ref<Popup>&);                // it stood behind others
void Return(const Window&, StorePopup::TYPE);  // and shows that menu now

// --- buying.cpp: from the touch on a product to the server's answer.
void OnBuy(const Window&, int16_t code, StorePopup::TYPE);
void OnUseSpecial(const Window&, int16_t code);  // an item that the player has
Task BuyCardPack(Window, Shared<CardStoreControl::Data>);

// --- buy_results.cpp: what was bought, how it went, and where the player goes from there.
struct Sale {
  int32_t result = 0;  // 1000, or the code of what went wrong
  ProvideList rewards{};
  std::optional<IAP_RESULT> money{};  // how the payment ended, if it was one

  StoreBuyType kind = StoreBuyType::NONE;  // of the product
  StoreControl::Counts* counts = nullptr;  // that its purchases are counted in
  int16_t code = -1;                       // there
  int32_t membership = 0;                  // that it is; 0: none
  int16_t pointReward = -1;                // that it brings points for; -1: none
};
constexpr int32_t goneFromSale = -6007;  // a result: it isn't sold any more, or not as it was shown
Task DoBuyResult(Window, Sale);
Task DoBuyResult_SelectCard(Window, Sale, Shared<SpecialStoreControl::Data> ticket);

// --- product_details.cpp: more about a product, for the window and for the question before a purchase.
void OnItemDetail(const Window&, int16_t code, StorePopup::TYPE);
void TellMore(const Ref<Popup>& behind, const RecommendStoreControl::Data&);
void TellMore(const Ref<Popup>& behind, const SpecialStoreControl::Data&);

// --- side_flows.cpp: all else.
void OpenSelectCard(const Window&, const Shared<SpecialStoreControl::Data>& ticket);
void OnClickedAd(const Window&);
void RefreshAdButton(const Window&);
bool OnClickedAdOfferwall(const Window&);                // true: the window shows the menu of offerwalls
void OnClickedAdOfferwall(const Window&, int16_t code);  // one of that menu
void OnClickedProbability(const Window&);
void OnClickedPopupStore(const Window&);

}  // namespace StoreFlows
