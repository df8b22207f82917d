#pragma once
#include "app/popups/confirm_popup.h"
#include "app/records/purchase.h"
#include "specialstores/backgrounds/my_lobby_bg_strore_item.h"
#include "specialstores/offers/popup_list_store_item.h"
#include "specialstores/packs/artist_pack_item.h"
#include "specialstores/shop/my_store_item.h"
#include "wallet/currencies.h"

// The question before a purchase, "Custom/Popup_Store_Buy": the product, its price, and what the player has when that
// is too little. Screens open it with ViewControl::OpenStoreBuyPopup.
class StoreBuyPopup : public ConfirmPopup {
 public:
  using Params = StoreBuyPopupParams;

  // Whether the player can pay. A product may have two prices: he needs both.
  static StorePayShortage PayShortage(PaymentCash::TYPE, int32_t price, std::optional<PaymentCash::TYPE> second = {},
                                      int32_t secondPrice = 0);
  static StorePayShortage PayShortage(PaymentCategory, int32_t price, std::optional<PaymentCategory> second = {},
                                      int32_t secondPrice = 0);

  void OnBuild() override;
  bool OnClickOverride(Ref<Object>) override;

  // --- One for each kind of product.
  Ref<StoreItem> diamondStoreItem, rhythmPointStoreItem, headphoneStoreItem, cardPackStoreItem, invenExpandStoreItem,
      recommendStoreItem, specialStoreItem;
  Ref<PopupListStoreItem> popupListStoreItem;
  Ref<MyLobbyBgStroreItem> myLobbyBgItem;
  Ref<MyStoreItem> myStoreItem;
  Ref<ArtistPackItem> artistPackItem;

  Ref<Object> secondPriceBox;  // beside the price of a special item
  Ref<Label> secondPrice;
  Ref<RawImage> secondCostImage;
  ButtonCache btnGift;
  Ref<Label> payShortageText;
  FIELDS(StoreBuyPopup, ConfirmPopup, diamondStoreItem, rhythmPointStoreItem, headphoneStoreItem, cardPackStoreItem,
         invenExpandStoreItem, recommendStoreItem, specialStoreItem, popupListStoreItem, myLobbyBgItem, myStoreItem,
         artistPackItem, secondPriceBox, secondPrice, secondCostImage, btnGift, payShortageText)

 private:
  void ShowProduct(const Params&, bool isShort);
  void ShowSecondPrice(const Params&);
};
