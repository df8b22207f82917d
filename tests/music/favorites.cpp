#include "carddata/master/group_control.h"
#include "music/favorite_control.h"
#include "music/music_control.h"
#include "tests/support/signed_in_game.h"
#include "wallet/player_choices.h"

namespace {

struct Favorites : SignedInGame {
  Shared<Song> song(size_t place) { return MusicControl::Map().at(place); }
  int32_t group(size_t place) { return song(place)->GroupCode(); }

  void fetch() {
    ASSERT_EQ(answerOf([](auto done) { FavoriteControl::GetFavoriteDatas(done); }), 1000);
    MusicControl::UpdateFavorite();
    GroupControl::UpdateFavorite();
  }
  // Until the request has been answered, or has failed.
  void send() {
    auto asked = server.log().size();
    FavoriteControl::CheckToSendFavoriteDatas(false);
    ASSERT_TRUE(runUntil([&] { return server.log().size() > asked; }));
    run(1);
  }
  static size_t waiting() {
    return LoginControl::MusicFavoriteList().size() + LoginControl::GroupFavoriteList().size();
  }
  std::string asTheServerHasThem() {
    std::string text;
    player([&](standin::Player& each, auto&) {
      text = Json(each.list("game", "favoriteMusics")).text() + Json(each.list("game", "favoriteGroups")).text();
    });
    return text;
  }
};

}  // namespace

TEST(FavoriteControl, marksReachTheServer) {
  Favorites game;
  auto liked = game.song(0), left = game.song(1);
  int32_t likedGroup = game.group(0), leftGroup = game.group(game.group(1) == likedGroup ? 5 : 1);
  ASSERT_NE(likedGroup, leftGroup);
  MusicControl::AddFavoriteMusic(left->Code(), true);
  GroupControl::AddFavoriteGroup(leftGroup, true);
  game.send();
  EXPECT_EQ(game.asTheServerHasThem(), fmt::format("[{}][{}]", left->Code(), leftGroup));

  // One code in each of the four lists.
  MusicControl::RemoveFavoriteMusic(left->Code());
  MusicControl::AddFavoriteMusic(liked->Code(), true);
  GroupControl::RemoveFavoriteGroup(leftGroup);
  GroupControl::AddFavoriteGroup(likedGroup, true);
  EXPECT_EQ(game.waiting(), 4);
  game.send();
  EXPECT_EQ(game.asTheServerHasThem(), fmt::format("[{}][{}]", liked->Code(), likedGroup));
  EXPECT_EQ(game.waiting(), 0);

  game.fetch();
  EXPECT_TRUE(liked->IsFavorite());
  EXPECT_FALSE(left->IsFavorite());
  EXPECT_TRUE(GroupControl::Find(likedGroup)->IsFavorite);
  EXPECT_EQ(MusicControl::FavoriteCount(), 1);
}

TEST(FavoriteControl, noMarkIsLost) {
  Favorites game;
  auto first = game.song(0), second = game.song(1);

  // The answer doesn't come: the mark still shows, and goes out again.
  MusicControl::AddFavoriteMusic(first->Code(), true);
  game.server.fault("Game.setFavorites", "code -6004");
  game.send();
  EXPECT_EQ(game.waiting(), 1);
  game.fetch();
  EXPECT_TRUE(first->IsFavorite());

  // The player changes both songs while the marks are on their way.
  game.server.fault("Game.setFavorites", "delay 1000");
  FavoriteControl::CheckToSendFavoriteDatas(false);
  MusicControl::RemoveFavoriteMusic(first->Code());
  MusicControl::AddFavoriteMusic(second->Code(), true);
  game.run(3);
  EXPECT_EQ(game.asTheServerHasThem(), fmt::format("[{}][]", first->Code()));
  EXPECT_EQ(game.waiting(), 2);
  game.send();
  EXPECT_EQ(game.asTheServerHasThem(), fmt::format("[{}][]", second->Code()));
  EXPECT_EQ(game.waiting(), 0);
}
