/*
 * Plays the studio's quiz through its real scene: the door and the board screen are touched, ten
 * questions are answered, and the ending's film runs until the quiz object is gone. BalanceGame
 * holds the steps that the tests share, and its quiz reference turns empty when the game is over,
 * which is how the end is noticed. openClassroom must come before answers can be given, and
 * enterClassroom includes it. Other tests break the course off, lose the picture or damage the
 * film, and the last one compares the cue tables with a written list.
 */
#include "ar/korrimo/quiz/cues.h"
#include "ar/korrimo/quiz/quiz_manager.h"
#include "tests/ar/studio_game.h"

using namespace korrimo;

namespace {

// Keeps the running quiz for the tests. The reference is set anew by openClassroom, so one
// BalanceGame can play several rounds.
struct BalanceGame : StudioGame {
  Ref<QuizManager> quiz;

  // Ends when the board screen can be touched, with the picture still before the camera.
  void openClassroom() {
    hold("Minigame_1");
    ASSERT_TRUE(passUntil([] { return bool(findFirst<QuizManager>()); }));
    quiz = findFirst<QuizManager>();
    pass(0.5);
    // Before the door is open this touch must not start the game, which would take the close
    // button away.
    touchPart(quiz->go_BoardScreen);  // not yet
    EXPECT_TRUE(hasCloseButton());
    setClock();
    touchPart(quiz->go_Door);
    pass(2);
    // The clock runs from the first touch. Had this second one, two seconds later, started the
    // door again, the screen would be ready at about 7.5 and not at 5.5.
    touchPart(quiz->go_Door);  // open already
    ASSERT_TRUE(passUntil([&] { return quiz->go_BoardScreen->enabled(); }));
    EXPECT_NEAR(clock(), 5.5, 0.2);
  }
  void enterClassroom() {
    openClassroom();
    setClock();
    touchPart(quiz->go_BoardScreen);
    // Once the board screen has been touched, the quiz has the display and no longer depends on
    // being tracked.
    PhoneCamera::TakeAway();  // from now on it stays without its picture
  }
  // Reads the right answer from the question table and taps the button that gives the wanted
  // result. The member counts from 0 and the table from 1, hence the + 1.
  void answer(bool isGood) {
    ASSERT_TRUE(passUntil([&] { return quiz->_ui->btn_1->interactable(); }));
    auto questions = korrimo::ARQuizControl::GetARQuizData(quiz->returnMember() + 1);
    auto& data = quiz->SelectMember()->data;
    // questCount already includes the question on display: at the first one it is 1, and
    // QuizList[0] holds its number.
    auto& question = questions[size_t(data.QuizList[data.questCount - 1])];
    EXPECT_EQ(quiz->_ui->text_q->text, question.Context);
    // Answer 1 means that the first button is right. With Answer 2 and isGood false both sides are
    // false, so the first button is tapped, which is the wrong one.
    bool isFirst = (question.Answer == 1) == isGood;
    tap((isFirst ? quiz->_ui->btn_1 : quiz->_ui->btn_2)->object());
    // Both buttons lock at once. The wait at the top of the next call therefore can't mistake the
    // old question for a new one.
    EXPECT_FALSE(quiz->_ui->btn_1->interactable() || quiz->_ui->btn_2->interactable());
  }
  bool isOver() {
    return passUntil([&] { return !quiz; }, 30);
  }

 private:
  // Projects the part's position through the quiz's own camera, so the touch meets it wherever it
  // stands in the frame.
  void touchPart(const Ref<BoxCollider>& part) { touch(quiz->gameCam->toScreen(part->object()->position())); }
};

}  // namespace

