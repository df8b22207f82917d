// A new player looks into the book of live themes: pages through it, opens a card, equips it, and views it. Then buys
// the rest of a theme, and plays before it.
#include "app/texts/locale.h"
#include "music/music_control.h"
#include "music/screens/select_music_view.h"
#include "themes/live_theme_control.h"
#include "tools/tours/performer.h"
#include "tools/tours/store_walk.h"

namespace {

struct ThemesWalk : StoreWalk {
  using StoreWalk::StoreWalk;

  void stopOnAllScreens(const std::string& picture) {
    onAllScreens([&](const std::string& width) { game.stop(width == "1136" ? picture : picture + " " + width); });
  }

  void openBook(const std::string& language = "") {
    touch({"LobbyScene/collection"});
    game.stop("collections" + language);
    tap("Popup_MyCollection_Index/btnLiveThemeBook");
    reach(SCENE_TYPE::LiveThemeBook);
    settle();
    stopOnAllScreens("the book" + language);
  }
  void leaveBook() {
    touch({"titleArea/back"});
    reachHub();
    settle();
  }
  void readInKorean() {
    inKorean([this] {
      openBook(", Korean");
      show("Container/0/rightItem/cardArea/0", "a card, Korean");
      touch({"titleArea/back"});
      leaveBook();
    });
  }

  void turnPages() {
    show("rightButton", "more themes");
    show("rightButton", "an empty page");
    touch({"selectGroupButton"});
    game.stop("which group");
    touch({"Popup_ChangeGroup/itemBase/1", "Popup_SelectSubGroup/itemBase/0"});
    game.stop("themes of a group");
    touch({"selectGroupButton", "Popup_ChangeGroup/itemBase/0"});
  }

  void chooseLeader() {
    show("Container/0/leftItem/leaderButton", "another leader?");
    touch({"Popup_Notice_2Btn/btnOk"});
    game.stop("the first theme leads");
    touch({"Container/0/rightItem/leaderButton", "Popup_Notice_2Btn/btnOk"});
  }

  void openCard() {
    touch({"Container/0/rightItem/cardArea/0"});
    stopOnAllScreens("a card");
    show("liveThemeToggle/turnOn", "equipped");
    show("backgroundToggle/turnOn", "behind plays");
    show("myCardButton", "my cards");
    touch({"Popup_LiveTheme_PreviewMyCards/btnOk"});
    show("backgroundTextPlace/show", "the background");
    touch({"Popup_LiveTheme_MusicPlayBG/btnX"});
    show("Container/0/rightItem/cardArea/4", "a missing card");
    touch({"titleArea/back"});
    show("Container/0/leftItem/cardArea/0", "before a video");
  }

  void view() {
    touch({"liveModeButton"});
    game.stop("how large it is");
    touch({"Popup_Notice_2Btn/btnOk"});
    awaitObject("Popup_Gauge/btnOk", 60);
    touch({"Popup_Gauge/btnOk"});
    awaitObject("Popup_LiveTheme");
    settle();
    stopOnAllScreens("the viewer");
    game.drag({500, 300}, {640, 300}, 0.2);
    game.run(0.4);
    game.stop("it spins");
    touch({"btnRotateReset", "Popup_LiveTheme/btnX", "titleArea/back"});

    touch({"Container/0/rightItem/cardArea/0", "liveModeButton"});
    settle();
    tap("landscape/soundButton");
    game.stop("its sound");
    game.run(4);
    tap("landscape/videoButton");
    game.run(0.5);
    game.stop("its video");
    game.run(4);
    show("cardArea/place1/1", "another member");
    show("btnPortrait", "upright");
    touch({"btnLandscape", "Popup_LiveTheme/btnX", "titleArea/back"});
  }

  // The package holds two cards that the player has.
  void buyTheRest() {
    constexpr int16_t theme = 1, package = 7;
    touch({"Container/0/leftItem/cardArea/4"});
    tap("storeButton");
    awaitStore();
    openGroup(1);
    openMenu(102);
    buy(package);
    awaitObject("Popup_Notice_2Btn/btnOk");
    game.stop("two of its cards are owned");
    tap("Popup_Notice_2Btn/btnOk");
    tap("Purchase/Pay");
    answerAll("the rest of a theme");
    leaveStore();
    game.stop("the whole theme");
    for (auto& card : LiveThemeControl::FindToLiveThemeItem(theme)->ThemeCardItemList)
      if (!card->isHave || card->soundState != LiveThemeItemState::ON)
        throw std::runtime_error(fmt::format("card {} didn't come with its package", card->CardID()));
  }

  void viewFromTheLobby() {
    game.stop("the lobby shows the leader");
    touch({"LobbyScene/cardArea/0"});
    while (game.dump("Popup_LiveTheme").empty()) closePopup(), game.run(0.3);  // new sounds and videos come first
    settle();
    game.stop("viewed from the lobby");
    touch({"Popup_LiveTheme/btnX"});
  }

  void playBeforeIt() {
    constexpr int32_t ofTheGroup = 1;
    tap("LobbyScene/btnReady");
    awaitSongs();
    auto& songs = MusicControl::DisplayList();
    auto place = std::ranges::find(songs, ofTheGroup, &Song::GroupCode) - songs.begin();
    SceneControl::SceneObject()->get<SelectMusicView>()->slotView->JumpToDataIndex(int32_t(place), false);
    game.run(1);
    startSong(place);
    await("the loading", [] { return SceneControl::SceneId() == SCENE_TYPE::IngameLoading; });
    game.run(1);
    game.stop("a play is loaded");
    await(
        "the play", [] { return IngameView::Instance && IngameView::Instance->State == IngameView::STATE::Running; },
        300);
    auto isEquippedShown = [&] { return !game.dump("cards/front/TierLiveTheme").empty(); };
    for (double second = 4; !isEquippedShown(); second += 2) {  // its turn comes
      if (second > 60) throw std::runtime_error("the equipped card doesn't play");
      Performer(game).Play(second);
    }
    game.stop("a play before the theme");
  }
};

void WalkThemes(Headless& game) {
  {
    ThemesWalk walk(game);
    walk.signIn();
    walk.openBook();
    walk.turnPages();
    walk.chooseLeader();
    walk.openCard();
    walk.view();
    walk.buyTheRest();
    walk.leaveBook();
    walk.viewFromTheLobby();
    walk.readInKorean();
    walk.playBeforeIt();
    walk.expectFilledPorts({"LiveTheme"});
    if (!game.errors().empty()) throw std::runtime_error("the log has an error: " + game.errors().front());
  }
  UserControl::Close();
}

Tour tour{"themes", WalkThemes};

}  // namespace
