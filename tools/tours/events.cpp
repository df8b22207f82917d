// Missions, events and the season pass, as a new player finds them in the lobby. From the first scene on this only
// taps.
#include "app/texts/locale.h"
#include "engine/visible.h"
#include "events/pass/star_pass_control.h"
#include "net/time_control.h"
#include "tools/tours/performer.h"
#include "tools/tours/result_walk.h"

namespace {

using namespace std::chrono_literals;

using enum SCENE_TYPE;

// Holds the moves that the functions below share. Most of them expect to begin in the hub and lead
// back to it, so that they can follow one another.
struct EventsWalk : SignedInWalk {
  using SignedInWalk::SignedInWalk;

  void stop(const std::string& name) { game.stop(name); }
  void onAll(const std::string& name) {
    onAllScreens([&](const std::string& width) { stop(name + " " + width); });
  }
  // A dump that isn't empty means the button is there. Open popups must be gone as well, since
  // they would take the taps meant for the hub.
  bool isHubWhole() { return !game.dump("LobbyScene/btnReady").empty() && Popup::OpenCount() == 0; }
  void toHub() {
    reachHub();
    await("the hub", [this] { return isHubWhole(); });
    game.run(0.5);
  }
  // The path is centred on the first visible object of that name. In a list 800 wide, -0.8 moves
  // the finger from 320 right of the middle to 320 left of it. The run afterwards lets the list
  // come to rest.
  void drag(const std::string& list, Vec2 by) {  // in parts of its size; up and to the right
    for (auto& seen : visibleObjects()) {
      if (seen.object->name != list) continue;
      auto& place = *seen.place;
      Vec2 middle{place.x + place.width / 2, place.y + place.height / 2};
      Vec2 half{place.width * by.x / 2, place.height * by.y / 2};
      game.drag(middle - half, middle + half);
      return game.run(1.5);
    }
    throw std::runtime_error("there is no list " + list);
  }
  void close(const std::string& popup) {
    tap(popup + "/btnX");
    game.run(0.6);
  }
  // Leaves two popups open, the pass and the banner list below it, so a caller who wants the hub
  // must close both.
  void openPass(const std::string& name) {  // the first of those that run
    tap("LobbyScene/starPassButtonObj");
    awaitObject("Popup_Starpass_banner");
    game.run(1);
    stop(name);
    tap("Popup_Starpass_banner/list/viewport/content/0/open");
    awaitObject("Popup_StarPass");
    game.run(1);
  }
  void takeRewards(const std::string& popup) {  // until it is back
    // Gives the first reward popup time to open. Without it the awaited popup could still be in
    // front, and the method would return too early.
    game.run(0.5);
    // The condition runs the game for 0.2 s and is then true, so the loop ends only by the return
    // or, after 30 s, by the exception.
    for (double end = Time::now() + 30; game.run(0.2), true;) {
      if (Time::now() > end) throw std::runtime_error("the rewards don't end before " + popup);
      auto front = Popup::Focused();
      // The popup must be in front with no loading under way, as an answer still on its way could
      // bring more rewards. Whatever else is in front gets closed below.
      if (front && front->object()->name == popup && !LoadingIndicator::IsActive()) return;
      closePopup();
    }
  }
};

// Tab 0 is the one that opens by itself, so the loop begins with 1.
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
  walk.tap("Popup_Mission/events/viewport/content/0/open");  // the newcomers' event, which opens step by step
  walk.awaitObject("Popup_MissionEvent_Detail");
  walk.game.run(1);
  walk.stop("newcomers");
  walk.tap("Popup_MissionEvent_Detail/tabScroll/viewport/content/2");
  walk.game.run(0.6);
  walk.stop("newcomers, a locked tab");
  walk.tap("Popup_MissionEvent_Detail/btnBack");
  walk.game.run(0.6);
  walk.close("Popup_Mission");
}

// "Go" leads to the song. Once it is played, the reward waits.
void DoAMission(EventsWalk& walk) {
  // Builds the path of a button in a row of the mission list; place 0 is the top row.
  auto row = [](int place, const char* button) {
    return fmt::format("Popup_Mission/missions/viewport/content/{}/{}", place, button);
  };
  walk.tap("LobbyScene/missions");
  walk.tap(row(0, "Go"));
  walk.awaitSongs();
  walk.stop("where the mission leads");
  walk.startChosenSong();
  walk.reach(Ingame, 300);
  // The scene can be there before its view, so the instance is tested before its state is read.
  // The performer starts only with the play running.
  walk.await("the play",
             [] { return IngameView::Instance && IngameView::Instance->State == IngameView::STATE::Running; });
  Performer(walk.game).Play();
  walk.reach(Result, 60);
  FinishResult(walk);
  walk.tap("btnLobby");  // the league first tells who was passed
  // Each look first closes a popup and then tests the scene, so that the league's messages can't
  // hold up the way to the lobby.
  walk.await("the lobby", [&] { return walk.closePopup(), SceneControl::SceneId() == Lobby; }, 60);
  walk.toHub();
  walk.stop("hub, a reward waits");
  walk.tap("LobbyScene/missions");
  walk.awaitObject(row(0, "Receipt"));
  walk.stop("missions, a reward waits");
  walk.tap(row(0, "Receipt"));
  walk.takeRewards("Popup_Mission");
  walk.stop("missions, the reward was taken");
  // The top row must have changed once its reward was taken. If it still offers a receipt, the
  // list wasn't sorted anew or the reward wasn't booked.
  if (!walk.game.dump(row(0, "Receipt")).empty())
    throw std::runtime_error("the mission whose reward was taken stays first");
  walk.close("Popup_Mission");
}

