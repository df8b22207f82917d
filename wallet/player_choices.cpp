#include "wallet/player_choices.h"

#include "device/audio/bgm_player.h"
#include "foundation/string.h"

using engine::preferences;

namespace {

constexpr const char *music = "dftkmvoiusso", *effects = "zswwlkmjvhdf";
constexpr const char *favoriteSongs = "faewaacaberryzef", *favoriteGroups = "aeeaacaberryzxez";

// "5,1,9,0": pairs of code and flag. What is no pair of numbers is skipped, and the last of equal codes holds.
LoginControl::Favorites Read(std::string_view key) {
  LoginControl::Favorites favorites;
  auto text = UserControl::Prefs::GetString(key);
  auto pieces = StringExtension::Split(text, ",");
  for (size_t i = 0; i + 1 < pieces.size(); i += 2) {
    auto code = StringExtension::TryParse<int32_t>(pieces[i]), flag = StringExtension::TryParse<int32_t>(pieces[i + 1]);
    if (code && flag) favorites.insert_or_assign(*code, *flag == 1);
  }
  return favorites;
}

void Write(std::string_view key, const LoginControl::Favorites& favorites) {
  std::string text;
  for (auto [code, isFavorite] : favorites)
    text += fmt::format("{}{},{}", text.empty() ? "" : ",", code, int(isFavorite));
  UserControl::Prefs::SetString(key, text, true);
}

}  // namespace

bool LoginControl::IsPlayBgmSound() { return preferences().getInt(music, 1) == 1; }
void LoginControl::SetIsPlayBgmSound(bool isOn) { preferences().setInt(music, isOn); }
void LoginControl::SetBgmSound() { BgmPlayer::IsBgmSound = IsPlayBgmSound(); }
bool LoginControl::IsPlayEffectSound() { return preferences().getInt(effects, 1) == 1; }
void LoginControl::SetIsPlayEffectSound(bool isOn) { preferences().setInt(effects, isOn); }
void LoginControl::SetEffectSound() { BgmPlayer::IsEffectSound = IsPlayEffectSound(); }

LoginControl::Favorites LoginControl::MusicFavoriteList() { return Read(favoriteSongs); }
void LoginControl::SetMusicFavoriteList(const Favorites& favorites) { Write(favoriteSongs, favorites); }
LoginControl::Favorites LoginControl::GroupFavoriteList() { return Read(favoriteGroups); }
void LoginControl::SetGroupFavoriteList(const Favorites& favorites) { Write(favoriteGroups, favorites); }
