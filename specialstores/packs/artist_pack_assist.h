#pragma once
#include "specialstores/packs/artist_pack_item.h"
#include "store/store_popup.h"

// The store's page of artist packs: what it shows, and how one is bought.
class ArtistPackAssist {
 public:
  using Params = std::vector<Shared<ArtistPackItemParams>>;

  // The packs of a menu, by their order. The page and the purchase share these records until the next call.
  static const Params& SetParams(int16_t menu, ArtistPackItemParams::Clicked onBuy,
                                 decltype(ArtistPackItemParams::onClickDetailListener) onDetail,
                                 ArtistPackItemParams::Clicked onEquip);
  static Shared<ArtistPackItemParams> GetParam(int16_t code);  // by the product's code; null: it isn't shown
  static void OnItemBuyPopup(int16_t code, const Ref<StorePopup>&);
  static void Close();  // with the store
};
