#include "store/products/card_store_control.h"

#include "content/extra_resources.h"
#include "data/ports.h"
#include "device/ads/ad_control.h"
#include "device/ports.h"
#include "net/payment_category.h"

namespace {

constexpr int32_t previewPicture = 100704011;  // code of the text with its address

struct {
  Language language{};
  Shared<DownloadPath> path;
} preview;
ProductTable<int16_t, CardStoreData, CardStoreControl::Data> table;
ContentControl control{"CardStoreControl", &CardStoreControl::Open, &CardStoreControl::Close};

const bool isFilled = [] {
  Ports::CardStoreControl_SortDisplayList = &CardStoreControl::SortDisplayList;
  Ports::CardStoreControl_IsExistsFreeNormalCardPack = &CardStoreControl::IsExistsFreeNormalCardPack;
  Ports::CardStoreControl_IsExistsFreePremiumCardPack = &CardStoreControl::IsExistsFreePremiumCardPack;
  return true;
}();

bool IsListed(int16_t code) {
  return std::ranges::any_of(table.DisplayList(), [code](auto& pack) { return pack->Code() == code; });
}

// A free pack is on sale as long as its advertisement is, whatever its own time says.
void ListFreePack(int16_t code, ADType type) {
  auto& list = table.DisplayList();
  if (!ADControl::IsOn(type))
    std::erase_if(list, [code](auto& pack) { return pack->Code() == code; });
  else if (auto pack = table.Find(code); pack && !IsListed(code))
    list.push_back(pack);
}

}  // namespace

CardStoreControl::Data::Data(Shared<CardStoreData> row)
    : PricedProduct(std::move(row), AssetPathControl::PATH_FOLDER_IMAGE_STORE_CARD,
                    AssetPathControl::PATH_FOLDER_IMAGE_STORE_CARDSTORE, ClientMargin) {
  Download();
}
ADType CardStoreControl::Data::AdType() const {
  if (Code() == FreeNormalCardPackCode) return ADType::NormalCardPack;
  return Code() == FreePremiumCardPackCode ? ADType::PremiumCardPack : ADType::None;
}
PaymentCash::TYPE CardStoreControl::Data::GetBuyPaymentCashType() const {
  return IsPaymentTypePremiumCardPack(PaymentCat()) ? PaymentCash::TYPE::Diamond : PaymentCash::TYPE::RhythmPoint;
}
Shared<DownloadPath> CardStoreControl::Data::IconPath() const {
  if (!icon_) icon_ = ExtraResourceControl::FindPath(model->iconImage);
  return icon_;
}

void CardStoreControl::Open() {
  table.Open();
  AssetControl::AddDownloadPath(PreviewPath());
}
void CardStoreControl::Close() { table.Close(), preview = {}; }
bool CardStoreControl::IsOpened() { return table.IsOpened(); }
Shared<CardStoreControl::Data> CardStoreControl::Find(int16_t code) { return table.Find(code); }
void CardStoreControl::UpdateDisplayList() { table.UpdateDisplayList(); }
const CardStoreControl::List& CardStoreControl::DisplayList() { return table.DisplayList(); }

void CardStoreControl::SortDisplayList() {
  ListFreePack(FreeNormalCardPackCode, ADType::NormalCardPack);
  ListFreePack(FreePremiumCardPackCode, ADType::PremiumCardPack);
  std::ranges::stable_sort(table.DisplayList(), {}, [](auto& pack) {
    bool isFreeNow = pack->IsAD() && ADControl::IsEnabled(pack->AdType());
    return pack->Index() - (isFreeNow ? 10'000 : 0);
  });
}
bool CardStoreControl::IsExistsFreeNormalCardPack() { return IsListed(FreeNormalCardPackCode); }
bool CardStoreControl::IsExistsFreePremiumCardPack() { return IsListed(FreePremiumCardPackCode); }
Shared<CardStoreControl::Data> CardStoreControl::FindStoreMenuID(int16_t menu) { return table.FindStoreMenuID(menu); }
bool CardStoreControl::HasNewItem(std::string_view checktime, int16_t menu) {
  return table.HasNewItem(checktime, menu);
}

Shared<DownloadPath> CardStoreControl::PreviewPath() {
  auto language = LocaleControl::LanguageBuiltInType();
  if (!preview.path || preview.language != language)
    preview = {language, AssetPathControl::ToImagePath(LocaleControl::GetString(previewPicture),
                                                       AssetPathControl::PATH_FOLDER_IMAGE_STORE,
                                                       std::to_string(previewPicture))};
  return preview.path;
}
