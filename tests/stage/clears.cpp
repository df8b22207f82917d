#include "stage/rules/clears.h"

#include "net/time_control.h"
#include "tests/stage/songs.h"

using namespace GameControl;
using enum Difficult;

namespace {

constexpr bool locked = true;

MusicData linked(MusicData song, int16_t to) {
  song.linkedMusic = to;
  return song;
}
MusicData after(MusicData song, int16_t prior) {
  song.priorMusic = prior;
  return song;
}

}  // namespace

TEST(Clears, whatIsOpen) {
  Songs game({aSong(1), aSong(2, locked), linked(aSong(3, locked), 1), linked(aSong(4, locked), 2),
              after(aSong(5, locked), 2), after(aSong(6), 1)});
  struct Case {
    int16_t song;
    bool isCleared, isPriorCleared, isCanPlay;
  };
  auto check = [&](std::string_view when, std::initializer_list<Case> cases) {
    for (auto& c : cases) {
      SCOPED_TRACE(fmt::format("{}: song {}", when, c.song));
      EXPECT_EQ(IsCleared(game.song(c.song), NORMAL), c.isCleared);
      EXPECT_EQ(IsLocked(game.song(c.song), NORMAL), !c.isCleared);
      EXPECT_EQ(IsPriorCleared(game.song(c.song)), c.isPriorCleared);
      EXPECT_EQ(IsCanPlay(game.song(c.song), NORMAL), c.isCanPlay);
    }
  };
  check("nothing was played", {
                                  {1,  true,  true,  true },
                                  {2,  false, true,  true }, // the one to unlock
                                  {3,  true,  true,  true }, // its other form is open
                                  {4,  false, true,  true },
                                  {5,  false, false, false},
                                  {6,  true,  false, true }, // open, yet never cleared: its prior song has no grade
                                  {99, false, false, false}
  });
  game.cleared(2, HARD);
  UnlockMission::Update();
  check("song 2 was cleared on hard", {
                                          {2, true,  true, true},
                                          {4, true,  true, true},
                                          {5, false, true, true}
  });
  EXPECT_FALSE(IsCleared(game.song(1))) << "open, but never cleared";
  EXPECT_TRUE(IsCleared(game.song(2)));
}

TEST(Clears, boughtSongs) {
  Songs game({aSong(1, locked)});
  EXPECT_FALSE(IsUnlock(game.song(1)));
  SetForceUnlock_Client(1);
  SetForceUnlock_Client(1);
  EXPECT_TRUE(IsUnlock(game.song(1)));
  EXPECT_FALSE(IsUnlock(nullptr));
}

TEST(Clears, aNewMonthBeginsWithoutScores) {
  Songs game({aSong(1), aSong(2)});
  game.cleared(1, EASY)->highscore = 100;
  game.cleared(2, EASY)->highscore = 200;
  RecordScoreReset(1);
  RecordScoreReset(77);
  EXPECT_EQ(GetRecord(1)->highscore, 0);
  EXPECT_EQ(GetRecord(2)->highscore, 200);
  RecordScoreAllReset();
  EXPECT_EQ(GetRecord(2)->highscore, 0);
  EXPECT_EQ(GetMusicStarCount(2, EASY), 1);
}
