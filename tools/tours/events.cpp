// Missions, events and the season pass, as a new player finds them in the lobby. From the first scene on this only
// taps.
#include "app/texts/locale.h"
#include "events/pass/star_pass_control.h"
#include "net/time_control.h"
#include "tools/tours/signed_in_walk.h"

namespace {

using enum SCENE_TYPE;

struct EventsWalk : SignedInWalk {
  using SignedInWalk::SignedInWalk;

  void stop(const std::string& name) { game.stop(name); }
  void onAll(const std::string& name) {
    onAllScreens([&](const std::string& width) { stop(name + " " + width); });
  }
  bool isHubWhole() { return !game.dump("LobbyScene/btnReady").empty() && Popup::OpenCount() == 0; }
  void toHub() {
    reachHub();
    await("the hub", [this] { return isHubWhole(); });
    game.run(0.5);
  }
  void close(const std::string& popup) {
    tap(popup + "/btnX");
    game.run(0.6);
  }
  void takeRewards(const std::string& popup) {  // until it is back
    game.run(0.5);
    for (double end = Time::now() + 30; game.run(0.2), true;) {
      if (Time::now() > end) throw std::runtime_error("the rewards don't end before " + popup);
      auto front = Popup::Focused();
      if (front && front->object()->name == popup && !LoadingIndicator::IsActive()) return;
      closePopup();
    }
  }
};

void SeeMissions(EventsWalk& walk) {
  walk.tap("LobbyScene/missions");
  walk.awaitObject("Popup_Mission");
  walk.game.run(1);
  walk.onAll("missions");
  for (int tab = 1; tab < 4; tab++) {
    walk.tap(fmt::format("Popup_Mission/tabs/{}", tab));
    walk.game.run(0.6);
    walk.stop(fmt::format("missions, tab {}", tab));
  }
  walk.close("Popup_Mission");
}

// "Go" leads to the song; once it is played, its reward waits.
void DoAMission(EventsWalk& walk) {
  walk.tap("LobbyScene/missions");
  walk.tap("Popup_Mission/missions/viewport/content/0/Go");
  walk.awaitSongs();
  walk.stop("where the mission leads");
  SceneControl::OpenScene(Lobby);
  walk.toHub();
}

void SeeEvents(EventsWalk& walk) {
  walk.tap("LobbyScene/events");
  walk.awaitObject("Popup_MissionEvent");
  walk.game.run(1);
  walk.onAll("events");
  walk.tap("Popup_MissionEvent/Container/1/item/open");
  walk.awaitObject("Popup_MissionEvent_Detail");
  walk.game.run(1);
  walk.onAll("event");
  walk.tap("Popup_MissionEvent_Detail/tabScroll/viewport/content/2");
  walk.game.run(0.6);
  walk.stop("event, a group");
  walk.game.drag({900, 386}, {300, 386});  // the last tab lies beyond the edge
  walk.game.run(1);
  walk.tap("Popup_MissionEvent_Detail/tabScroll/viewport/content/4");
  walk.game.run(0.6);
  walk.stop("event, about");
  walk.tap("Popup_MissionEvent_Detail/btnDetail");
  walk.awaitObject("Popup_Notice_1Btn");
  walk.stop("event, help");
  walk.tap("Popup_Notice_1Btn/btnOk");
  walk.tap("Popup_MissionEvent_Detail/btnBack");
  walk.game.run(0.6);
  walk.close("Popup_MissionEvent");
}

void SeePass(EventsWalk& walk) {
  walk.toHub();
  walk.tap("LobbyScene/left/arrow");
  walk.tap("LobbyScene/starPassButtonObj");
  walk.awaitObject("Popup_Starpass_banner");
  walk.game.run(1);
  walk.stop("passes");
  walk.tap("Popup_Starpass_banner/list/viewport/content/0/open");
  walk.awaitObject("Popup_StarPass");
  walk.game.run(1);
  walk.onAll("pass");
  walk.tap("Popup_StarPass/receiveAllBtn");
  walk.takeRewards("Popup_StarPass");
  walk.tap("Popup_StarPass/tabs/1");
  walk.game.run(0.6);
  walk.stop("pass, its missions");
  walk.tap("Popup_StarPass/tabs/0");
  walk.tap("Popup_StarPass/tierBuyBtn");
  for (int i = 0; i < 2; i++) walk.tap("Popup_StarPassTier_Buy/BtnNext");
  walk.game.run(0.6);
  walk.stop("pass, three tiers");
  walk.tap("Popup_StarPassTier_Buy/btnBuy");
  walk.tap("Popup_Notice_2Btn/btnOk");
  walk.takeRewards("Popup_StarPass");
  walk.tap("Popup_StarPass/passBuyBtn");
  walk.awaitObject("Popup_StarPass_Buy");
  walk.game.run(1);
  walk.stop("premium pass");
  walk.tap("Popup_StarPass_Buy/btnBuy");
  walk.tap("Purchase/Pay");
  walk.takeRewards("Popup_StarPass");
  walk.game.run(1);
  walk.stop("pass, with the premium pass");
}

void WalkEvents(Headless& game) {
  {
    EventsWalk walk(game);
    walk.signIn();
    walk.stop("hub");
    SeeMissions(walk);
    SeeEvents(walk);
    DoAMission(walk);
    SeePass(walk);
    walk.expectFilledPorts(
        {"MissionAssist_", "EventManagementControl_", "EventMissionAssist_", "StarPassControl_", "StarPassAssist_"});
  }
  UserControl::Close();
}

const Tour tour{"events", WalkEvents};

}  // namespace
