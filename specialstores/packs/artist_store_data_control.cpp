#include "specialstores/packs/artist_store_data_control.h"

#include "app/texts/locale.h"
#include "carddata/master/artist_control.h"
#include "content/paths.h"
#include "content/pending.h"
#include "data/ports.h"
#include "data/storage.h"
#include "foundation/log.h"
#include "net/key_vault.h"
#include "net/time_control.h"
#include "specialstores/packs/artist_pack_data_control.h"
#include "store/products/product_table.h"
#include "wallet/rewards/providable_item_control.h"

namespace {

using Data = ArtistStoreDataControl::Data;

struct State {
  bool isOpened = false;
  ArtistStoreDataControl::Offers offers;
} state;

const ContentControl control{"ArtistStoreDataControl", &ArtistStoreDataControl::Open, &ArtistStoreDataControl::Close};

Shared<DownloadPath> PictureOf(const std::string& url, const LocalPath& folder, int16_t code, std::string_view ending) {
  return url.empty() ? nullptr : AssetPathControl::ToImagePath(url, folder, std::to_string(code), ending);
}

Shared<ArtistTypeControl::Data> ArtistTypeOf(const Data& offer) {  // null: something is missing in the tables
  auto pack = ArtistPackDataControl::Find(offer.ArtistPackID());
  auto artist = pack ? ArtistControl::Find(pack->Artist()) : nullptr;
  return artist ? ArtistTypeControl::Find(artist->ArtistType()) : nullptr;
}

}  // namespace

ArtistStoreDataControl::PaymentType Data::PaymentType() const {
  bool isCoin = model->paymentType == KeyVault::ProvidableItemCashQuarvCoinInfo().quarvCoin;
  return isCoin ? PaymentType::QuarvCoin : ArtistStoreDataControl::PaymentType(model->paymentType);
}
PaymentCategory Data::PaymentCat() const {
  return ProvidableItemControl::ProvidableCash::GetChangePaymentType(model->paymentType);
}
bool Data::InvalidTime(DateTime now) const { return EndAt() != 0 && TimeControl::UnixMsToDateTime(EndAt()) < now; }
bool Data::IsShown() const { return ArtistTypeOf(*this)->ViewType() != ArtistViewType::UNEXPOSE; }
std::string Data::ProductName() const { return LocaleControl::GetString(model->productName); }
Shared<DownloadPath> Data::ProductImagePath() const {
  return PictureOf(model->productImage, AssetPathControl::PATH_FOLDER_IMAGE_PRODUCT, Code(), "_p");
}
Shared<DownloadPath> Data::DescriptionImagePath() const {
  return PictureOf(model->descriptionImage, AssetPathControl::PATH_FOLDER_IMAGE_DESC, Code(), "_d");
}

void ArtistStoreDataControl::Open() {
  Close();
  state.isOpened = true;
  for (auto [code, row] : Storage<int16_t, ArtistStoreData>::KeyValues()) {
    if (!IsForThisDevice(*row)) continue;
    auto offer = std::make_shared<Data>(row);
    if (!ArtistTypeOf(*offer)) {
      DebugX::LogWarning("artist pack offer {0} is left out: pack {1} or its artist doesn't exist", code,
                         offer->ArtistPackID());
      continue;
    }
    AssetControl::AddDownloadPath(offer->ProductImagePath());
    AssetControl::AddDownloadPath(offer->DescriptionImagePath());
    state.offers.Add(code, offer);
  }
}
void ArtistStoreDataControl::Close() { state = {}; }
bool ArtistStoreDataControl::IsOpened() { return state.isOpened; }
const ArtistStoreDataControl::Offers& ArtistStoreDataControl::Map() { return state.offers; }

Shared<Data> ArtistStoreDataControl::FindData(int16_t code) {
  auto offer = state.offers.Find(code);
  return offer ? *offer : nullptr;
}
Shared<Data> ArtistStoreDataControl::ArtistCodeFindData(int16_t pack) {
  for (auto& [code, offer] : state.offers)
    if (offer->ArtistPackID() == pack) return offer;
  return nullptr;
}

void ArtistStoreDataControl::ChangePurchasedState(int16_t pack, bool isOwned) {
  for (auto& [code, offer] : state.offers)
    if (offer->ArtistPackID() == pack) offer->Purchased = isOwned;
}

bool ArtistStoreDataControl::IsBuyProduct() {
  return std::ranges::any_of(state.offers, [](auto& entry) { return entry.second->IsShown(); });
}
bool ArtistStoreDataControl::HasNewItem(std::string_view checktime, int16_t menu) {
  auto since = ParseStamp(checktime), now = TimeControl::CurrentTime();
  return std::ranges::any_of(state.offers, [&](auto& entry) {
    auto start = TimeControl::UnixMsToDateTime(entry.second->StartAt());
    return entry.second->StoreMenuID() == menu && start <= now && start > since;
  });
}
