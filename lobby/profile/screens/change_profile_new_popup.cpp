#include "lobby/profile/screens/change_profile_new_popup.h"

#include "carddata/rules/profile_places.h"
#include "content/local_paths.h"
#include "foundation/log.h"
#include "foundation/string.h"
#include "stage/tutorial_control.h"
#include "ui/ports.h"

COMPONENT(ChangeProfileNewPopup)
static const Layouts::For<ChangeProfileNewPopup> popup{"Prefabs/Popup/Custom/Popup_Info_ChangeProfileNew"};

void ChangeProfileNewPopup::Show() { EngineExtension::ShowTransform(popupBase); }
void ChangeProfileNewPopup::Hide() { EngineExtension::HideTransform(popupBase); }

void ChangeProfileNewPopup::OnBack() {
  auto params = GetParam();
  if (!params || params->backBtnLock) return;
  UIPorts::PlaySound(AssetControl::SOUND_CANCEL);
  Super::OnBack();
}

void ChangeProfileNewPopup::OnBuild() {
  Super::OnBuild();
  auto params = GetParam<Params>();
  if (!params || !params->createProfileItemCallback || !params->createBGItemCallback) return;
  Clear();
  bgSelectText->text = params->bgSelectText;
  BuildProfiles(*params);
  if (TutorialControl::Step() < TutorialStep::PROFILE_SETTING) BuildBackgrounds(*params);
  SetBtnXVisible(false);
  SetSelectedIndex(params->selectedIndex, false);
  SetState(TYPE::ProfileSelect);
}

Ref<Object> ChangeProfileNewPopup::Make(const Ref<Object>& type, const Ref<Object>& parent, const std::string& name,
                                        Vec2 at) {
  auto item = type->clone(parent);
  item->name = name;
  item->setLocalScale({1, 1, 1});
  item->setAnchoredPosition(at);
  item->setActive(true);
  return made_.emplace_back(item);
}

void ChangeProfileNewPopup::BuildProfiles(const Params& params) {
  profileItemType->setActive(false);
  eachArtist->object()->setActive(false);
  itemBase->setAnchoredPosition({itemBase->anchoredPosition().x, defaultItemBasePosY});
  auto places = PlaceProfiles(params.profileItemCount, params.artistChangeCheck, itemColumnCount);
  auto heightAbove = [this](const ProfilePlace& place) {
    return itemInterval.y * place.row + double(artistIntervalY) * place.section;
  };
  for (int32_t i = 0; i < params.profileItemCount; ++i) {
    auto& place = places[size_t(i)];
    double above = heightAbove(place);
    auto item = Make(profileItemType, itemBase, std::to_string(i), {itemInterval.x * place.column, -above});
    profileItems_.push_back(item);
    params.createProfileItemCallback(this, i, item);
    if (!place.isFirst) continue;
    auto header = Make(eachArtist->object(), contentsItems[0], fmt::format("EachArtist{}", i),
                       {eachArtist->object()->anchoredPosition().x, defaultArtistBasePosY - above});
    if (params.createArtistCallback) params.createArtistCallback(this, i, header->get<EachArtist>());
  }
  double height = defaultContentsHeight + (places.empty() ? 0 : heightAbove(places.back()));
  contentsItems[0]->setSizeDelta({contentsItems[0]->sizeDelta().x, height});
}

void ChangeProfileNewPopup::BuildBackgrounds(const Params& params) {
  bgItemType->setActive(false);
  int row = 0, column = 0;
  for (int32_t i = 0; i < params.bgItemCount; ++i) {
    auto item = Make(bgItemType, bgItemBase, std::to_string(i), {bgItemInterval.x * column, -bgItemInterval.y * row});
    params.createBGItemCallback(this, i, item);
    if (++column == bgColumnCount) column = 0, ++row;
  }
  int rows = row + (column > 0);
  contentsItems[1]->setSizeDelta({contentsItems[1]->sizeDelta().x, bgItemInterval.y * rows});
}

void ChangeProfileNewPopup::OnClose() {
  Super::OnClose();
  Clear();
}

void ChangeProfileNewPopup::Clear() {
  for (auto& item : made_) EngineExtension::Destroy(item);
  made_.clear();
  profileItems_.clear();
  selectedProfileIndex_ = -1;
}

void ChangeProfileNewPopup::SetState(TYPE type) {
  auto params = GetParam<Params>();
  bool isProfile = type == TYPE::ProfileSelect;
  innerContents[0]->setActive(isProfile);
  innerContents[1]->setActive(!isProfile);
  SetTitleString(isProfile ? params->profileTitle : params->bgTitle);
}

void ChangeProfileNewPopup::SetSelectedIndex(int32_t value, bool sound) {
  auto params = GetParam<Params>();
  if (value == selectedProfileIndex_ || !params) return;
  if (sound) UIPorts::PlaySound(AssetControl::SOUND_SELECT);
  auto tell = [&](const Params::OnItem& callback) {
    if (selectedProfileIndex_ != -1 && callback)
      callback(this, selectedProfileIndex_, ProfileItem(selectedProfileIndex_));
  };
  tell(params->deselectItemCallback);
  selectedProfileIndex_ = 0 <= value && value < int32_t(profileItems_.size()) ? value : -1;
  tell(params->selectItemCallback);
  SetBtnXVisible(selectedProfileIndex_ != -1);
}

void ChangeProfileNewPopup::OnClickProfile(Ref<Object> item) {
  UIPorts::PlaySound(AssetControl::SOUND_SELECT);
  auto params = GetParam<Params>();
  auto index = StringExtension::TryParse<int32_t>(item->name);
  if (!index) return DebugX::LogError("\"{0}\" is no place of a picture", item->name);
  if (*index != selectedProfileIndex_ && params) params->profileClickedCallback(this, *index, item);
}

void ChangeProfileNewPopup::OnClickBG(Ref<Object> item) {
  UIPorts::PlaySound(AssetControl::SOUND_SELECT);
  auto params = GetParam<Params>();
  auto index = StringExtension::TryParse<int32_t>(item->name);
  if (!index) return DebugX::LogError("\"{0}\" is no place of a background", item->name);
  if (params) params->bgClickedCallback(this, *index, item);
}
