#include "carddata/master/theme_control.h"

#include "app/texts/locale.h"
#include "cards/book/card_book_control.h"
#include "content/extra_resources.h"
#include "content/paths.h"
#include "content/pending.h"

using namespace AssetPathControl;

namespace {

TableRows<int32_t, ThemeData, ThemeControl::Data> themes;
ContentControl control{"ThemeControl", &ThemeControl::Open, &ThemeControl::Close};

}  // namespace

ThemeControl::Data::Data(Shared<ThemeData> row) : model(std::move(row)) {
  if (model->specialType) SpecialType = SpecialTypeDataControl::Find(*model->specialType);
  for (int16_t mark : fromText<std::vector<int16_t>>(model->cardbookMarkCode)) {
    CardBookMarkList.push_back(ExtraResourceControl::FindPath(mark));
    CardBookGoList.push_back(CardBookControl::IsGoBadge(mark));
  }
  AssetControl::AddDownloadPath(SmallNameImagePath());
  AssetControl::AddDownloadPath(LargeNameImagePath());
}

std::string ThemeControl::Data::Name() const { return LocaleControl::GetString(model->localeName); }

const Shared<DownloadPath>& ThemeControl::Data::SmallNameImagePath() const {
  return Kept(small_, [&] {
    return ToImagePath(model->nameImageSmall, PATH_FOLDER_IMAGE_THEME_NAME, std::to_string(Code()), "_s");
  });
}
const Shared<DownloadPath>& ThemeControl::Data::LargeNameImagePath() const {
  return Kept(large_, [&] {
    return ToImagePath(model->nameImageLarge, PATH_FOLDER_IMAGE_THEME_NAME, std::to_string(Code()), "_l");
  });
}
const Shared<DownloadPath>& ThemeControl::Data::ZoomNameImagePath() const {
  return Kept(zoom_, [&] {
    return ToImagePath(model->nameImageZoom, PATH_FOLDER_IMAGE_THEME_NAME, std::to_string(Code()), "_z");
  });
}

void ThemeControl::Open() { themes.Open(); }
void ThemeControl::Close() { themes.Close(); }
Shared<ThemeControl::Data> ThemeControl::Find(int32_t code) { return themes.Find(code); }
const OrderedMap<int32_t, Shared<ThemeControl::Data>>& ThemeControl::Map() { return themes.All(); }
