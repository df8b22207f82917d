/*
 * Collects the products sold for real money from the tables of six stores into one list. For each
 * table, `add` turns rows into PaidProducts through small overloads, which hide how the row types
 * differ, and attaches the pair of server calls that sells them.
 */
#include "store/payment/catalogue.h"

#include "net/commands/star_pass.h"
#include "store/rules/sku.h"

namespace {

int32_t NameOf(const StoreCell& row) { return row.productName.value_or(0); }
int32_t NameOf(const PopupStoreData& row) { return row.subject; }
int32_t NameOf(const LobbyBgStoreData& row) { return row.sellName.value_or(0); }
int32_t NameOf(const StarPassStoreData& row) { return row.passName; }
int32_t NameOf(const ArtistStoreData& row) { return row.productName; }

double PriceOf(const IOrderedStoreRealMoneyAsset& row) { return row.price; }
double PriceOf(const LobbyBgStoreData& row) { return row.price.value_or(0); }

template <class Row>
bool IsForMoney(const Row&) {
  return true;
}
// For its own row type this overload is preferred to the template, so only artist rows are tested.
bool IsForMoney(const ArtistStoreData& row) { return row.paymentType == 0; }

}  // namespace

std::vector<PaidProduct> PaidProducts(DateTime now) {
  std::vector<PaidProduct> all;
  // The first argument only tells the compiler which Row is meant; its value isn't used.
  auto add = [&]<class Row>(Storage<int16_t, Row>, StoreControl::Begin begin, StoreControl::Check check) {
    for (auto row : Storage<int16_t, Row>::Values()) {
      auto sku = ToSku(row->sku);
      if (sku.empty() || !IsForThisDevice(*row) || !IsForMoney(*row)) continue;
      bool isOnSale = !TypeUtility::ToTerm(*row, 0, 0).IsOld(now);
      all.push_back({sku, row->code, PriceOf(*row), NameOf(*row), isOnSale, begin, check});
    }
  };
  // Begin and check must belong to the store of the table: a product carries only its code and
  // these two to tell the server what is bought.
  add(Storage<int16_t, DiamondStoreData>(), &Store::buyDiamondBegin, &Store::buyDiamondCheck);
  add(Storage<int16_t, RecommendStoreData>(), &Store::buyRecommendItemBegin, &Store::buyRecommendItemCheck);
  add(Storage<int16_t, PopupStoreData>(), &Store::buyPopupStoreBegin, &Store::buyPopupStoreCheck);
  add(Storage<int16_t, LobbyBgStoreData>(), &Store::buyLobbyBgItemBegin, &Store::buyLobbyBgItemCheck);
  add(Storage<int16_t, StarPassStoreData>(), &StarPass::buyPremiumPassBegin, &StarPass::buyPremiumPassCheck);
  add(Storage<int16_t, ArtistStoreData>(), &Store::buyArtistPackBegin, &Store::buyArtistPackCheck);
  return all;
}
