#include "net/commands/account.h"
#include "tests/ar/ar_game.h"
#include "ui/screen/two_d_system.h"

using STATE = ARScene::STATE;

TEST(ARVisit, aFilmPaysOnce) {
  ARGame game;
  game.fetchPictures();
  auto before = UserControl::RhythmPoint();
  game.enterWhole();
  game.press('1');
  ASSERT_TRUE(game.runUntil([&] { return !game.dump("Popup_Reward").empty(); }, 30));
  EXPECT_EQ(game.asked("Account.getARContentsReward"), 1u);
  EXPECT_FALSE(game.hasCloseButton());
  game.run(1);
  game.tap("Popup_Reward/btnOk");
  ASSERT_TRUE(game.runUntil([&] { return game.hasCloseButton(); }));
  EXPECT_EQ(UserControl::RhythmPoint(), before + 300);
  EXPECT_EQ(game.wallet(), game.serverWallet());

  game.run(8);  // it goes on, and is asked about again
  EXPECT_GE(game.asked("Account.getUserARContentsStatus"), 2u);
  EXPECT_EQ(game.asked("Account.getARContentsReward"), 1u);
  game.tap("ARScene/closeBtn");
  EXPECT_TRUE(game.isBack());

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

// The picture is lost and found again while the server is asked whether its film has paid.
TEST(ARVisit, aFilmPaysOnceForAHandThatShakes) {
  ARGame game;
  game.fetchPictures();
  game.enterWhole();
  game.server.fault("Account.getUserARContentsStatus", "delay 1500");
  game.press('1');
  ASSERT_TRUE(game.runUntil([&] { return game.asked("Account.getUserARContentsStatus") == 1; }, 30));
  game.press('0');
  game.run(0.5);
  game.press('1');
  for (int i = 0; i < 15; ++i) {
    game.run(1);
    if (!game.dump("Popup_Reward").empty()) game.tap("Popup_Reward/btnOk");
  }
  EXPECT_EQ(game.asked("Account.getARContentsReward"), 1u);
  EXPECT_TRUE(game.hasCloseButton());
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

TEST(ARVisit, theQuizWaitsForItsPlayer) {
  ARGame game;
  game.fetchPictures();
  game.enterWhole();
  auto start = [&] {
    game.press('2');
    ASSERT_TRUE(game.runUntil([] { return bool(findFirst<ARMiniGameSubView_Info>()); }, 10));
    game.run(0.5);
    game.tap(findFirst<ARMiniGameSubView_Info>()->miniGameStartBtnObj);
    game.run(0.3);
  };
  start();
  auto quiz = findFirst<ARMiniGameSubView_OXQuiz>();
  auto answer = [&] {
    game.tap((quiz->GetParam()->CurrentQuizData->Answer() ? quiz->trueBtnObj : quiz->falseBtnObj)->object());
  };
  answer();
  game.run(1.7);
  game.setPaused(true), game.run(5), game.setPaused(false);
  game.run(1);
  EXPECT_TRUE(quiz->active());
  EXPECT_EQ(quiz->GetParam()->Score, 10);

  answer();  // and its picture is taken away while "+10" is shown
  game.run(0.1);
  EXPECT_TRUE(quiz->scoreTextAnim->object()->activeInHierarchy());
  game.press('0');
  ASSERT_TRUE(game.runUntil([&] { return !quiz->active(); }));
  start();
  EXPECT_TRUE(quiz->active());
  EXPECT_FALSE(quiz->scoreTextAnim->object()->activeInHierarchy());
}

TEST(ARVisit, showsWhatTimeIsLeft) {  // no game asks for it yet
  ARGame game;
  game.fetchPictures();
  game.enterWhole();
  game.press('2');
  ASSERT_TRUE(game.runUntil([] { return bool(findFirst<ARMiniGameSubView_Info>()); }, 10));
  game.run(0.5);
  game.tap(findFirst<ARMiniGameSubView_Info>()->miniGameStartBtnObj);
  auto quiz = findFirst<ARMiniGameSubView_OXQuiz>();
  quiz->timerAnim->object()->setActive(true);
  quiz->SetGageWarningTime(2);
  auto signal = std::make_shared<CancellableSignal>();
  CoroutineTaskManager::AddTask(ARMiniGameSubView_OXQuiz::RemainTimeUpdateSeconde(quiz, signal));
  struct Moment {
    float remains;
    const char* text;
    bool isWarning;
  } moments[] = {
      {60,   "00 : 59", false},
      {2.5f, "00 : 02", false},
      {2,    "00 : 01", true },
      {0,    "00 : 00", false},
  };
  auto& left = quiz->GetParam()->RemainTime;
  for (auto& moment : moments) {
    SCOPED_TRACE(moment.remains);
    left = moment.remains;
    game.run(0.1);
    EXPECT_EQ(quiz->remainTimeText->text, moment.text);
    EXPECT_NEAR(quiz->timerGage->fillAmount, std::max(left, 0.0f) / 60, 0.001);
    EXPECT_EQ(quiz->timerAnim->isPlaying(), moment.isWarning);
  }
  CancellableSignal::Cancel(signal);
  game.run(0.1);
  float before = left;
  game.run(0.5);
  EXPECT_EQ(left, before);
}

TEST(ARVisit, aFilmOverTheWholeScreenLeadsToTheLobby) {  // no game leads to it yet
  ARGame game;
  game.fetchPictures();
  game.enterWhole();
  game.press('1');
  ASSERT_TRUE(game.runUntil([] { return bool(findFirst<ARTrackedControl>()); }, 10));
  game.run(0.5);
  findFirst<ARTrackedControl>()->PlayMiniGameVideo();
  auto film = findFirst<AR2DVideoView>();
  ASSERT_TRUE(game.runUntil([&] { return film->IsPlay(); }));
  EXPECT_EQ(film->object()->rect().height, 1136);
  EXPECT_EQ(film->object()->rect().width, 640);
  EXPECT_TRUE(game.hasCloseButton());
  EXPECT_TRUE(game.isBack());
}

TEST(ARVisit, whatBecomesOfAReward) {
  struct Case {
    const char *what, *fault;
    char picture;
    size_t requests;
    int32_t points;
  } cases[] = {
      {"taken before", "",           '6', 0, 0  },
      {"refused",      "code -9004", '1', 1, 0  },
      {"left behind",  "delay 4000", '1', 1, 300},
  };
  for (auto& c : cases) {
    SCOPED_TRACE(c.what);
    ARGame game;
    game.fetchPictures();
    auto before = UserControl::RhythmPoint();
    game.enterWhole();
    if (*c.fault) game.server.fault("Account.getARContentsReward", c.fault);
    game.press(c.picture);
    ASSERT_TRUE(game.runUntil([&] { return game.asked("Account.getUserARContentsStatus") == 1; }, 30));
    game.run(3.5);
    EXPECT_EQ(game.asked("Account.getARContentsReward"), c.requests);
    EXPECT_EQ(game.hasCloseButton(), c.requests == 0);  // it stays away after a refusal, too
    game.back();
    ASSERT_TRUE(game.isBack());
    if (c.points) game.press("Popup_Reward", "btnOk");  // the server has paid
    game.run(1);
    EXPECT_EQ(UserControl::RhythmPoint(), before + c.points);
    EXPECT_EQ(game.wallet(), game.serverWallet());
  }
}

TEST(ARVisit, aRewardWhoseAnswerWasLostIsAskedForAgain) {
  ARGame game;
  game.fetchPictures();
  auto before = UserControl::RhythmPoint();
  game.enterWhole();
  game.server.fault("Account.getARContentsReward", "lost");
  game.press('1');
  game.press("Popup_Exception_2Btn", "btnOk");
  game.press("Popup_Reward", "btnOk");
  EXPECT_TRUE(game.runUntil([&] { return game.hasCloseButton(); }));
  EXPECT_EQ(UserControl::RhythmPoint(), before + 300);
  EXPECT_EQ(game.wallet(), game.serverWallet());
}

TEST(ARVisit, leadsBackFromEachState) {
  ARGame game;
  game.fetchPictures();
  auto camera = _2DSystem::Camera();
  auto [depth, clears] = std::pair(camera->depth, camera->clears);
  for (auto state : {STATE::LoadingData, STATE::ARInitializing, STATE::Done}) {
    SCOPED_TRACE(int(state));
    game.openScene(SceneControl::SCENE_TYPE::AR);
    ASSERT_TRUE(game.reach("Popup_Notice_1Btn"));
    if (state == STATE::LoadingData)
      game.back();  // closes the notice, as its buttons do
    else
      game.tap("Popup_Notice_1Btn/btnOk");
    ASSERT_TRUE(game.runUntil([&] { return ARGame::isIn(std::max(state, STATE::ARInitializing)); }, 30));
    game.runUntil([] { return !Popup::Focused(); });
    game.back();
    ASSERT_TRUE(game.isBack());
    EXPECT_EQ(std::pair(camera->depth, camera->clears), std::pair(depth, clears));
  }
  game.enterWhole();  // a build that was left behind brings nothing into this one
  game.press('1');
  EXPECT_TRUE(game.runUntil([] { return bool(findFirst<AR3DVideoView>()); }, 10));
}

TEST(ARVisit, onlyWithACamera) {
  for (auto [name, value] : {
           std::pair("camera", "none"), {"permission", "CAMERA:denied"}
  }) {
    SCOPED_TRACE(value);
    ARGame game;
    StandIns::Set(name, value);
    game.enter();
    EXPECT_TRUE(game.runUntil([] { return ARGame::isIn(STATE::UnSupported); }));
    game.press("Popup_Notice_1Btn", "btnOk");
    EXPECT_TRUE(game.isBack());
  }
}

TEST(ARVisit, leavesNothingBehind) {
  ARGame game;
  game.fetchPictures();
  auto visit = [&] {
    game.enterWhole();
    game.press('1');
    game.run(1);
    game.back();
    ASSERT_TRUE(game.isBack());
    game.run(1);
  };
  visit(), visit();  // what is kept on purpose is there by now
  auto before = ARGame::held();
  for (int i = 0; i < 5; ++i) visit();
  EXPECT_EQ(ARGame::held(), before);
}

TEST(ARDownload, answersOnceHoweverItGoes) {
  const std::pair<const char*, const char*> yes{"Popup_Notice_2Btn", "btnOk"}, no{"Popup_Notice_2Btn", "btnCancel"},
      done{"Popup_Gauge", "btnOk"}, cancel{"Popup_Gauge", "btnCancel"}, again{"Popup_Gauge_Failed", "btnOk"},
      enough{"Popup_Gauge_Failed", "btnCancel"};
  struct Case {
    const char *what, *fault;
    std::vector<std::pair<const char*, const char*>> presses;
    const char* answers;
  } cases[] = {
      {"declined",        "",         {no},                    "no " },
      {"cancelled",       "hang",     {yes, cancel},           "no " },
      {"failed",          "cut 1000", {yes, enough},           "no " },
      {"failed at first", "cut 1000", {yes, again, yes, done}, "yes "},
  };
  for (auto& c : cases) {
    SCOPED_TRACE(c.what);
    ARGame game;
    if (*c.fault) game.server.fault("/content/ar/1.mp4", c.fault);
    ARControl::CheckDownLoad(game.listener);
    for (auto& [popup, button] : c.presses) ASSERT_NO_FATAL_FAILURE(game.press(popup, button));
    game.run(1.5);
    EXPECT_EQ(game.answers, c.answers);
    EXPECT_EQ(Popup::OpenCount(), 0);
    EXPECT_EQ(ARControl::ARTrackedImageDownloaded() && ARControl::ARVideoFileDownloaded(), c.answers[0] == 'y');
  }
}

TEST(ARDownload, waitsForTheNetwork) {
  ARGame game;
  StandIns::Set("network", "none");
  ARControl::CheckDownLoad(game.listener);
  game.press("Popup_Exception_2Btn", "btnOk");
  EXPECT_EQ(game.answers, "");
  StandIns::Set("network", "wifi");
  game.press("Popup_Exception_2Btn", "btnOk");
  game.press("Popup_Notice_2Btn", "btnCancel");
  EXPECT_EQ(game.answers, "no ");
}

TEST(ARDownload, removesWhatNoRowHas) {
  ARGame game;
  game.fetchPictures();
  std::filesystem::path film = ARControl::GetARData(1)->ARVideoPath()->FilePath(),
                        picture = ARControl::GetARData(1)->ARImagePath()->FilePath();
  auto oldFilm = film.parent_path() / "99v.mp4", oldPicture = picture.parent_path() / "99.i.bytes";
  for (auto& old : {oldFilm, oldPicture}) std::ofstream(old) << "old";
  ARControl::CheckDownLoad(game.listener);
  for (auto& kept : {film, picture}) EXPECT_TRUE(std::filesystem::exists(kept)) << kept;
  for (auto& old : {oldFilm, oldPicture}) EXPECT_FALSE(std::filesystem::exists(old)) << old;
  EXPECT_EQ(game.answers, "yes yes ");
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
