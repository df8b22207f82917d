#include "music/favorite_control.h"

#include "app/overlays/loading_indicator.h"
#include "app/scenes/scene_control.h"
#include "carddata/master/group_control.h"
#include "music/music_control.h"
#include "net/commands/game.h"
#include "net/response_code.h"
#include "wallet/player_choices.h"
#include "wallet/user_control.h"

namespace {

using LoginControl::Favorites;

// What the player has marked, and the server hasn't heard yet, counts more than what the server says.
template <class Code>
std::vector<Code> WithMarks(std::vector<Code> codes, const Favorites& marks) {
  std::erase_if(codes, [&](Code code) { return marks.contains(code); });
  for (auto& [code, isOn] : marks)
    if (isOn) codes.push_back(Code(code));
  return codes;
}

void Apply(const FavoriteInfo& info) {
  MusicControl::SetFavoriteList(WithMarks(info.favoriteMusics, LoginControl::MusicFavoriteList()));
  GroupControl::SetFavoriteList(WithMarks(info.favoriteGroups, LoginControl::GroupFavoriteList()));
  MusicControl::SetMusicPlayCount(info.playCount);
  MusicControl::SetOftenPlayList(info.oftenPlayMusics);
  MusicControl::SetWorldOftenPlayCountList(info.worldOftenPlayCount);
  MusicControl::SetWorldFavoriteCountList(info.worldFavoriteCount);
  GroupControl::SetWorldOftenPlayCountList(info.oftenPlayGroups);
}

std::vector<int32_t> CodesOf(const Favorites& marks, bool isFavorite) {
  std::vector<int32_t> codes;
  for (auto& [code, isOn] : marks)
    if (isOn == isFavorite) codes.push_back(code);
  return codes;
}

// What the player has marked anew while the request was on its way has still to go out.
Favorites Without(Favorites marks, const Favorites& sent) {
  std::erase_if(marks, [&](auto& mark) {
    auto found = sent.find(mark.first);
    return found != sent.end() && found->second == mark.second;
  });
  return marks;
}

void ShowInventory() {
  constexpr int32_t firstShown = 4, lastShown = 5;  // states of the inventory that wait for nothing else
  auto scene = SceneControl::SceneInstance();
  if (LoadingIndicator::IsActive() && SceneControl::SceneId() == SCENE_TYPE::Inventory && scene &&
      scene->State() >= firstShown && scene->State() <= lastShown)
    LoadingIndicator::Complete();
}

}  // namespace

void FavoriteControl::GetFavoriteDatas(std::function<void(int32_t)> callback) {
  MusicControl::InitFavoriteLocalData();
  GroupControl::InitFavoriteLocalData();
  Game::getFavorites([callback](const Handle& reply, const auto& info) {
    if (reply->isSucceed() && info) Apply(*info);
    callback(reply->isSucceed() ? ResponseCode::OK : reply->code());
  });
}

void FavoriteControl::CheckToSendFavoriteDatas(bool isLoadingCompelte) {
  auto songs = LoginControl::MusicFavoriteList(), groups = LoginControl::GroupFavoriteList();
  if (songs.empty() && groups.empty()) return;
  auto answered = [=, player = UserControl::ObjectID()](const Handle& reply) {
    if (isLoadingCompelte) ShowInventory();
    if (!reply->isSucceed() || UserControl::ObjectID() != player) return;
    LoginControl::SetMusicFavoriteList(Without(LoginControl::MusicFavoriteList(), songs));
    LoginControl::SetGroupFavoriteList(Without(LoginControl::GroupFavoriteList(), groups));
  };
  Game::setFavorites(answered, CodesOf(songs, true), CodesOf(songs, false), CodesOf(groups, true),
                     CodesOf(groups, false));
}