TEST(BalanceGame, isPlayedToItsEnd) {
  // The share is the right answers out of ten. Ten lead to ending 4 and film 41, three to ending 1
  // and film 39.
  struct Case {
    int good, ending, film;
    const char* share;
  } cases[] = {
      {10, 4, 41, "100%"},
      {3,  1, 39, "30%" },
  };
  BalanceGame game;
  for (auto& c : cases) {
    SCOPED_TRACE(c.good);
    // The film is fetched beforehand, so that no download shifts the times measured below.
    game.fetchFilm(c.film);
    game.enterClassroom();
    EXPECT_FALSE(game.hasCloseButton());
    EXPECT_EQ(QuizManager::instance()->returnMember(), 0);
    auto& ui = game.quiz->_ui;
    ASSERT_TRUE(game.passUntil([&] { return ui->btn_1->interactable(); }));
    EXPECT_NEAR(game.clock(), 4.2, 0.3);
    for (int i = 0; i < 10; ++i) {
      // The right answers come first: with good = 3, questions 0 to 2 are right and 3 to 9 wrong.
      game.answer(i < c.good);
      // The wait for the film, about 5.6 seconds, is measured from the tenth answer.
      if (i == 9) game.setClock();
      game.pass(1);
    }
    EXPECT_EQ(ui->text_Heartrate->text, c.share);
    EXPECT_EQ(ui->QuestionCount, 9);
    ASSERT_TRUE(game.passUntil([&] { return ui->player->Allvideoplayer->isPlaying(); }));
    EXPECT_NEAR(game.clock(), 5.6, 0.4);
    EXPECT_EQ(ui->player->EndingNumber(), c.ending);
    EXPECT_FALSE(game.quiz->ClassRoom->activeSelf());

    game.setPaused(true), game.run(8), game.setPaused(false);  // the film stands still, and its cues wait
    game.step();
    // Started after the pause and close to the film's beginning, so the times heard can be
    // compared with those of the cue table. Cues that ran on during the eight paused seconds would
    // miss them by far.
    game.setClock();
    ASSERT_TRUE(game.isOver());
    std::vector<std::pair<double, std::string>> expected;
    // The expected sounds come from the table itself; the table's own values are checked in
    // cuesOfItsEndings.
    for (auto& cue : CuesOf(0, c.ending).sounds)
      expected.emplace_back(cue.at, cue.clip == SoundCue::Bubble ? "Bubble" : "VideoHeart");
    ASSERT_EQ(game.heard.size(), expected.size()) << game.sounds();
    for (size_t i = 0; i < expected.size(); ++i) {
      EXPECT_EQ(game.heard[i].second, expected[i].second);
      EXPECT_NEAR(game.heard[i].first, expected[i].first, 0.2);
    }
    EXPECT_TRUE(game.hasCloseButton());
    EXPECT_FALSE(ARPrefabControl::Instance()->CurrentMainGO());
  }
}

// Else the game begins twice and skips a question: the length of ten such frames is now 1, now a little less.
TEST(BalanceGame, itsMemberRisesOnce) {
  Headless game;
  auto object = Object::create("member");
  object->add<SpriteRenderer>();
  auto member = object->add<quiz_Member>();
  for (int i = 0; i < 20; ++i) {
    int risen = 0;
    member->tween_Start([&] { ++risen; });
    // Twelve frames of 0.1 make 1.2 seconds, two frames more than the tween needs, so a second
    // call at its end would be counted.
    for (int frame = 0; frame < 12; ++frame) game.step(0.1);
    EXPECT_EQ(risen, 1) << i;
  }
}

TEST(BalanceGame, endsWithoutAFilmThatCantBePlayed) {
  BalanceGame game;
  // Ten wrong answers lead to ending 1, whose film for this member is 39. The game has to close
  // even though that film can't be opened.
  game.damageFilm(39);
  game.enterClassroom();
  for (int i = 0; i < 10; ++i) game.answer(false);
  EXPECT_TRUE(game.isOver());
}

TEST(BalanceGame, isLeftAtAnyMoment) {
  BalanceGame game;
  // The first question comes at about 4.2 seconds, so two of these moments lie before it and two
  // after it. The rounds share one game, which also shows that the classroom can be entered again
  // after being left.
  for (double moment : {0.5, 2.5, 4.5, 7.5}) {
    SCOPED_TRACE(moment);
    game.enterClassroom();
    while (game.clock() < moment) {
      game.pass(0.05);
      // Answers whatever is ready, so that the later moments fall into the course of the
      // questions.
      if (game.quiz->_ui->btn_1->interactable()) game.answer(true);
    }
    game.tap("Minigame_1/btn_Exit");
    game.pass(0.1);
    // The quiz, its instance and the member's instance must all be gone, or the next round would
    // meet the old ones.
    EXPECT_FALSE(game.quiz || QuizManager::instance() || quiz_Member::Instance());
    EXPECT_FALSE(game.isPlaying());
    EXPECT_TRUE(game.hasCloseButton());
    EXPECT_FALSE(ARPrefabControl::Instance()->CurrentMainGO());
  }
}

TEST(BalanceGame, beginsAnewWhenItsPictureWasLost) {
  BalanceGame game;
  game.openClassroom();
  PhoneCamera::TakeAway();
  // Unlike after enterClassroom, the quiz is hidden here when the picture goes. It isn't
  // destroyed: the same reference is used again below.
  ASSERT_TRUE(game.passUntil([&] { return !game.quiz->active(); }));
  EXPECT_FALSE(game.isPlaying());
  game.setClock();
  game.hold("Minigame_1");
  ASSERT_TRUE(game.passUntil([&] { return game.quiz->active(); }));
  game.pass(0.1);
  EXPECT_TRUE(game.sounds().ends_with("Spawn")) << game.sounds();
  // The door had been opened before the picture was lost. Now it waits for a touch again and the
  // board screen is locked, as at the beginning.
  EXPECT_TRUE(game.quiz->go_Door->enabled());
  EXPECT_FALSE(game.quiz->go_BoardScreen->enabled());
}

