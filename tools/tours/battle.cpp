// A new player finds an opponent, fights, sees the verdict, and fights once more against somebody who leaves. At the
// end the season is over.
#include "server/battle/battle.h"

#include "app/texts/locale.h"
#include "battle/net/pvp_game_server.h"
#include "battle/play/protocol_control.h"
#include "net/time_control.h"
#include "stage/game_control.h"
#include "tools/tours/performer.h"
#include "tools/tours/signed_in_walk.h"
#include "wallet/user_wallet.h"

namespace {

constexpr double patience = 300;  // threads open the song and the pictures, and frames without a display don't wait

// Holds the steps of the tour as methods that rely on where the one before has left the game:
// lookAround leaves the battle popup open for findOpponent, which ends in the loading scene for
// load, which ends in a running play. WalkBattle sets their order.
struct BattleWalk : SignedInWalk {
  using SignedInWalk::SignedInWalk;

  // Hands an instruction to the battle of the test server. WalkBattle gives it before the search
  // it is meant for.
  void order(const std::string& text) {
    server.run([&](auto& world) { world.battle->order(text); });
  }
  void showEverywhere(const std::string& name) {
    onAllScreens([&](const std::string& width) { game.stop(fmt::format("{} {}", name, width)); });
  }
  void press(const std::string& button) {  // once nothing lies over it
    awaitObject(button, patience);
    await("nothing over " + button, [] { return !LoadingIndicator::IsActive() && !Wait::IsActive(); });
    game.tap(button);
    game.run(0.4);
  }
  // The condition also acts: a check that doesn't find the object closes the focused popup, at
  // most one each time. The object is looked for first, or the awaited popup would itself be
  // closed. The battle popup and the waiting line are spared by exact name, because the search for
  // an opponent goes on under them.
  void closeUntil(const std::string& object) {  // whatever the game tells before it
    await(
        object,
        [&] {
          if (!game.dump(object).empty()) return true;
          auto popup = Popup::Focused();
          if (popup && popup->object()->name != "Popup_MusicBattle" &&
              popup->object()->name != "Popup_MusicBattle_MatchingWait")
            closePopup();
          return false;
        },
        patience);
    game.run(1);
  }

  void openBattle() {
    press("musicBattleObj");
    awaitObject("Popup_MusicBattle/btnStart", patience);
    game.run(1);
  }
  // Ends with the battle popup open again, as findOpponent needs its start button.
  void lookAround() {
    press("right/arrow");
    openBattle();
    showEverywhere("battle");
    press("Popup_MusicBattle/btnMusicListButton");
    game.stop("songs");
    press("Popup_MusicBattle/btnMyButton");
    press("Popup_MusicBattle/btnReward");
    awaitObject("Popup_MusicBattle_Reward");
    game.stop("rewards");
    game.drag({300, 160}, {300, 420});
    game.run(1);
    game.stop("rewards, the last ones");
    press("Popup_MusicBattle_Reward/btnX");
    press("Popup_MusicBattle/helpButton");
    awaitObject("Popup_Guide");
    game.stop("help");
    press("Popup_Guide/btnX");
    press("Popup_MusicBattle/btnX");
    // The popup is closed before the language changes and opened inside, so that it is built with
    // Korean texts, then closed again before the language goes back.
    inKorean([this] {
      openBattle();
      game.stop("battle, Korean");
      press("Popup_MusicBattle/btnX");
    });
    openBattle();
  }

  // Needs the battle popup open. With asksToCancel it opens the question about cancelling and goes
  // back to matching, so the search still leads to an opponent.
  void findOpponent(bool asksToCancel) {
    press("Popup_MusicBattle/btnStart");
    closeUntil("Popup_MusicBattle_Matching");
    game.stop("matching");
    if (asksToCancel) {
      press("Popup_MusicBattle_Matching/btnReadyToCancel");
      game.stop("matching, cancel");
      press("Popup_MusicBattle_Matching/btnBackToMatching");
    }
    reach(SCENE_TYPE::MusicBattleLoading, patience);
  }

  void load(bool showsAll) {
    await("both players", [] { return PVPGameServer::EnemyInfo.has_value(); });
    game.run(1.2);
    if (showsAll)
      showEverywhere("versus");
    else
      game.stop("versus again");
    reach(SCENE_TYPE::Ingame, patience);
    game.run(1);
    if (showsAll) game.stop("countdown");
    // Instance is tested first, since the condition may be checked before the view exists.
    await("the play", [] { return IngameView::Instance && IngameView::Instance->State == IngameView::STATE::Running; });
  }

