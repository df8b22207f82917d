#include "music/screens/favorite_music_popup.h"

#include "app/texts/locale.h"
#include "content/local_paths.h"
#include "device/audio/sound_fx.h"

COMPONENT(FavoriteMusicPopup)

namespace {

const Layouts::For<FavoriteMusicPopup> popup{"Prefabs/Popup/Custom/Popup_FavoriteMusic"};

struct Choice {
  int32_t sortType, text;
};
constexpr Choice groups[] = {
    {201, 40104103},
    {202, 40104104},
    {200, 40104105}
};
constexpr Choice songs[] = {
    {1,   40104107 },
    {2,   40104108 },
    {0,   40104106 },
    {4,   40104109 },
    {5,   40104110 },
    {103, 120807103},
    {151, 40104112 },
    {150, 40104111 },
    {102, 40104113 }
};
constexpr int32_t firstOfGroups = 200;

void ShowChoices(std::vector<FavoriteMusicPopup::Menu>& menus, std::span<const Choice> choices, int32_t chosen) {
  for (size_t i = 0; i < menus.size() && i < choices.size(); i++) {
    for (auto& text : menus[i].texts) text->text = LocaleControl::GetString(choices[i].text);
    menus[i].selected->setActive(choices[i].sortType == chosen);
  }
}

}  // namespace

std::string FavoriteMusicPopup::TextOf(int32_t sortType) {
  for (std::span<const Choice> choices : {std::span<const Choice>(groups), std::span<const Choice>(songs)})
    for (auto& choice : choices)
      if (choice.sortType == sortType) return LocaleControl::GetString(choice.text);
  return "";
}

void FavoriteMusicPopup::OnBuild() {
  Super::OnBuild();
  auto params = GetParam<Params>();
  if (!params) return;
  for (size_t i = 0; i < tabButtons.size() && i < params->tabNames.size(); i++)
    tabButtons[i].title->text = params->tabNames[i];
  if (filterText) filterText->text = params->filterText;
  if (descText) descText->text = params->descText;
  ShowChoices(albumMenus, groups, params->sortType);
  ShowChoices(musicMenus, songs, params->sortType);
  ChangeTab(params->sortType < firstOfGroups ? 1 : 0);
}

void FavoriteMusicPopup::ChangeTab(int32_t index) {
  for (size_t i = 0; i < tabButtons.size(); i++) tabButtons[i].selected->setActive(int32_t(i) == index);
  albumContents->setActive(index == 0);
  musicContents->setActive(index == 1);
}
void FavoriteMusicPopup::OnChangeTab(int32_t index) {
  SoundFx::Play(AssetControl::SOUND_SELECT);
  ChangeTab(index);
}

void FavoriteMusicPopup::OnAlbumMenus(int32_t place) { Confirm(groups[place].sortType); }
void FavoriteMusicPopup::OnMusicMenus(int32_t place) { Confirm(songs[place].sortType); }

void FavoriteMusicPopup::Confirm(int32_t sortType) {
  auto params = GetParam<Params>();
  auto& result = static_cast<Result&>(GetResult());
  result.isChanged = !params->isSameType || sortType != params->sortType;
  result.sortType = sortType;
  if (params->closing) params->closing();
  OnOk();
}
