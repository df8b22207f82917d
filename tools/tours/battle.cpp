// A new player finds an opponent, fights, sees the verdict, and fights once more against somebody who leaves. At the
// end the season is over.
#include "server/battle/battle.h"

#include "battle/net/pvp_game_server.h"
#include "battle/play/protocol_control.h"
#include "stage/game_control.h"
#include "tools/tours/performer.h"
#include "tools/tours/signed_in_walk.h"
#include "wallet/user_wallet.h"

namespace {

constexpr double patience = 300;  // threads open the song and the pictures, and frames without a display don't wait

struct BattleWalk : SignedInWalk {
  using SignedInWalk::SignedInWalk;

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

  void lookAround() {
    press("right/arrow");
    press("musicBattleObj");
    awaitObject("Popup_MusicBattle/btnStart", patience);
    game.run(1);
    showEverywhere("battle");
    press("Popup_MusicBattle/btnMusicListButton");
    game.stop("songs");
    press("Popup_MusicBattle/btnMyButton");
    press("Popup_MusicBattle/btnReward");
    awaitObject("Popup_MusicBattle_Reward");
    game.stop("rewards");
    press("Popup_MusicBattle_Reward/btnX");
  }

  void findOpponent(bool asksToCancel) {
    press("Popup_MusicBattle/btnStart");
    await(
        "an opponent is sought",
        [this] {
          if (!game.dump("Popup_MusicBattle_Matching").empty()) return true;
          auto popup = Popup::Focused();
          if (popup && popup->object()->name != "Popup_MusicBattle" &&
              popup->object()->name != "Popup_MusicBattle_MatchingWait")
            closePopup();
          return false;
        },
        patience);
    game.run(1);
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
    game.run(2.5);
    if (showsAll)
      showEverywhere("versus");
    else
      game.stop("versus again");
    reach(SCENE_TYPE::Ingame, patience);
  }

  void finish(const std::string& name) {
    reach(SCENE_TYPE::MusicBattleResult, patience);
    game.run(3.5);
    game.stop(name + ", counting");
    awaitObject("Popup_MusicBattle_Judgment", 60);
    game.run(3);
    game.stop(name + ", verdict");
    await(
        "the buttons",
        [this] {
          closePopup();
          return Popup::OpenCount() == 0 && game.dump("MusicBattleResultScene/touchLock").empty();
        },
        60);
  }
};

void WalkBattle(Headless& game) {
  {
    BattleWalk walk(game);
    walk.signIn();
    walk.lookAround();
    walk.order("waiting 150");
    walk.findOpponent(true);
    walk.load(true);
    game.run(1);
    game.stop("countdown");
    walk.await("the play",
               [] { return IngameView::Instance && IngameView::Instance->State == IngameView::STATE::Running; });
    Performer performer(game, Performer::Skill::Mixed);
    performer.Play(10);
    game.tap("BtnShield");
    game.stop("play 10");
    performer.Play(26);
    game.stop("play 26");
    performer.Play();
    walk.finish("result");
    walk.showEverywhere("result");
    walk.press("skillScoreButton");
    game.stop("result, skill");

    walk.order("opponent leaver");
    walk.press("musicBattleButton");
    walk.await("the battle again", [&] {
      if (!game.dump("Popup_MusicBattle/btnStart").empty()) return true;
      walk.closePopup();
      return false;
    });
    walk.findOpponent(false);
    walk.load(false);
    walk.await("the play",
               [] { return IngameView::Instance && IngameView::Instance->State == IngameView::STATE::Running; });
    Performer(game, Performer::Skill::Mixed).Play();
    walk.finish("result alone");
    walk.press("lobbyButton");
    walk.reachHub();
    walk.expectFilledPorts({"MusicBattle"});
  }
  UserControl::Close();
}

Tour tour{"battle", WalkBattle};

}  // namespace
