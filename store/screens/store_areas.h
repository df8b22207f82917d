#pragma once
#include "store/item_params.h"
#include "store/points/point_reward_item_view.h"
#include "store/screens/store_news_view.h"
#include "store/screens/store_slot_view.h"
#include "store/store_popup.h"

// What stands beside the menus of the store's window: one area for each StorePopup::POPUP_TYPE. Only that of the shown
// menu is active.
class StoreArea : public View {
 public:
  using Menu = StorePopup::Menu;
  virtual void SetItems(const Menu&);  // shows what that menu offers. An area without contents leads to the news
  void Refresh() override {}           // the same, changed. Most areas are filled anew instead

  FIELDS(StoreArea, View)

 protected:
  Ref<StorePopup> Store() const { return object()->getInParents<StorePopup>(); }
};

// Banners that lead to menus.
class StoreNewsArea : public StoreArea {
 public:
  void SetItems(const Menu&) override;

  Ref<StoreNewsView> newItemView;
  Ref<Object> noNews;  // says so
  FIELDS(StoreNewsArea, StoreArea, newItemView, noNews)
};

// The products of a table. What brings points has a gauge at its left.
class StoreProductsArea : public StoreArea {
 public:
  void SetItems(const Menu&) override;

  Ref<StoreSlotView> strip;
  Ref<Object> poster;  // of the menu; some have one
  Ref<RawImage> bannerImg;
  Ref<PointRewardItemView> pointRewardView;

  void whenCreated() override;
  FIELDS(StoreProductsArea, StoreArea, strip, poster, bannerImg, pointRewardView)

 private:
  bool bringsPoints_ = false;  // something that is shown

  StoreItemParams::List ProductsOf(const Menu&) const;
  static void OnTouched(const Ref<StorePopup>&, StoreItem::TOUCH, const StoreItemParam&);
  static Task PrepareGauge(Ref<StoreProductsArea>);
  void ShowGauge(bool);
  void OnGauge(int32_t event, const Value&);
  static Task RefreshPoints(Ref<StorePopup>);
  static Task ExplainPoints(Ref<StorePopup>, PointRewardItemView::EVENT);
};

// More places in the card inventory.
class StoreInventoryArea : public StoreArea {
 public:
  void SetItems(const Menu&) override;

  Ref<StoreItem> item;
  Ref<Object> poster;
  Ref<RawImage> invenbannerImg;
  FIELDS(StoreInventoryArea, StoreArea, item, poster, invenbannerImg)
};
