#include "app/overlays/fade.h"
#include "app/popups/view_control.h"
#include "stage/game_control.h"
#include "stage/tutorial_control.h"
#include "tests/support/signed_in_game.h"

// The first steps of a new player.

using namespace GameControl;

namespace {

struct NewPlayer : SignedInGame {
  SceneControl::Stage<Scene> loading{SCENE_TYPE::IngameLoading};

  NewPlayer() { setStep(TutorialStep::NONE); }
  ~NewPlayer() {
    PlayMode = {};
    SceneControl::IsTutorialBackbuttonLock = ViewControl::IsEscapeTitle = false;
  }
  void setStep(TutorialStep step) {
    TutorialControl::SetStep(step);
    player([step](auto& player, auto&) { player.user["tutorialStep"] = int64_t(step); });
  }
};

}  // namespace

TEST(Tutorial, playsThatTeach) {
  NewPlayer game;
  struct Case {
    const char* name;
    bool (*begin)();
    std::function<void(bool isDone)> setDone;
    PLAYMODE_TYPE mode;
  } cases[] = {
      {"the lesson",  &TutorialControl::PlayInGameTutorial,   &TutorialControl::SetInGameTutorialDone,
       PLAYMODE_TYPE::Tutorial},
      {"calibration", &TutorialControl::PlayTutorialAutoSync,
       [&](bool isDone) { game.setStep(isDone ? TutorialStep::AUTOSYNC_PLAY : TutorialStep::NONE); },
       PLAYMODE_TYPE::AutoSync},
  };
  for (auto& c : cases) {
    SCOPED_TRACE(c.name);
    PlayMode = {};
    game.openScene(SCENE_TYPE::Title);
    c.setDone(true);
    EXPECT_FALSE(c.begin());
    game.run(2);
    EXPECT_EQ(SceneControl::SceneId(), SCENE_TYPE::Title);

    c.setDone(false);
    EXPECT_TRUE(c.begin());
    EXPECT_TRUE(game.runUntil([] { return SceneControl::SceneId() == SCENE_TYPE::IngameLoading; }, 3));
    EXPECT_EQ(PlayMode, c.mode);
    EXPECT_TRUE(SceneControl::IsTutorialBackbuttonLock);
    ASSERT_TRUE(game.runUntil(&game.IsSettled));
    Fade::Close();
  }
}

TEST(Tutorial, aStepBringsItsCardsOnce) {
  NewPlayer game;
  auto report = [&](TutorialStep step) {
    std::optional<std::pair<int32_t, size_t>> answer;
    TutorialControl::TutorialStepComplete(
        step, [&](int32_t result, const ProvideList& rewards) { answer = {result, rewards.size()}; });
    game.runUntil([&] { return answer.has_value(); });
    return answer.value_or(std::pair<int32_t, size_t>());
  };
  using Answer = std::pair<int32_t, size_t>;
  EXPECT_EQ(report(TutorialStep::AUTOSYNC_PLAY), Answer(1000, 0));
  EXPECT_EQ(report(TutorialStep::PROFILE_SETTING), Answer(1000, 1));
  EXPECT_EQ(report(TutorialStep::PROFILE_SETTING), Answer(1000, 0)) << "that begins anew";
  game.server.fault("Game.tutorialStepComplete", "code -9000", 1);
  EXPECT_EQ(report(TutorialStep::PROFILE_SETTING).second, 0u);
}
