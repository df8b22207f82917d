#pragma once
#include "carddata/widgets/card_view.h"
#include "data/records/store.h"
#include "store/store_item.h"

struct MyStoreItemParams : StoreItemParam {
  std::string descLocale;  // what the goods are
  bool isBest = false;
  MYSTORE_GOODS_TYPE item_type = MYSTORE_GOODS_TYPE::None;
  PaymentCategory payType{};
  int32_t payPrice = 0;
  std::optional<CardLargeViewParams> item_Card_L;  // in place of a picture
};

// Goods of the personal store.
class MyStoreItem : public StoreItem {
 public:
  enum class EVENT : int32_t { Detail, Buy };

  void BuySuccess();  // there are none left
  void OnClickDetail() { Tell(EVENT::Detail); }
  void OnClickBuy();

  Ref<CardLargeView> product_Card_L;
  Ref<Object> picture, objBestProduct;
  FIELDS(MyStoreItem, StoreItem, product_Card_L, picture, objBestProduct, OnClickDetail, OnClickBuy)

 protected:
  void OnRefresh() override;

 private:
  void Tell(EVENT) const;
};
