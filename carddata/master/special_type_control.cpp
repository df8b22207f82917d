#include "carddata/master/special_type_control.h"

#include "content/paths.h"
#include "content/stored/version_index.h"
#include "ui/engine_extension.h"

using namespace AssetPathControl;

namespace {

TableRows<int16_t, SpecialTypeData, SpecialTypeDataControl::Data> types;
ContentControl control{"SpecialTypeDataControl", &SpecialTypeDataControl::Open, &SpecialTypeDataControl::Close};

struct Frame {
  std::string SpecialTypeData::* url;
  const char* suffix;
};
constexpr Frame frames[] = {
    {&SpecialTypeData::specialGradeC, "c"},
    {&SpecialTypeData::specialGradeB, "b"},
    {&SpecialTypeData::specialGradeA, "a"},
    {&SpecialTypeData::specialGradeS, "s"},
    {&SpecialTypeData::specialGradeR, "r"},
};
bool IsGrade(CardGrade grade) { return grade >= CardGrade::C && grade <= CardGrade::R; }

}  // namespace

Color32 SpecialTypeDataControl::Data::BackgroundColor() const { return EngineExtension::ToColor32(model->bgColor); }

const Shared<DownloadPath>& SpecialTypeDataControl::Data::AssetBundle() const {
  return Kept(bundle_, [&] {
    return ToBundlePath(model->assetBundleAndroid, PATH_FOLDER_IMAGE_SPECIAL_THEME_TYPE_SPACE, std::to_string(Code()));
  });
}
const Shared<DownloadPath>& SpecialTypeDataControl::Data::GetGradePath(CardGrade grade) const {
  auto index = size_t(IsGrade(grade) ? grade : CardGrade::C);
  return Kept(grades_[index], [&] {
    return ToImagePath(model.get()->*frames[index].url, PATH_FOLDER_IMAGE_SPECIAL_THEME_TYPE_GRADE,
                       std::to_string(Code()), frames[index].suffix);
  });
}

bool SpecialTypeDataControl::Data::IsExistAssetBundleFile() const { return WWWFile::DownloadPathExists(AssetBundle()); }
bool SpecialTypeDataControl::Data::IsExistGradeImageFile(CardGrade grade) const {
  return WWWFile::DownloadPathExists(GetGradePath(grade));
}
std::vector<Shared<DownloadPath>> SpecialTypeDataControl::Data::GetNeedResourceList(CardGrade grade) const {
  std::vector<Shared<DownloadPath>> missing;
  if (!IsExistAssetBundleFile()) missing.push_back(AssetBundle());
  if (IsGrade(grade) && !IsExistGradeImageFile(grade)) missing.push_back(GetGradePath(grade));
  return missing;
}

void SpecialTypeDataControl::Open() { types.Open(); }
void SpecialTypeDataControl::Close() { types.Close(); }
Shared<SpecialTypeDataControl::Data> SpecialTypeDataControl::Find(int16_t code) { return types.Find(code); }
