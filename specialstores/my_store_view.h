#pragma once
#include "net/enums.h"
#include "store/store_item.h"

// Goods of the personal store.
struct MyStoreItemParams : StoreItemParam {
  std::string descLocale;  // what they are
  PaymentCategory payType{};
  int32_t payPrice = 0;
  std::function<void()> detailCallback;  // of the question before a purchase
};

class MyStoreItem : public StoreItem {
 public:
  using Param = MyStoreItemParams;
  enum class EVENT : int32_t { Detail, Buy };
  void Refresh(Shared<Param>);
  Shared<Param> GetParam() const { return std::dynamic_pointer_cast<Param>(StoreItem::GetParam()); }
  void BuySuccess();  // it is sold

  FIELDS(MyStoreItem, StoreItem)
};

class MyStoreView : public View {
 public:
  struct Param {
    std::function<void(MyStoreItem::EVENT, Ref<MyStoreItem>)> onClickListener;
  };
  void SetMyStore(const Param&);

  FIELDS(MyStoreView, View)
};
