/*
 * Plays a song from the request for its start to the return to the song list, and compares the
 * game's books with the server's. WholePlay signs in, chooses the song and opens the loading
 * scene; begin(), play() and readResult() then have to follow in that order. Popups on the way are
 * closed by goOn(), and the server's log shows which requests were made and which were repeated.
 */
#include "app/popups/popup.h"
#include "server/leagues/weekly_league.h"
#include "stage/game_records.h"
#include "stage/game_results.h"
#include "tests/stage/loading.h"
#include "tests/support/log_lines.h"
#include "tools/tours/performer.h"

// A play from the start at the server to the rewards in the top bar, as players go through it.

using namespace GameControl;

namespace {

struct WholePlay : LoadingGame {
  size_t seen = 0;  // requests before the play

  explicit WholePlay(std::initializer_list<const char*> lost = {}) {
    player([](auto& each, auto& world) { standin::countForWeek(world, each, 1, 99'999'999); });  // passes nobody more
    // record() reads song 2 as well; the two numbers have to stay the same.
    select(2, Difficult::EASY);
    install();
    for (auto command : lost) server.fault(command, "lost", 1);
    // Taken after the setup and before the scene opens, so that requests() begins with those of
    // the play.
    seen = server.log().size();
    SceneControl::OpenScene(SCENE_TYPE::IngameLoading);
  }

  // Closes what asks something, until the condition holds.
  bool goOn(const std::function<bool()>& condition, double seconds = 120) {
    // The time counts in steps of 0.2 seconds; the half second before a tap isn't taken off. So
    // 120 is the time spent waiting, not the whole.
    for (; seconds > 0 && !condition(); seconds -= 0.2) {
      run(0.2);
      auto popup = Popup::Focused();
      if (Popup::IsActive() && popup && popup->btnOk && popup->btnOk.Interactable()) {
        run(0.5);
        tap(popup->btnOk.gameObject);
      }
    }
    return condition();
  }
  void begin() {
    // There is no view until its scene has come, hence the look at Instance before its State.
    ASSERT_TRUE(goOn([] { return IngameView::Instance && IngameView::Instance->State == IngameView::STATE::Running; }));
  }
  void play(Performer::Skill skill) {
    begin();
    Performer(*this, skill).Play();
    ASSERT_TRUE(reaches(SCENE_TYPE::Result));
  }
  void readResult() {
    ASSERT_TRUE(goOn([this] {
      // The button may be there before it can be used; its dump says "disabled" until then.
      return !dump("btnSelectMusic").empty() && dump("btnSelectMusic").find("disabled") == std::string::npos;
    }));
    run(1);
    tap("btnSelectMusic");
    ASSERT_TRUE(goOn([] { return SceneControl::SceneId() == SCENE_TYPE::SelectMusic && IsSettled(); }));
  }
  std::string requests() {
    std::string all;
    // Kept under a name, because the span below only points into it.
    auto log = server.log();
    for (auto& request : std::span(log).subspan(seen))
      if (request.what.find('/') == std::string::npos && request.what != "CardBook.regist")  // not of every card
        all += request.what + (request.resent ? " (again) " : " ");
    return all;
  }
  static std::string record() {  // of the song, but for the moment of the play
    auto copy = *GetRecord(2);
    // Works on a copy and sets both times to 0. The game and the server note the moment on their
    // own, and a difference of theirs would hide whether the rest agrees.
    copy.updatedAt = copy.worldrecordUpdatedAt.emplace(0);
    return toText(copy);
  }
  void readRecords() {
    bool isRead = false;
    GetStageStatus([&](int32_t) { isRead = true; });
    ASSERT_TRUE(runUntil([&] { return isRead; }));
  }
};

}  // namespace

TEST(WholePlay, fromTheSongsAndBack) {
  WholePlay game;
  auto headphones = UserControl::Headphone(), points = UserControl::RhythmPoint();
  game.play(Performer::Skill::Mixed);
  auto& r = *ResultsInstance();
  // A mixed play has to contain misses as well as good and best hits, or the comparison of the
  // records below would prove little.
  EXPECT_GT(r.MissCount, 0);
  EXPECT_GT(r.GoodCount, 0);
  EXPECT_GT(r.SPerfectCount, 0);
  // Added up while the result is still open, since readResult() leaves that scene.
  auto earned = r.GameMoney + r.GameMoneyLevelBonus;
  game.readResult();
  EXPECT_EQ(game.requests(), "Game.stageStart Game.stageComplete Game.getGotchaCard LeagueWeekly.getRank ");
  EXPECT_EQ(UserControl::Headphone(), headphones - 1);
  EXPECT_EQ(UserControl::RhythmPoint(), points + earned);
  EXPECT_EQ(game.wallet(), game.serverWallet());
  // First the record as the game wrote it after the play, then the one read from the server: both
  // must give the same text.
  auto own = game.record();
  game.readRecords();
  EXPECT_EQ(game.record(), own);
}

TEST(WholePlay, lostAnswersCountOnce) {
  WholePlay game({"Game.stageStart", "Game.stageComplete"});
  auto headphones = UserControl::Headphone();
  game.play(Performer::Skill::Perfect);
  game.readResult();
  // The log shows both requests twice, yet one headphone is gone: the server recognizes the
  // repetition.
  EXPECT_EQ(game.requests(),
            "Game.stageStart Game.stageStart (again) Game.stageComplete Game.stageComplete (again) "
            "Game.getGotchaCard LeagueWeekly.getRank ");
  EXPECT_EQ(UserControl::Headphone(), headphones - 1);
  EXPECT_EQ(game.wallet(), game.serverWallet());
}

TEST(WholePlay, interruptedInTheCountdownItIsPausedAgain) {
  WholePlay game;
  game.begin();
  game.run(1);
  game.tap("BtnPause");
  game.run(0.5);
  // Begins after the pause, so it collects just what the countdown and the interruption write.
  LogLines log;
  game.tap("pausePopupObj/resume");
  game.run(2.9);  // its beeps are over
  // The app goes to the background 2.9 seconds after the resume, with the countdown still on. Back
  // again, the player must find the pause popup and not a running song.
  game.setPaused(true);
  game.run(1);
  game.setPaused(false);
  game.run(0.5);
  EXPECT_FALSE(game.dump("pausePopupObj/resume").empty());
  EXPECT_EQ(log.lines, std::vector<std::string>());
}
