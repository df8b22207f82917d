#include "rhythm/ingame_overlay.h"
#include "settings/setting.h"
#include "stage/tutorial_control.h"
#include "tests/stage/loading.h"
#include "tools/tours/performer.h"
#include "widgets/ui_camera.h"

// Plays that teach, from where they begin to the screen behind them.

using namespace GameControl;

namespace {

struct Lesson : LoadingGame {
  SceneControl::Stage<EmptyScene> title{SCENE_TYPE::Title}, lobby{SCENE_TYPE::Lobby};

  ~Lesson() {
    TutorialControl::SetInGameTutorialDone(false);
    Setting::SetCalibration(0);
    SceneControl::IsTutorialBackbuttonLock = false;
    IngameView::IsTutorialPlay = IngameView::IsSyncMode = IngameView::IsCustomMode = false;
  }
  void play() {
    ASSERT_TRUE(reaches(SCENE_TYPE::Ingame, 60));
    ASSERT_TRUE(runUntil([] { return IngameView::Instance->State == IngameView::STATE::Running; }, 20));
    Performer(*this).Play();
    run(3);
  }
};

}  // namespace

TEST(Lesson, fromTheTitleAndBack) {
  Lesson game;
  game.openScene(SCENE_TYPE::Title);
  ASSERT_TRUE(TutorialControl::PlayInGameTutorial());
  game.play();
  game.tap("finish");
  EXPECT_TRUE(game.reaches(SCENE_TYPE::Title));
  EXPECT_TRUE(TutorialControl::InGameTutorialDone());
  EXPECT_EQ(PlayMode, PLAYMODE_TYPE::Game);
}

// As the title offers it: nothing is downloaded yet, and nobody is signed in.
TEST(Lesson, skippedOnAFreshMachine) {
  GameWithServer game({.content = Paths::build() / "demo"});
  SceneControl::Stage<EmptyScene> title(SCENE_TYPE::Title);
  game.openScene(SCENE_TYPE::Title);
  TutorialControl::SetInGameTutorialDone(false);
  ASSERT_TRUE(TutorialControl::PlayInGameTutorial());
  auto reaches = [&](SCENE_TYPE type) {
    return game.runUntil([&] { return SceneControl::SceneId() == type && game.IsSettled(); }, 60);
  };
  ASSERT_TRUE(reaches(SCENE_TYPE::Ingame));
  ASSERT_TRUE(game.runUntil([] { return UICamera::EnableProcessTouch; }, 60)) << "between two explanations";
  game.tap("Skip/button");
  game.run(1);
  game.tap("Popup_Notice_2Btn/btnOk");
  game.run(1);
  game.tap("finish");
  EXPECT_TRUE(reaches(SCENE_TYPE::Title));
  EXPECT_TRUE(TutorialControl::InGameTutorialDone());
  TutorialControl::SetInGameTutorialDone(false);
  SceneControl::IsTutorialBackbuttonLock = IngameView::IsCustomMode = IngameView::IsTutorialPlay = false;
}

TEST(Lesson, thePlayersTimingIsKept) {
  Lesson game;
  PlayMode = PLAYMODE_TYPE::AutoSync;
  SceneControl::OpenScene(SCENE_TYPE::IngameLoading);
  ASSERT_TRUE(game.reaches(SCENE_TYPE::Ingame, 60));
  game.run(3);
  game.tap("Step1Touch");
  game.run(0.2);
  game.play();
  game.tap("Step4_1/apply");
  game.run(0.5);
  game.play();
  game.tap("Step8BoxCollider");
  EXPECT_TRUE(game.reaches(SCENE_TYPE::Lobby));
  EXPECT_NE(Setting::Calibration(), 0);
}
