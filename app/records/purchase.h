#pragma once
#include "app/popups/popup_params.h"
#include "content/types.h"

// What the popups of purchases show.

// How a purchase with real money ended. The stores of the devices have more, which count as Except.
enum class IAP_RESULT : int32_t {
  Ok = 0,
  Cancel = -21001,
  AlreadyReceived = -21000,
  NetworkExcept = -20999,
  InvalidPurchaseExcept = -20998,
  IapUnavailableExcept = -20997,
  IapStoreFailedExcept = -20996,
  NotImplementedExcept = -20995,
  ApiNotImplementedExcept = -20994,
  ExceededNumberOfPurchases = -20993,
  Except = -20992,
};

enum class StoreBuyType : int32_t {  // what is bought
  NONE = -1,
  Diamond,
  RhythmPoint,
  Headphone,
  CardPack,
  InvenExpand,
  Recommend,
  Popup,
  Special,
  MyLobby,
  MyStore,
  ArtistPack,
};

// Whether the player can pay.
struct StorePayShortage {
  bool IsPayShortage = false;
  std::string Message;         // in place of the usual one when short
  std::string PayShortageTxt;  // what the player has
  std::string BtnOkTxt;        // when short
};

struct MyStoreItemParams;  // what the views of these products show
struct ArtistPackItemParams;

struct StoreBuyPopupParams : PopupParams {
  int32_t messageHeight = 0;  // where the message stands
  StoreBuyType type{};
  bool isGift = false;
  std::string btnGiftText;
  Shared<DownloadPath> productPath, iconPath;
  bool isPriceMax = false;
  std::string price;
  bool isSecondPrice = false;
  std::string secondPrice;
  int16_t secondPaymentIcon = 0;
  std::string priceSymbol;
  int16_t paymentIcon = 0;
  int32_t name = 0;  // code of the product's name
  int32_t buyCount = 0;
  bool isNormal = false, isReflection = false;  // looks of a card pack
  int32_t packIndex = 0;
  std::string currentQuantity, increasedQuantity;  // of the inventory
  std::optional<StorePayShortage> payShortageData;
  std::function<void(Ref<class Popup>)> giftClickedCallback, detailClickedCallback;
  int16_t myLobbyStoreCode = 0;
  Shared<MyStoreItemParams> myStoreItem;
  Shared<ArtistPackItemParams> artistPackItemParam;
};

struct MembershipPopupParams : PopupParams {  // one entry for each membership in all three
  std::vector<std::string> names, remainDays;
  std::vector<Shared<DownloadPath>> iconPath;
};
