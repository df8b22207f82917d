#pragma once
#include "content/types.h"
#include "foundation/types.h"
#include "ui/view.h"

// An offer that opens by itself, as a card.
class PopupListStoreItem : public View {
 public:
  struct Param {
    std::string title, message;
    Shared<DownloadPath> productPath;
    std::string price, priceSymbol;
    int32_t buyCount = 0;  // how often the player may still buy it
    bool isPeriod = false;
    DateTime endTime{};
    std::function<void()> BuyClickCallback, DetailClickCallback;
  };

  using View::Refresh;
  void Refresh(Shared<Param>);
  void OnBuy(), OnDetail();
  void eachFrame() override;

  Ref<Label> title, message, price, buyCount, reminaTime;
  Ref<RawImage> productImage;
  Ref<Object> clock;
  FIELDS(PopupListStoreItem, View, title, message, price, buyCount, reminaTime, productImage, clock, OnBuy, OnDetail)

 private:
  Shared<Param> param_;
  int64_t shownSecond_ = -1;
  void WriteTime();
};
