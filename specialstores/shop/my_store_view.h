#pragma once
#include "specialstores/shop/my_store_item.h"
#include "ui/ui_cache.h"

// The page of the personal store: a clock, a way to new goods, and the goods.
class MyStoreView : public View {
 public:
  struct Param {
    std::string freeRemainTimeTitle, freeRemainTime;  // until new goods come by themselves
    std::string paidRemainTimeTitle, paidRemainTimePrice, paidRemainCountTitle, paidRemainCount;
    Shared<DownloadPath> paidRemainTimePriceImage;
    bool paidCountZero = false;                    // no more for a price
    bool paidZero = false;                         // the next time is free
    std::vector<Shared<MyStoreItemParams>> items;  // null: nobody knows these goods

    std::function<void()> onHelp, onPaidRefresh;
    std::function<void()> onClock;  // once a second
    std::function<void(MyStoreItem::EVENT, size_t place)> onClickListener;
  };
  void SetMyStore(Param);
  const Param& GetParam() const { return param_; }
  void SetRemainTime(const std::string&);
  void BuySuccess(size_t place) { items.at(place)->BuySuccess(); }

  void OnHelp(), OnPaidRefresh();
  void eachFrame() override;

  Ref<Label> freeRemainTimeTitle, freeRemainTime, paidRemainTimeTitle, paidRemainTimePrice, paidRemainCountTitle,
      paidRemainCount;
  Ref<RawImage> paidRemainTimePriceImage;
  Ref<Object> paidButton, paidDisabledObj;
  std::vector<Ref<MyStoreItem>> items;
  FIELDS(MyStoreView, View, freeRemainTimeTitle, freeRemainTime, paidRemainTimeTitle, paidRemainTimePrice,
         paidRemainCountTitle, paidRemainCount, paidRemainTimePriceImage, paidButton, paidDisabledObj, items, OnHelp,
         OnPaidRefresh)

 private:
  Param param_;
  int64_t shownSecond_ = -1;
};
