// A player with a past looks for a song: by order, by group and by heart, and begins to play.
#include "leagues/vimbrel/vimbrel_league_control.h"
#include "login/login_control.h"
#include "music/music_contents_data_control.h"
#include "music/music_control.h"
#include "music/screens/select_music_view.h"
#include "stage/game_control.h"
#include "tools/demo/past.h"
#include "tools/tours/signed_in_walk.h"

namespace {

using enum SCENE_TYPE;

struct MusicWalk : SignedInWalk {
  using SignedInWalk::SignedInWalk;

  void becomeExperienced() {
    signIn();
    server.run([](standin::World& world) { demo::givePast(world, *world.players.find(UserControl::ObjectID())); });
    bool isBack = false;
    LoginControl::LoginAuto([&](auto&&...) { isBack = true; });
    await("the player's past", [&] { return isBack; });
  }

  void openSongs(SCENE_TYPE screen = SelectMusic) {
    SceneControl::OpenScene(screen);
    reach(screen);
    game.run(2);
  }
  void showSongs(SCENE_TYPE screen, const std::string& name) {  // at several sizes
    for (auto [width, height] : {
             std::pair(1560, 720), {1024, 768},
               {1136, 640}
    }) {
      game.setScreen(width, height);
      game.run(1.5);
      openSongs(screen);
      game.stop(name + " " + std::to_string(width));
    }
  }

  // Around its release or a singer's birthday a song gives more.
  void showBonus() {
    awaitSongs();
    auto& songs = MusicControl::DisplayList();
    auto place = std::ranges::find_if(songs, [](auto& song) { return song->CheckAnniversary().IsBirthdayBonus(); }) -
                 songs.begin();
    SceneControl::SceneObject()->get<SelectMusicView>()->slotView->JumpToDataIndex(int32_t(place), false);
    game.run(0.3);
    auto cell = fmt::format("SelectMusicScene/Container/{}/", place);
    tap(cell + "anniversary");
    game.run(0.5);
    game.stop("bonus");
    tap("Popup_Anniversary/btnOk");
  }

  void openInformation(bool hasContents) {
    auto& songs = MusicControl::DisplayList();
    auto fits = [=](auto& song) { return MusicContentsDataControl::IsContentsOn(song->Code()) == hasContents; };
    auto place = std::ranges::find_if(songs, fits) - songs.begin();
    SceneControl::SceneObject()->get<SelectMusicView>()->slotView->JumpToDataIndex(int32_t(place), false);
    game.run(0.3);
    tap(fmt::format("SelectMusicScene/Container/{}/info", place));
  }
  void showContents() {
    openInformation(false);
    game.run(0.5);
    game.stop("information");
    tap("Popup_MusicInfo_Old/btnOk");
    openInformation(true);
    awaitObject("Popup_MusicInfo");
    game.run(0.5);
    game.stop("contents");
    tap("Popup_MusicInfo/Container/0/4");
    game.run(0.5);
    game.stop("content");
    tap(Popup::Focused()->object()->name + "/btnOk");
    watch("Popup_MusicInfo/Container/0/4", "picture");
    tap("Popup_MusicInfo/tabs/1");
    tap("Popup_MusicInfo/Container/0/0");
    tap(Popup::Focused()->object()->name + "/btnOk");
    watch("Popup_MusicInfo/Container/0/0", "video");
    tap("Popup_MusicInfo/btnOk");
  }
  void watch(const std::string& content, const std::string& name) {  // its file is fetched first
    tap(content);
    for (auto popup : {"Popup_Notice_2Btn", "Popup_Gauge"}) tap(std::string(popup) + "/btnOk");
    awaitObject("Popup_MusicInfo_ContentView");
    game.run(1);
    game.stop(name);
    tap("Popup_MusicInfo_ContentView/btnX");
  }

  void showRecords() {
    tap("SelectMusicScene/first");
    awaitSongs();
    tap("SelectMusicScene/Container/0/face");
    tap("SelectMusicScene/btnRecord");
    awaitObject("Popup_MyRecord");
    game.run(0.5);
    game.stop("my records");
    tap("Popup_MyRecord/leftButton");
    game.run(0.5);
    game.stop("last year");
    tap("Popup_MyRecord/rewardButton");
    game.run(0.5);
    game.stop("rewards of the month");
    tap("Popup_MyRecord/worldRecordButton");
    awaitObject("Popup_MyRecord_WorldRecord");
    game.run(1);
    game.stop("world record");
    tap("Popup_MyRecord_WorldRecord/Container/1/cards");
    game.stop("cards of a record");
    tap("Popup_MyRecord_WorldRecord/rewardButton");
    game.stop("rewards of the season");
    tap("Popup_MyRecord_WorldRecord/leftButton");
    game.run(1);
    game.stop("rewards of the season before");
    tap("Popup_MyRecord_WorldRecord/recordListButton");
    game.stop("season before");
    tap("Popup_MyRecord_WorldRecord/allClose");
  }

  void chooseOrder() {
    tap("SelectMusicScene/sort");
    game.stop("orders");
    tap("SelectMusicScene/sort/options/1");
    game.run(0.5);
    game.stop("order of songs");
    tap("Popup_FavoriteMusic/tab1");
    tap("Popup_FavoriteMusic/albumContents/1");
    game.run(2);
    game.stop("groups");
  }
  void chooseSongs() {
    tap("SelectMusicScene/sort");
    tap("SelectMusicScene/sort/options/1");
    tap("Popup_FavoriteMusic/tab2");
    tap("Popup_FavoriteMusic/musicContents/3");
    awaitSongs();
    game.stop("new songs");
  }
};

// A song for each day, and another one for diamonds.
void WalkWeek(MusicWalk& walk) {
  GameControl::LeagueMode = GameControl::LEAGUE_TYPE::Vimbrel;
  walk.showSongs(SelectMusicStar, "songs of the week");
  walk.game.run(2);
  auto today = VimbrelLeagueControl::LeagueMusics()->Today();
  walk.tap(fmt::format("SelectMusicStarScene/Container/{}/changeMusic", today - 1));
  walk.game.stop("another song");
  walk.tap("Popup_Change_Music/btnChange");
  walk.game.run(1);
  walk.game.stop("another song, changed");
  walk.tap("Popup_Change_Music/btnOk");
  GameControl::LeagueMode = GameControl::LEAGUE_TYPE::Weekly;
}

void WalkMusic(Headless& game) {
  {
    MusicWalk walk(game);
    walk.becomeExperienced();
    walk.showSongs(SelectMusic, "songs");
    walk.showBonus();
    walk.showContents();
    walk.showRecords();
    walk.chooseOrder();
    walk.chooseSongs();
    WalkWeek(walk);
    walk.openSongs();
    walk.playSong("normal");
    game.stop("loading");
  }
  UserControl::Close();
}

Tour tour{"music", WalkMusic};

}  // namespace
