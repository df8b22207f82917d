// The hub, as a new player finds it after the title, and everything that its buttons lead to. From the first scene on
// this only taps and types.
#include "app/system_control.h"
#include "app/texts/locale.h"
#include "lobby/screens/lobby_scene.h"
#include "tools/tours/profile_walk.h"

namespace {

using enum SCENE_TYPE;

struct LobbyWalk : SignedInWalk {
  using SignedInWalk::SignedInWalk;
  std::string screen = " 1136";  // in the names of the pictures

  void stop(const std::string& name) { game.stop(name + screen); }
  void tapHub(const std::string& button) { tap("LobbyScene/" + button); }
  bool isHubWhole() { return !game.dump("LobbyScene/btnReady").empty() && Popup::OpenCount() == 0; }

  // --- The hub itself

  void onThisScreen(int width, int height, const char* language = "") {
    screen = fmt::format(" {}{}", width, language);
    game.setScreen(width, height);
    game.run(1);
    stop("hub");
    tapHub("left/arrow");
    tapHub("right/arrow");
    stop("hub, menus open");
    tapHub("left/arrow");
    tapHub("right/arrow");
  }
  void showKorean() {
    inKorean([this] {
      comeBackFrom("inventory", Inventory);
      onThisScreen(1136, 640, " Korean");
    });
    comeBackFrom("inventory", Inventory);
  }
  void watch() {
    screen = "";
    game.run(2.3);
    stop("the next background comes");
    game.run(3);
    stop("the next background and the next news");
    tapHub("myLobby");
    game.run(1);
    stop("without the overlay");
    tapHub("myLobby");
    game.run(1.5);
    stop("with it again");
  }

  // The second page leads to the board.
  void readNews() {
    await("the second page of the news", [this] {
      try {
        return game.tap("newsView/Container/1"), true;
      } catch (const std::exception&) {  // it isn't there yet
        return false;
      }
    });
    awaitObject("Popup_EventBanners");
    game.run(1);
    stop("board");
    game.back();
    await("the hub", [this] { return isHubWhole(); });
  }

  // --- Its buttons

  void comeBackFrom(const std::string& button, SCENE_TYPE scene) {
    tapHub(button);
    reach(scene);
    game.run(0.5);
    SceneControl::OpenScene(Lobby);
    reachHub();
  }
  void comeBackFromPopup(const std::string& button, const std::string& popup) {
    tapHub(button);
    awaitObject(popup);
    game.run(0.6);
    stop(popup);
    game.back();
    await("the hub", [&] { return isHubWhole(); });
    game.run(0.5);
  }
  // Nothing is due there, or another folder's popups open; they close with the back key.
  void comeBackFromAnything(const std::string& button) {
    tapHub(button);
    for (double end = Time::now() + 30; game.run(1), !isHubWhole();) {
      if (Time::now() > end) throw std::runtime_error("nothing leads back from " + button);
      if (Popup::OpenCount() > 0 && !LoadingIndicator::IsActive()) game.back();
    }
    game.run(0.5);
  }
  void comeBackFromAR() {  // which is downloaded first: the films, then the pictures
    tapHub("arButtonObj");
    for (int i = 0; i < 2; ++i) {
      tap("Popup_Notice_2Btn/btnOk");
      tap("Popup_Gauge/btnOk", 120);
    }
    reach(AR);
    game.run(0.5);
    SceneControl::OpenScene(Lobby);
    reachHub();
  }
  void visitAll() {
    comeBackFrom("btnReady", SelectMusic);
    comeBackFromPopup("collection", "Popup_MyCollection_Index");
    comeBackFromPopup("mailbox", "Popup_Message_List");
    for (auto button : {"events", "missions", "store"}) comeBackFromAnything(button);
    tapHub("left/arrow");
    tapHub("right/arrow");
    comeBackFromPopup("eventBannerObj", "Popup_EventBanners");
    for (auto button : {"leagueButtonObj", "starRewardInfo", "weeklyRewardInfo", "backgrounds"})
      comeBackFromAnything(button);
    comeBackFromPopup("starLeagueInfo", "Popup_Notice_1Btn");
    comeBackFromPopup("edit", "Popup_MyLobby_Config");
    comeBackFrom("liveThemes", LiveThemeBook);
    comeBackFromAR();
    stop("hub again, its menus as they were");
  }

  void startAgain() {  // the same player comes back
    SystemControl::Reset();
    await("a new start", [] { return SceneControl::SceneId() != Lobby; });
    reachHub();
    stop("after a restart");
  }
};

void WalkLobby(Headless& game) {
  {
    LobbyWalk walk(game);
    walk.signIn();
    walk.onThisScreen(1560, 720);
    walk.onThisScreen(1024, 768);
    walk.onThisScreen(1136, 640);
    walk.showKorean();
    walk.watch();
    walk.readNews();
    walk.visitAll();
    ProfileWalk(walk).run();
    walk.startAgain();
    walk.expectFilledPorts({"LobbyView_", "MyLobbyAssist_", "LobbyBgDataControl_", "EventBannersAssist_", "InfoAssist_",
                            "ProfileControl_"});
  }
  UserControl::Close();
}

Tour tour{"lobby", WalkLobby};

}  // namespace
