/*
 * Declares the popups that offer the premium pass and single tiers, and the cell that shows a
 * tier's reward. Texts, prices and limits arrive in Params, and clicks leave through its callbacks
 * with the popup as first argument, so the receiver can act on it. The tier popup also has a
 * choice of its own, the number of tiers.
 */
#pragma once
#include "app/popups/popup.h"
#include "content/types.h"
#include "events/clones.h"

// "Custom/Popup_StarPass_Buy": the premium pass and its price.
class StarPassBuyPopup : public Popup {
 public:
  struct Params : PopupParams {
    Shared<DownloadPath> itemPath;
    // Shown as they are; nothing is computed from this price, unlike tierPrice below.
    std::string priceSymbol, price, buyText;
    std::function<void(Ref<StarPassBuyPopup>)> clickDetail, clickBuy;
  };
  void OnClickDetail();
  void OnClickStarPassBuy();

  void OnBuild() override;

  Ref<RawImage> itemImage;
  Ref<Label> priceSymbolText;
  ButtonCache btnBuy;
  FIELDS(StarPassBuyPopup, Popup, itemImage, priceSymbolText, btnBuy, OnClickDetail, OnClickStarPassBuy)
};

// What a tier gives, in the next popup.
class StarPassTierCellView : public View {
 public:
  struct Param {
    Shared<DownloadPath> itemPath;
    std::string itemQuantity, itemTier, itemTierText;
  };
  using View::Refresh;
  void Refresh(const Param&);

  Ref<RawImage> itemImage;
  Ref<Label> itemTierTitleText, itemTierLevelText, itemQuantityText;
  FIELDS(StarPassTierCellView, View, itemImage, itemTierTitleText, itemTierLevelText, itemQuantityText)
};

// "Custom/Popup_StarPassTier_Buy": tiers for diamonds, and what they bring.
class StarPassTierBuyPopup : public Popup {
 public:
  struct Params : PopupParams {
    // The tiers on offer begin above this one: at 5 the first cell shows 6.
    int16_t currentLevel = 1;
    // maxBuyCount limits the count, not the tier to reach; tierPrice is for one tier and is
    // multiplied by the count.
    int32_t maxBuyCount = 0, tierPrice = 0;
    std::string btnBuyText;
    // Called for each chosen tier at every refresh, so it must give an answer for currentLevel + 1
    // up to currentLevel + maxBuyCount.
    std::function<StarPassTierCellView::Param(int16_t tier)> getCell;
    std::function<void(Ref<StarPassTierBuyPopup>, int16_t tier, int32_t price)> clickBuy;  // the tier to reach
  };
  void OnClickBuyCount(Ref<Object> button);  // "BtnPrev" or "BtnNext"
  void OnClickBuy();

  void OnBuild() override;
  void OnRefresh() override;

  Ref<Label> quantityText;
  ButtonCache btnBuy;
  Ref<ScrollView> goodsView;
  Ref<StarPassTierCellView> cellViewPrefab;
  Ref<Animation> priceGrows;
  FIELDS(StarPassTierBuyPopup, Popup, quantityText, btnBuy, goodsView, cellViewPrefab, priceGrows, OnClickBuyCount,
         OnClickBuy)

 private:
  // How many tiers to buy; the tier to reach is currentLevel plus this.
  int16_t selectBuyCount_ = 1;
  Clones<StarPassTierCellView> cells_;
};
