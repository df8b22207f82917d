#include "ar/ar_control.h"
#include "ar/screens/ar_scene.h"
#include "ar/tracking/camera.h"
#include "device/kits/stand_ins.h"
#include "net/commands/account.h"
#include "tests/support/downloading_game.h"
#include "ui/screen/two_d_system.h"

namespace {

using enum SCENE_TYPE;

struct ARGame : DownloadingGame {
  ARGame() {
    StandIns::Clear();
    PhoneCamera::TakeAway();
  }
  ~ARGame() { StandIns::Clear(); }

  bool isIn(SCENE_TYPE scene) { return SceneControl::SceneId() == scene && IsSettled(); }
  static int32_t state() { return SceneControl::SceneInstance()->State(); }
  void fetchPictures() {  // as the lobby does before
    answers.clear();
    ARControl::CheckDownLoad(listener);
    answer("Popup_Notice_2Btn", "btnOk");
    ASSERT_TRUE(runUntil([&] { return !dump("Popup_Gauge/btnOk").empty(); }, 60));
    run(0.5);
    tap("Popup_Gauge/btnOk");
    ASSERT_TRUE(runUntil([&] { return answers == "yes "; }));
  }
  void enter() {
    openScene(AR);
    answer("Popup_Notice_1Btn", "btnOk");
  }
  void enterWhole() {
    enter();
    ASSERT_TRUE(runUntil([] { return state() == int32_t(ARScene::STATE::Done); }, 30));
  }
  void press(char key) {
    for (bool isDown : {true, false}) Headless::press(Key(key), isDown), step();
  }
  size_t asked(std::string_view command) {
    auto log = server.log();
    return size_t(std::ranges::count_if(log, [&](auto& seen) { return seen.what == command; }));
  }
};

}  // namespace

TEST(ARVisit, aFilmPaysOnce) {
  ARGame game;
  game.fetchPictures();
  auto before = UserControl::RhythmPoint();
  game.enterWhole();
  game.press('1');
  ASSERT_TRUE(game.runUntil([&] { return !game.dump("Popup_Reward").empty(); }, 30));
  EXPECT_EQ(game.asked("Account.getARContentsReward"), 1u);
  EXPECT_TRUE(game.dump("ARScene/closeBtn").empty());
  game.run(1);
  game.tap("Popup_Reward/btnOk");
  ASSERT_TRUE(game.runUntil([&] { return !game.dump("ARScene/closeBtn").empty(); }));
  EXPECT_EQ(UserControl::RhythmPoint(), before + 300);
  EXPECT_EQ(game.wallet(), game.serverWallet());

  game.run(8);  // it goes on, and is asked about again
  EXPECT_GE(game.asked("Account.getUserARContentsStatus"), 2u);
  EXPECT_EQ(game.asked("Account.getARContentsReward"), 1u);
  game.tap("ARScene/closeBtn");
  EXPECT_TRUE(game.runUntil([&] { return game.isIn(Lobby); }));

  ARControl::CheckDownLoad(game.listener);  // all is there
  EXPECT_EQ(game.answers, "yes yes ");
  EXPECT_EQ(game.errors(), std::vector<std::string>());
}

TEST(ARVisit, noRewardForAPictureThatWasTakenAway) {
  ARGame game;
  game.fetchPictures();
  game.enterWhole();
  game.press('1');
  ASSERT_TRUE(game.runUntil([&] { return game.asked("Account.getUserARContentsStatus") == 1; }, 30));
  game.run(0.5);
  game.press('0');
  game.run(5);
  EXPECT_EQ(game.asked("Account.getARContentsReward"), 0u);
}

TEST(ARVisit, playsTheQuizToItsEnd) {
  ARGame game;
  game.fetchPictures();
  game.enterWhole();
  game.press('2');
  ASSERT_TRUE(game.runUntil([] { return bool(findFirst<ARMiniGameSubView_Info>()); }, 10));
  game.run(0.5);
  game.tap(findFirst<ARMiniGameSubView_Info>()->miniGameStartBtnObj);
  game.run(0.3);
  auto view = findFirst<ARMiniGameView>();
  for (int32_t i = 1; i <= 6; ++i) {
    auto& quiz = view->oxQuiz->GetParam();
    EXPECT_EQ(quiz->CurrentQuizIndex, i);
    game.tap((quiz->CurrentQuizData->Answer() ? view->oxQuiz->trueBtnObj : view->oxQuiz->falseBtnObj)->object());
    game.run(0.1);
    EXPECT_FALSE(view->oxQuiz->trueBtnObj->interactable());  // a second press has no effect
    game.run(1.6);
  }
  ASSERT_TRUE(findFirst<ARMiniGameSubView_Result>());
  EXPECT_TRUE(view->result->resultGlowEffectObj->activeSelf());
  game.run(1);
  EXPECT_EQ(view->result->resultTotalScoreVal->text, "60");
  game.tap(view->result->retryBtnObj);
  game.run(0.3);
  EXPECT_TRUE(findFirst<ARMiniGameSubView_Info>());
  game.press('0');
  game.run(1);
  EXPECT_FALSE(findFirst<ARMiniGameView>());
}

TEST(ARVisit, leadsBackFromEachState) {
  ARGame game;
  game.fetchPictures();
  auto camera = _2DSystem::Camera();
  auto [depth, clears] = std::pair(camera->depth, camera->clears);
  for (auto state : {ARScene::STATE::ARInitializing, ARScene::STATE::Done}) {
    SCOPED_TRACE(int(state));
    game.openScene(AR);
    ASSERT_TRUE(game.reach("Popup_Notice_1Btn"));
    game.tap("Popup_Notice_1Btn/btnOk");
    ASSERT_TRUE(game.runUntil([&] { return ARGame::state() == int32_t(state); }, 30));
    game.runUntil([] { return !Popup::Focused(); });
    game.back();
    ASSERT_TRUE(game.runUntil([&] { return game.isIn(Lobby); }));
    EXPECT_EQ(std::pair(camera->depth, camera->clears), std::pair(depth, clears));
  }
  game.enterWhole();  // a build that was left behind brings nothing into this one
  game.press('1');
  EXPECT_TRUE(game.runUntil([] { return bool(findFirst<AR3DVideoView>()); }, 10));
}

TEST(ARVisit, withoutACamera) {
  ARGame game;
  StandIns::Set("camera", "none");
  game.enter();
  game.answer("Popup_Notice_1Btn", "btnOk");
  EXPECT_TRUE(game.runUntil([&] { return game.isIn(Lobby); }));
}

TEST(ARDownload, answersOnce) {
  struct Case {
    const char *first, *answers;
  } cases[] = {
      {"btnCancel", "no "},
      {"btnOk",     ""   },
  };
  for (auto& c : cases) {
    ARGame game;
    ARControl::CheckDownLoad(game.listener);
    game.answer("Popup_Notice_2Btn", c.first);
    EXPECT_EQ(game.answers, c.answers);
  }
}

TEST(ARServer, paysFilmsOnly) {
  ARGame game;
  auto reward = [&](int32_t code) {
    return game.answerOf([&](auto done) {
      Account::getARContentsReward(
          [=](const Handle& reply, auto&&) { done(reply->isSucceed() ? 1000 : reply->code()); }, code);
    });
  };
  constexpr int32_t taken = -9004;
  EXPECT_EQ(reward(1), 1000);
  EXPECT_EQ(reward(1), taken);
  for (int32_t other : {2, 6, 99}) EXPECT_EQ(reward(other), taken) << other;
}
