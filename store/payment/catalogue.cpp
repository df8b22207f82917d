#include "store/payment/catalogue.h"

#include "app/texts/locale.h"
#include "net/commands/star_pass.h"
#include "store/rules/sku.h"

namespace {

std::string TextOf(std::optional<int32_t> code) { return code ? LocaleControl::GetString(*code) : ""; }

std::string NameOf(const StoreCell& row) { return TextOf(row.productName); }
std::string NameOf(const PopupStoreData& row) { return TextOf(row.subject); }
std::string NameOf(const LobbyBgStoreData& row) { return TextOf(row.sellName); }
std::string NameOf(const StarPassStoreData& row) { return TextOf(row.passName); }
std::string NameOf(const ArtistStoreData& row) { return TextOf(row.productName); }

double PriceOf(const IOrderedStoreRealMoneyAsset& row) { return row.price; }
double PriceOf(const LobbyBgStoreData& row) { return row.price.value_or(0); }

template <class Row>
bool IsForMoney(const Row&) {
  return true;
}
bool IsForMoney(const ArtistStoreData& row) { return row.paymentType == 0; }

}  // namespace

std::vector<PaidProduct> PaidProducts(DateTime now) {
  std::vector<PaidProduct> all;
  auto add = [&]<class Row>(Storage<int16_t, Row>, StoreControl::Begin begin, StoreControl::Check check) {
    for (auto row : Storage<int16_t, Row>::Values()) {
      auto sku = ToSku(row->sku);
      bool isHere = row->targetDevice == VersionControl::TargetDevice || row->targetDevice == Channel::COMMON;
      if (sku.empty() || !isHere || !IsForMoney(*row)) continue;
      bool isOnSale = !TypeUtility::ToTerm(*row, 0, 0).IsOld(now);
      all.push_back({sku, row->code, PriceOf(*row), NameOf(*row), isOnSale, begin, check});
    }
  };
  add(Storage<int16_t, DiamondStoreData>(), &Store::buyDiamondBegin, &Store::buyDiamondCheck);
  add(Storage<int16_t, RecommendStoreData>(), &Store::buyRecommendItemBegin, &Store::buyRecommendItemCheck);
  add(Storage<int16_t, PopupStoreData>(), &Store::buyPopupStoreBegin, &Store::buyPopupStoreCheck);
  add(Storage<int16_t, LobbyBgStoreData>(), &Store::buyLobbyBgItemBegin, &Store::buyLobbyBgItemCheck);
  add(Storage<int16_t, StarPassStoreData>(), &StarPass::buyPremiumPassBegin, &StarPass::buyPremiumPassCheck);
  add(Storage<int16_t, ArtistStoreData>(), &Store::buyArtistPackBegin, &Store::buyArtistPackCheck);
  return all;
}
