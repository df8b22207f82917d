/*
 * Keeps the banners of the store's home page in a table and picks each picture by the player's
 * language. Open builds the entries, and each one requests its picture as it is built.
 */
#include "store/products/store_news_control.h"

#include "data/ports.h"

namespace {

ProductTable<int16_t, StoreHomeData, StoreNewsControl::Data> table;
ContentControl control{"StoreNewsControl", &StoreNewsControl::Open, &StoreNewsControl::Close};

}  // namespace

// The term is read from model because row is moved from, so model must be declared before term_.
StoreNewsControl::Data::Data(Shared<StoreHomeData> row)
    : model(std::move(row)), term_(TypeUtility::ToTerm(*model, 0, 0)) {
  // The path is null when the current language has no banner, and nothing is requested then.
  if (auto path = ProductImagePath()) AssetControl::AddDownloadPath(path);
}
// Built on first use and kept per language. The sale term plays no part here, unlike for the
// banner of a menu.
Shared<DownloadPath> StoreNewsControl::Data::ProductImagePath() const {
  bool isKorean = LocaleControl::LanguageBuiltInType() == Language::koKR;
  auto& url = isKorean ? model->bannerContentsKR : model->bannerContentsUS;
  auto& path = isKorean ? korean_ : english_;
  if (!path && !url.empty())
    path = AssetPathControl::ToImagePath(url,
                                         isKorean ? AssetPathControl::PATH_FOLDER_IMAGE_STORE_BANNER_KR
                                                  : AssetPathControl::PATH_FOLDER_IMAGE_STORE_BANNER_US,
                                         std::to_string(Code()));
  return path;
}

void StoreNewsControl::Open() {
  table.Open();
  // An empty table is logged but doesn't stop the opening.
  if (table.All().empty()) DebugX::LogError("StoreNewsControl node is null");
}
void StoreNewsControl::Close() { table.Close(); }
bool StoreNewsControl::IsOpened() { return table.IsOpened(); }
Shared<StoreNewsControl::Data> StoreNewsControl::Find(int16_t code) { return table.Find(code); }
void StoreNewsControl::UpdateDisplayList() { table.UpdateDisplayList(); }
const StoreNewsControl::List& StoreNewsControl::DisplayList() { return table.DisplayList(); }
bool StoreNewsControl::IsUpdateDisplayList() { return table.IsUpdateDisplayList(); }
bool StoreNewsControl::HasNewItem(std::string_view checktime) {
  // The news isn't divided by menu, so the filter lets each entry through.
  return table.HasNewItem(checktime, [](auto&) { return true; });
}
