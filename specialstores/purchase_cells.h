#pragma once
#include "store/store_item.h"

// This folder's goods in the question before they are bought, "Custom/Popup_Store_Buy".

struct MyStoreItemParams : StoreItemParam {};

class MyStoreItem : public View {  // of the personal store
 public:
  enum class EVENT : int32_t { Detail, Buy };

  using View::Refresh;
  void Refresh(const MyStoreItemParams&);
  FIELDS(MyStoreItem, View)
};

struct ArtistPackItemParams {
  std::string productName;
};

class ArtistPackItem : public View {
 public:
  enum class TYPE : int32_t { StorePopup, StoreBuyPopup };  // where it stands

  using View::Refresh;
  void Refresh(const ArtistPackItemParams&);
  void SetDetailBtnEvent(std::function<void()> start, std::function<void()> complete);  // of a popup that tells more
  FIELDS(ArtistPackItem, View)
};

class PopupListStoreItem : public View {  // an offer that opened by itself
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
