// A new guest chooses a song, plays it to its end and takes the rewards. Then the other ways out of a play: left, lost,
// tried again.
#include "stage/game_control.h"
#include "stage/loading/screens/ingame_loading_view.h"
#include "tools/tours/performer.h"
#include "tools/tours/result_walk.h"
#include "wallet/user_wallet.h"

namespace {

using Skill = Performer::Skill;

// Adds to the signed-in walk what waiting for a stage needs. The functions below share one
// StageWalk, and each takes over the screen that the one before it left.
struct StageWalk : SignedInWalk {
  using SignedInWalk::SignedInWalk;
  // Threads open the song and the pictures, and frames without a display don't wait for them.
  static constexpr double patience = 300;

  // A guest who has taken the first steps, or plays would be free and couldn't be lost.
  void becomeRegular() {
    constexpr int32_t headphones = 20;
    constexpr auto step = TutorialStep::PROFILE_SETTING;
    // Headphones and tutorial step are set on the server and in UserControl alike, from the same
    // constants, so that both sides agree on what a play costs.
    server.run([&](auto& world) {
      auto& user = world.players.find(UserControl::ObjectID())->user;
      user["freeHeadphone"] = headphones;
      // The step is an enum, and is cast to a plain number to be stored in the user's record.
      user["tutorialStep"] = int64_t(step);
    });
    UserControl::SetFreeHeadphone(headphones);
    UserControl::SetTutorialStepValue(step);
  }
  void watchLoading(const std::string& name) {
    reach(SCENE_TYPE::IngameLoading);
    // The view may not exist yet when the scene is reached, so it is looked up anew at each test
    // and checked for null. More than half a gauge makes the picture show loading under way.
    auto isHalfDone = [] {
      auto view = findFirst<IngameLoadingView>();
      return view && view->loadingGauge->fillAmount > 0.5;
    };
    await("the loading", isHalfDone, patience);
    game.stop(name);
  }
  void awaitPlay() {  // the result may tell first who was passed in the league
    // Closes popups until the stage is there, for 300 seconds at most. When time runs out the loop
    // just ends, and the reach below, with a patience of its own, settles whether the scene came.
    for (double end = Time::now() + patience; SceneControl::SceneId() != SCENE_TYPE::Ingame; game.run(0.1))
      if (closePopup(); Time::now() > end) break;
    reach(SCENE_TYPE::Ingame, patience);
    // The scene being open isn't enough: the view has to exist, and its state must have become
    // Running, before anyone can perform or pause.
    await("the play", [] { return IngameView::Instance && IngameView::Instance->State == IngameView::STATE::Running; });
  }

