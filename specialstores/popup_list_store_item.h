#pragma once
#include "content/types.h"
#include "ui/view.h"

// One of the offers that open by themselves.
class PopupListStoreItem : public View {
 public:
  enum class EVENT : int32_t { Buy, Detail };
  struct Param {
    Shared<DownloadPath> productPath;
    std::string price, priceSymbol;
    int32_t buyCount = 0;  // how often the player may still buy it
  };

  using View::Refresh;
  void Refresh(const Param&);
  FIELDS(PopupListStoreItem, View)
};