// Of each member and ending: when a sound comes, with its heart; then when a text comes, as picture/slot/seconds.
TEST(BalanceGame, cuesOfItsEndings) {
  // Endings with the same cues share a row. Member 6 alone has separate rows for 3 and 4: at 3.8
  // seconds one has B3 and the other V3, and ending 3 has no texts.
  struct Row {
    int member;
    std::vector<int> endings;
    const char *sounds, *texts;
  } rows[] = {
      {0, {1},    "0.35 B0, 1.7 B1, 3 B2, 4.7 V3",                   "1.7 p0/s0/0.7, 3 p1/s1/0.7, 4.7 p2/s2/0.7"  },
      {0, {2},    "1.6 V0, 4 B1, 4.2 B2",                            "1.6 p3/s0/0.7, 2.9 p4/s1/0.7, 4.2 p5/s2/0.7"},
      {0, {3, 4}, "1.8 B3, 6.2 B0, 8.9 B2, 12.1 V0",                 "6.2 p6/s0/1.2, 8.9 p7/s1/2"                 },
      {1, {1},    "0.8 B1, 1.3 B2, 2 V0",                            "1 p0/s0/0.7, 2 p1/s1/1.3"                   },
      {1, {2},    "1.8 V0, 3 B3",                                    "1.2 p3/s0/0.7, 2.3 p4/s1/0.7, 3.6 p5/s2/0.7"},
      {1, {3, 4}, "0.6 B1, 1.3 B2, 2.8 B0, 3.6 V3",                  "1 p6/s0/1.2, 3 p7/s1/2"                     },
      {2, {1},    "0.8 B1",                                          "0.5 p0/s0/1, 1.9 p1/s1/1, 3.3 p2/s2/1"      },
      {2, {2},    "2.2 V0",                                          "1 p3/s0/0.7, 2.6 p4/s1/1.1, 4.2 p5/s2/0.7"  },
      {2, {3, 4}, "1.9 B3, 5.5 V0",                                  "1.9 p6/s0/1.5, 5.5 p7/s1/1.5"               },
      {3, {1},    "0.9 B0",                                          "0.9 p0/s0/1.5, 3 p1/s1/1.2"                 },
      {3, {2},    "1.6 V0, 2.9 B3",                                  "1.5 p3/s0/0.7, 2.7 p4/s1/0.7, 3.9 p5/s2/0.7"},
      {3, {3, 4}, "1.1 B0, 2.8 B1, 2.8 B2, 3.6 B3",                  "1.1 p6/s0/1.5, 3.6 p7/s1/1.2"               },
      {4, {1},    "0.9 B0, 2.4 B1",                                  "0.9 p0/s0/0.7, 2.2 p1/s1/0.7, 3.5 p2/s2/0.7"},
      {4, {2},    "1.9 V3, 4 B0",                                    "1.6 p3/s0/0.7, 2.8 p4/s1/0.7, 4 p5/s2/0.7"  },
      {4, {3, 4}, "0.7 B0, 3.2 B0, 5.4 V1, 5.4 V2, 7.5 B3, 10.7 B3", "3.2 p6/s0/1.8, 7.5 p7/s1/3"                 },
      {5, {1},    "1 V3, 3.1 B1, 3.9 B2",                            "1 p0/s0/0.7, 2.5 p1/s1/0.7, 3.9 p2/s2/0.7"  },
      {5, {2},    "1.8 V0, 3 B1",                                    "1.8 p3/s0/0.6, 2.9 p4/s1/0.7"               },
      {5, {3, 4}, "1 B3, 2.4 B0, 4.5 V1, 4.5 V2",                    "2.4 p6/s0/0.7, 4.5 p7/s1/1.2"               },
      {6, {1},    "1 B0",                                            "1 p0/s0/0.7, 2.3 p1/s1/0.7, 3.7 p2/s2/0.7"  },
      {6, {2},    "2.3 V3",                                          "2.3 p4/s1/1.2"                              },
      {6, {3},    "0.5 B1, 1 B2, 2.1 B0, 3.8 B3, 5.5 B1",            ""                                           },
      {6, {4},    "0.5 B1, 1 B2, 2.1 B0, 3.8 V3, 5.5 B1",            "2.1 p6/s0/0.7, 3.8 p7/s1/1.5"               },
  };
  auto join = [](std::string& all, std::string more) { all += (all.empty() ? "" : ", ") + more; };
  for (auto& row : rows)
    for (int ending : row.endings) {
      SCOPED_TRACE(fmt::format("member {}, ending {}", row.member, ending));
      std::string sounds, texts;
      auto& cues = CuesOf(row.member, ending);
      // The clip's value is itself a letter, so 0.35 with a bubble at heart 0 reads "0.35 B0".
      // Whole seconds print without a fraction, as in "3 B2".
      for (auto& cue : cues.sounds) join(sounds, fmt::format("{} {}{}", cue.at, char(cue.clip), cue.heart));
      for (auto& cue : cues.texts) join(texts, fmt::format("{} p{}/s{}/{}", cue.at, cue.picture, cue.slot, cue.shown));
      EXPECT_EQ(sounds, row.sounds);
      EXPECT_EQ(texts, row.texts);
    }
}
