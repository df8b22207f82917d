#include "events/pass/star_pass_store_control.h"

#include "app/texts/locale.h"
#include "content/paths.h"
#include "content/pending.h"
#include "data/ports.h"
#include "net/time_control.h"
#include "net/version.h"

namespace {

std::vector<Shared<StarPassStoreControl::Data>> products;

const ContentControl control{"StarPassStoreControl", &StarPassStoreControl::Open, &StarPassStoreControl::Close};

bool IsOffered(const StarPassStoreData& row) {
  bool isOver = row.timeEndAt && *row.timeEndAt < TimeControl::CurrentTimeMs();
  return row.targetDevice == VersionControl::TargetDevice && !isOver;
}

}  // namespace

void StarPassStoreControl::Open() {
  Close();
  for (auto row : Storage<int16_t, StarPassStoreData>::Values())
    if (IsOffered(*row))
      AssetControl::AddDownloadPath(products.emplace_back(std::make_shared<Data>(row))->ProductImagePath());
}
void StarPassStoreControl::Close() { products.clear(); }

Shared<StarPassStoreControl::Data> StarPassStoreControl::GetStarPass(int32_t starPassID) {
  auto found = std::ranges::find(products, starPassID, [](auto& product) { return product->StarPassID(); });
  return found == products.end() ? nullptr : *found;
}

std::string StarPassStoreControl::Data::PassName() const { return LocaleControl::GetString(model->passName); }
std::string StarPassStoreControl::Data::Description() const { return LocaleControl::GetString(model->description); }
bool StarPassStoreControl::Data::IsDisplayedSellPass() const {
  return DisplaySellTerm().Contains(TimeControl::CurrentTime());
}
Shared<DownloadPath> StarPassStoreControl::Data::ProductImagePath() const {
  bool isKorean = LocaleControl::LanguageBuiltInType() == Language::koKR;
  return AssetPathControl::ToLocaleImagePath(model->productImage, isKorean ? "koKR" : "enUS",
                                             AssetPathControl::PATH_FOLDER_IMAGE_STARPASS_IMAGE,
                                             std::to_string(model->code), isKorean ? "_ko" : "_en");
}