  void expect(const std::string& what, int64_t actual, int64_t expected) const {
    if (actual != expected) throw std::runtime_error(fmt::format("{}: {} instead of {}", what, actual, expected));
  }
};

void WalkOtherScreens(StageWalk& walk) {
  for (auto [width, height] : {
           std::pair(1560, 720), {1024, 768}
  }) {
    // The size is set before the song is started, so loading, play and result are all laid out for
    // it.
    walk.game.setScreen(width, height);
    walk.playSong("easy");
    walk.watchLoading(fmt::format("loading {}", width));
    walk.awaitPlay();
    // Ends the play as cleared without a performer, as only the screens around it matter here.
    IngameView::Instance->ForceStageClear();
    walk.reach(SCENE_TYPE::Result, 60);
    FinishResult(walk);
    walk.game.stop(fmt::format("result {}", width));
    // Leads back to the songs, where the next round's playSong has to begin.
    walk.tap("btnSelectMusic");
  }
  walk.game.setScreen(1136, 640);
}

void WalkPlay(StageWalk& walk) {
  auto& game = walk.game;
  // Both balances are read before the song is started, as a play costs a headphone and earns
  // points.
  auto headphones = UserControl::Headphone(), points = UserControl::RhythmPoint();
  walk.playSong("easy");
  walk.watchLoading("loading");
  walk.awaitPlay();
  // One performer serves the whole play: it pauses for the pictures and then goes on to the end of
  // the song.
  Performer performer(game, Skill::Mixed);
  for (double sec : {8, 20}) {
    performer.Play(sec);
    game.stop(fmt::format("play {}", sec));
  }
  performer.Play();
  walk.reach(SCENE_TYPE::Result, 60);
  for (auto name : {"result, stars", "result, judgements", "result, scores"}) {
    game.run(1.4);
    game.stop(name);
  }
  FinishResult(walk);
  game.stop("result");
  // Exactly one headphone is paid, so 20 before means 19 now. This holds only because
  // becomeRegular has ended the free plays.
  walk.expect("headphones after a play", UserControl::Headphone(), headphones - 1);
  if (UserControl::RhythmPoint() <= points) throw std::runtime_error("a play earned nothing");
  walk.server.run([&](auto& world) {
    auto& user = world.players.find(UserControl::ObjectID())->user;
    // The server keeps rhythm points in two fields, while the client gives one figure. With 100
    // and 900 on the server, 1,000 must be shown.
    auto kept = standin::numberOf(user["rhythmPoint"]) + standin::numberOf(user["freeRhythmPoint"]);
    walk.expect("rhythm points in the top bar", UserControl::RhythmPoint(), kept);
  });
}

// Paused and left; lost; and once more.
void WalkOtherEnds(StageWalk& walk) {
  auto& game = walk.game;
  // Needs the result screen that WalkPlay leaves open, as the retry button is tapped there.
  walk.tap("btnRetry");
  walk.awaitPlay();
  Performer(game).Play(5);
  walk.tap("BtnPause");
  game.stop("pause");
  walk.tap("pausePopupObj/songs");

  walk.playSong("normal");
  walk.awaitPlay();
  // A performer who does nothing loses the play, which brings up the screen with the retry button.
  Performer(game, Skill::Nothing).Play();
  game.run(2);
  game.stop("lost");
  walk.tap("usual/retry");
  walk.watchLoading("loading again");
  walk.awaitPlay();
}

// What the loading shows of plays that nothing leads to yet.
void WalkOtherLoadings(StageWalk& walk) {
  using GameControl::PLAYMODE_TYPE;
  for (auto [mode, name] : {
           std::pair{PLAYMODE_TYPE::AutoSync, "loading of a calibration"},
           {PLAYMODE_TYPE::Tutorial, "loading of the lesson"   }
  }) {
    // The mode is set before the scene is opened, so that the loading screen already finds it.
    GameControl::PlayMode = mode;
    SceneControl::OpenScene(SCENE_TYPE::IngameLoading);
    walk.watchLoading(name);
    SceneControl::OpenScene(SCENE_TYPE::SelectMusic);
    walk.reach(SCENE_TYPE::SelectMusic);
  }
  walk.playSong("hard");
  walk.watchLoading("loading, hard");
  // watchLoading has just seen this view, so it is there. The league and hidden layouts are then
  // switched on by hand on the same view, without such a play being started.
  auto view = findFirst<IngameLoadingView>();
  auto song = GameControl::SelectedMusic();
  view->ShowQuarvLayout();
  view->quarvMusicTop->Refresh(*song, Difficult::HARD);
  walk.game.run(0.3);
  walk.game.stop("loading in the league");
  walk.game.setScreen(1024, 768);
  view->ShowHiddenLayout(song->ImagePath());
  walk.game.run(0.3);
  walk.game.stop("loading of a hidden game");
  SceneControl::OpenScene(SCENE_TYPE::SelectMusic);
}

void WalkStage(Headless& game) {
  {
    StageWalk walk(game);
    walk.signIn();
    // Has to come before the first play, and after signIn, since it changes the player's record on
    // the server.
    walk.becomeRegular();
    walk.tap("LobbyScene/btnReady");
    WalkPlay(walk);
    WalkOtherEnds(walk);
    // WalkOtherEnds stops inside a running play, so the songs are opened directly for the next
    // function.
    SceneControl::OpenScene(SCENE_TYPE::SelectMusic);
    WalkOtherScreens(walk);
    WalkOtherLoadings(walk);
  }
  UserControl::Close();
}

Tour tour{"stage", WalkStage};

}  // namespace
