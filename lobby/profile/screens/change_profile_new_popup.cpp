#include "lobby/profile/screens/change_profile_new_popup.h"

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
  SetSelectedIndex(params->selectedIndex, false);
  SetState(TYPE::ProfileSelect);
}

void ChangeProfileNewPopup::BuildProfiles(const Params& params) {
  profiles_.Fill({.base = itemBase,
                  .itemType = profileItemType,
                  .contents = contentsItems[0],
                  .eachArtist = eachArtist,
                  .columns = itemColumnCount,
                  .interval = itemInterval,
                  .artistInterval = artistIntervalY,
                  .firstItem = defaultItemBasePosY,
                  .firstArtist = defaultArtistBasePosY},
                 {.count = params.profileItemCount,
                  .continuesArtist = params.artistChangeCheck,
                  .made = [&](int32_t i, Ref<Object> item) { params.createProfileItemCallback(this, i, item); },
                  .named =
                      [&](int32_t i, Ref<EachArtist> artist) {
                        if (params.createArtistCallback) params.createArtistCallback(this, i, artist);
                      }});
  contentsItems[0]->setSizeDelta({contentsItems[0]->sizeDelta().x, defaultContentsHeight + profiles_.MoreHeight()});
}

void ChangeProfileNewPopup::BuildBackgrounds(const Params& params) {
  backgrounds_.Fill(bgItemBase, bgItemType, params.bgItemCount, {bgColumnCount, bgItemInterval},
                    [&](int32_t i, Ref<Object> item) { params.createBGItemCallback(this, i, item); });
  double height = backgrounds_.Count() > 0 ? backgrounds_.MoreHeight() + bgItemInterval.y : 0;
  contentsItems[1]->setSizeDelta({contentsItems[1]->sizeDelta().x, height});
}

void ChangeProfileNewPopup::OnClose() {
  Super::OnClose();
  Clear();
}

void ChangeProfileNewPopup::Clear() {
  profiles_.Clear();
  backgrounds_.Clear();
  selectedProfileIndex_ = -1;
}

void ChangeProfileNewPopup::SetState(TYPE type) {
  auto params = GetParam<Params>();
  bool isProfile = type == TYPE::ProfileSelect;
  innerContents[0]->setActive(isProfile);
  innerContents[1]->setActive(!isProfile);
  SetTitleString(isProfile ? params->profileTitle : params->bgTitle);
  constexpr double aroundBackgrounds = 128;
  double height = ContentsDefaultSize().y;
  SetContentsHeight(isProfile ? height : std::min(aroundBackgrounds + contentsItems[1]->sizeDelta().y, height));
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
  selectedProfileIndex_ = 0 <= value && value < int32_t(profiles_.Items().size()) ? value : -1;
  tell(params->selectItemCallback);
  SetBtnXVisible(params->useBtnX || selectedProfileIndex_ != -1);  // the only way out without a back key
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