void FollowTheNavigator(EventsWalk& walk) {
  walk.tap("LobbyScene/missionNavi/goBtnObj");
  walk.awaitSongs();
  // No song is played here, so the way back leads straight through SceneControl.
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
  walk.drag("tabScroll", {-0.8, 0});  // the last tab lies beyond the edge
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

// The order matters: the free item and a mission's reward come first, then the bought tiers, then
// the premium pass, and only then is all the rest received at once.
void SeePass(EventsWalk& walk) {
  walk.tap("LobbyScene/left/arrow");
  walk.openPass("passes");
  walk.onAll("pass");
  walk.drag("scroller", {0, 0.5});
  walk.stop("pass, further down");
  // Three drags of 0.8 undo the one of 0.5 with room to spare, so the list is back at its top,
  // where the item of the first tier can be tapped.
  for (int i = 0; i < 3; i++) walk.drag("scroller", {0, -0.8});
  walk.tap("Popup_StarPass/scroller/Container/0/freeItem");
  walk.takeRewards("Popup_StarPass");
  walk.tap("Popup_StarPass/tabs/1");
  walk.tap("Popup_StarPass/missionView/content/1/Receipt");  // the first cards have done it
  walk.takeRewards("Popup_StarPass");
  // The second call catches popups that come after the pass was already back in front. With none
  // left it returns after about 0.7 s.
  walk.takeRewards("Popup_StarPass");
  walk.game.run(0.6);
  walk.stop("pass, its missions");
  walk.tap("Popup_StarPass/tabs/0");
  walk.tap("Popup_StarPass/tierBuyBtn");
  // The choice begins with one tier, so two taps make three.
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
  walk.tap("Popup_StarPass/receiveAllBtn");
  walk.takeRewards("Popup_StarPass");
  walk.stop("pass, all is taken");
  walk.close("Popup_StarPass");
  walk.close("Popup_Starpass_banner");

  walk.inKorean([&walk] {
    walk.openPass("passes, Korean");
    walk.stop("pass, Korean");
    walk.tap("Popup_StarPass/tabs/1");
    walk.game.run(0.6);
    walk.stop("pass, its missions, Korean");
    walk.close("Popup_StarPass");
    walk.close("Popup_Starpass_banner");
  });
}

// With the pass open: midnight, then its last second. After some days the next one begins by itself.
void OutliveThePass(EventsWalk& walk) {
  auto isOnSale = [&] { return !walk.game.dump("LobbyScene/starPassButtonObj").empty(); };
  auto read = [&](const std::string& name) {
    walk.awaitObject("Popup_Notice_1Btn");
    walk.stop(name);
    walk.tap("Popup_Notice_1Btn/btnOk");
  };
  walk.openPass("passes");
  auto now = TimeControl::CurrentTime();
  // Goes to two seconds before midnight, so that the day changes while the game runs. At 15:30:00
  // the clock moves on by 8 h 29 min 58 s, to 23:59:58.
  walk.moveClock(now.Date() + 24h - 2s - now);
  read("a new day");
  walk.takeRewards("Popup_StarPass");
  walk.stop("pass, the next day");
  // The current time is read anew, because the steps since the last move have taken some of it.
  walk.moveClock(StarPassControl::DisplayData()->GetData()->DisplayPassEventTerm().EndAt() - 2s -
                 TimeControl::CurrentTime());
  // The jump raises two notices, and they are answered in this order: first that the last day has
  // come, then that the pass has ended.
  read("the last day");
  read("the pass is over");
  // Nothing is closed by hand here: the popups of the pass have to go by themselves before the hub
  // counts as whole.
  walk.await("the hub", [&] { return walk.isHubWhole(); });
  walk.game.run(1);
  walk.stop("hub without a pass");
  if (isOnSale()) throw std::runtime_error("the button of the pass stays");
  walk.moveClock(StarPassControl::RefreshTime() - 2s - TimeControl::CurrentTime());
  walk.await("the next pass", isOnSale);
  walk.openPass("the next pass");
}

void WalkEvents(Headless& game) {
  {
    EventsWalk walk(game);
    walk.signIn();
    walk.stop("hub");
    SeeMissions(walk);
    SeeEvents(walk);
    DoAMission(walk);
    FollowTheNavigator(walk);
    SeePass(walk);
    // Comes last among the steps because it moves the clock by days, which would change what the
    // others find.
    OutliveThePass(walk);
    walk.expectSameWallet();
    walk.expectFilledPorts(
        {"MissionAssist_", "EventManagementControl_", "EventMissionAssist_", "StarPassControl_", "StarPassAssist_"});
  }
  // The block above has ended the walk, so its destructor has run before the user's data is
  // closed.
  UserControl::Close();
}

const Tour tour{"events", WalkEvents};

}  // namespace
