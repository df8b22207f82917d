// A new player looks into the book of live themes: pages through it, opens a card, equips it, and shows it on the
// stage.
#include "themes/live_theme_control.h"
#include "tools/tours/signed_in_walk.h"

namespace {

struct ThemesWalk : SignedInWalk {
  using SignedInWalk::SignedInWalk;

  void settle() {
    game.run(0.3);
    await("the end of a wait", [] { return !LoadingIndicator::IsActive() && !Wait::IsActive(); });
    game.run(0.7);
  }
  void touch(std::initializer_list<const char*> paths) {
    for (auto path : paths) {
      tap(path);
      settle();
    }
  }
  void show(const char* path, const std::string& picture) {
    touch({path});
    game.stop(picture);
  }
  void stopOnAllScreens(const std::string& picture) {
    onAllScreens([&](const std::string& width) { game.stop(width == "1136" ? picture : picture + " " + width); });
  }

  void openBook() {
    touch({"LobbyScene/collection"});
    game.stop("collections");
    tap("Popup_MyCollection_Index/btnLiveThemeBook");
    reach(SCENE_TYPE::LiveThemeBook);
    settle();
    stopOnAllScreens("the book");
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
    walk.touch({"titleArea/back"});
    walk.reach(SCENE_TYPE::Lobby);
    walk.settle();
    game.stop("the lobby shows the leader");
    walk.expectFilledPorts({"LiveTheme"});
  }
  UserControl::Close();
}

Tour tour{"themes", WalkThemes};

}  // namespace