  // Against somebody who hides the notes, and then makes them faster. The shield takes the second one.
  void play() {
    Performer performer(game);
    // A reference, so the conditions below read the present effect and not the one at the start.
    // It holds only as long as this IngameView.
    auto& effect = IngameView::Instance->SpecialEffects.Speed;
    // Plays in steps of half a second of the song and tests the condition between them. The
    // counter counts steps, not seconds: it gives up after 91 of them, about 45 seconds of song,
    // so a missing item ends the tour with a message instead of hanging it.
    auto playUntil = [&](const std::string& what, auto condition) {
      for (int second = 0; !condition(); ++second) {
        if (second > 90 || !IngameView::Instance) throw std::runtime_error("the battle doesn't get as far as: " + what);
        performer.Play(IngameView::Instance->Sequencer->Sec() + 0.5);
      }
    };
    auto isComing = [] { return IngameMusicBattleProtocolControl::Instance->useEffectView->recieve.left > 0; };
    playUntil("an item", isComing);
    game.stop("an item comes");
    playUntil("it strikes", [&] { return effect != LaneEffects::LANE_EFFECT::NONE; });
    game.stop("hidden notes");
    // The first effect has to be over before the second item comes, or the check after the shield
    // would take the old effect for a new one.
    playUntil("it is over", [&] { return effect == LaneEffects::LANE_EFFECT::NONE; });
    showEverywhere("play");
    playUntil("another item", isComing);
    game.tap("BtnShield");
    performer.Play(IngameView::Instance->Sequencer->Sec() + 0.5);
    game.stop("the shield");
    playUntil("it has struck", [&] { return !isComing(); });
    if (effect != LaneEffects::LANE_EFFECT::NONE) throw std::runtime_error("the shield lets an item through");
    // Without a time limit, to play the rest of the song, because finish waits for the result
    // scene.
    performer.Play();
  }

  void finish(const std::string& name) {
    reach(SCENE_TYPE::MusicBattleResult, patience);
    compare();
    game.run(3.5);
    game.stop(name + ", counting");
    awaitObject("Popup_MusicBattle_Judgment", 60);
    game.run(3);
    game.stop(name + ", verdict");
    // Closes what is open at each check until no popup is left and the touch lock is gone; only
    // then can the buttons of the result be pressed.
    await(
        "the buttons",
        [this] {
          closePopup();
          return Popup::OpenCount() == 0 && game.dump("MusicBattleResultScene/touchLock").empty();
        },
        60);
  }
  // Writes both views as one line, such as "502150 480000 won", and compares the texts. Own score
  // comes first, so the server's sides[0] has to be this player. A draw reads "not won" on either
  // side and isn't told apart from a defeat.
  void compare() {  // with what the server has decided
    std::string here, there;
    for (auto* result : {&PVPGameServer::MyResult, &PVPGameServer::EnemyResult})
      here += fmt::format("{} ", (*result)->score);
    here += PVPGameServer::WinState == PVPGameServer::WIN_STATE::Win ? "won" : "not won";
    server.run([&](auto& world) {
      auto rooms = world.battle->report();
      // The last room in the report is the battle just played, which keeps the second comparison
      // from reading the first battle.
      auto& sides = *rooms.template as<Json::Array>()->back()["sides"].template as<Json::Array>();
      for (auto& side : sides) there += fmt::format("{} ", standin::numberOf(side["score"]));
      there += sides[0]["verdict"] == Json("won") ? "won" : "not won";
    });
    if (here != there) throw std::runtime_error(fmt::format("the game has {}, the server {}", here, there));
  }

  void endSeason() {
    // Moves the server's clock 21 days ahead of where it was, and the game learns of it only
    // through the request below.
    server.run([](auto& world) { world.settings.clockAheadMs += 21 * 24 * 3'600'000LL; });
    bool isKnown = false;
    TimeControl::Open([&](auto&&) { isKnown = true; });
    // The callback writes to a local variable, so the method must not go on before it has been
    // called.
    await("the new time", [&] { return isKnown; });
    // Leaves for another scene and comes back, so that the lobby is entered anew under the new
    // time and tells about the season.
    SceneControl::OpenScene(SCENE_TYPE::Inventory);
    reach(SCENE_TYPE::Inventory);
    SceneControl::OpenScene(SCENE_TYPE::Lobby);
    closeUntil("Popup_MusicBattle_Result");
    game.stop("the season's result");
    closeUntil("Popup_MusicBattle_Info");
    game.stop("a new season");
    reachHub();
  }
};

// The inner block destroys the walk before UserControl closes.
void WalkBattle(Headless& game) {
  {
    BattleWalk walk(game);
    walk.signIn();
    walk.lookAround();
    walk.order("waiting 150");
    walk.findOpponent(true);
    walk.load(true);
    walk.play();
    walk.finish("result");
    walk.showEverywhere("result");
    walk.press("skillScoreButton");
    game.stop("result, skill");

    // Ordered while the result is still on screen, ahead of the second search. This round takes
    // the short way: no question about cancelling, and one screen width for the opponents.
    walk.order("opponent leaver");
    walk.press("musicBattleButton");
    walk.awaitObject("Popup_MusicBattle_Reversal");
    game.run(1);
    game.stop("overtaken");
    walk.closeUntil("Popup_MusicBattle/btnStart");
    walk.findOpponent(false);
    walk.load(false);
    Performer(game, Performer::Skill::Mixed).Play();
    walk.finish("result alone");
    walk.press("lobbyButton");
    walk.closeUntil("LobbyScene");
    walk.reachHub();
    walk.endSeason();
    walk.expectFilledPorts({"MusicBattle"});
  }
  UserControl::Close();
}

Tour tour{"battle", WalkBattle};

}  // namespace
