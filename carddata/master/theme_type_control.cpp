#include "carddata/master/theme_type_control.h"

#include "carddata/master/table_rows.h"
#include "content/paths.h"
#include "content/pending.h"

using namespace AssetPathControl;

namespace {

TableRows<int16_t, ThemeTypeData, ThemeTypeControl::Data> types;
ContentControl control{"ThemeTypeControl", &ThemeTypeControl::Open, &ThemeTypeControl::Close};

constexpr std::string ThemeTypeData::* gradeUrls[] = {&ThemeTypeData::gradeC, &ThemeTypeData::gradeB,
                                                      &ThemeTypeData::gradeA, &ThemeTypeData::gradeS,
                                                      &ThemeTypeData::gradeR};
constexpr const char* sizeNames[] = {"Large", "Small", "Collection", "Zoom"};

// Devices have files under these names, so four of them stay without the first underscore.
constexpr const char* frameSuffixes[][4] = {
    {"c_l",  "_c_s", "_c_c", "_c_z"},
    {"b_l",  "b_s",  "b_c",  "_b_z"},
    {"_a_l", "_a_s", "_a_c", "_a_z"},
    {"_s_l", "_s_s", "_s_c", "_s_z"},
    {"_r_l", "_r_s", "_r_c", "_r_z"},
};

Vec2 PositionIn(const std::string& json) {
  if (json.empty()) return {};
  auto place = Json::parse(json);
  if (!place.as<Json::Object>()) throw std::invalid_argument("a position is no object: " + json);
  auto number = [&](std::string_view key) { return fromJson<std::optional<float>>(place[key]).value_or(0); };
  return {number("x"), number("y")};
}

}  // namespace

ThemeTypeControl::Data::Data(Shared<ThemeTypeData> row)
    : model(std::move(row)),
      EmblemPosition(PositionIn(model->emblemPosition)),
      NamePosition(PositionIn(model->namePosition)),
      ThemePosition(PositionIn(model->themePosition)) {
  if (AnimationCount() > 0 && model->backgroundAnimation.empty())
    throw std::invalid_argument("its moving background has no address");
  for (int i = 0; i < AnimationCount(); ++i) {
    auto number = std::to_string(i);
    backgroundAnim_.push_back(ToImagePath(ConvertImageURL(model->backgroundAnimation, number),
                                          PATH_FOLDER_IMAGE_THEME_TYPE_BG_ANIM, std::to_string(Code()), "_" + number));
  }

  for (auto grade : {CardGrade::C, CardGrade::B, CardGrade::A, CardGrade::S, CardGrade::R})
    for (auto size : {TYPE::Large, TYPE::Small, TYPE::Collection})
      AssetControl::AddDownloadPath(GetGradeImagePath(grade, size));
  AssetControl::AddDownloadPath(BackgroundImagePath());
  for (auto& picture : backgroundAnim_) AssetControl::AddDownloadPath(picture);
}

Shared<DownloadPath> ThemeTypeControl::Data::GetGradeImagePath(CardGrade grade, TYPE size) const {
  if (grade < CardGrade::C || grade > CardGrade::R || size < TYPE::Large || size > TYPE::Zoom) return nullptr;
  auto g = size_t(grade), s = size_t(size);
  return Kept(frames_[g][s], [&] {
    return ToImagePath(ConvertImageURL(model.get()->*gradeUrls[g], sizeNames[s]), PATH_FOLDER_IMAGE_THEME_TYPE_GRADE,
                       std::to_string(Code()), frameSuffixes[g][s]);
  });
}
const Shared<DownloadPath>& ThemeTypeControl::Data::BackgroundImagePath() const {
  return Kept(background_, [&] {
    return model->backgroundImage.empty()
               ? nullptr
               : ToImagePath(model->backgroundImage, PATH_FOLDER_IMAGE_THEME_TYPE_BG, std::to_string(Code()));
  });
}
const std::vector<Shared<DownloadPath>>& ThemeTypeControl::Data::BackgroundAnimImagePath() const {
  return backgroundAnim_;
}

void ThemeTypeControl::Open() { types.Open(); }
void ThemeTypeControl::Close() { types.Close(); }
Shared<ThemeTypeControl::Data> ThemeTypeControl::Find(int16_t code) { return types.Find(code); }
const OrderedMap<int16_t, Shared<ThemeTypeControl::Data>>& ThemeTypeControl::Map() { return types.All(); }
