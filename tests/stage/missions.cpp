#include "stage/missions.h"

#include "tests/stage/songs.h"

using namespace GameControl;
using enum Difficult;

namespace {

constexpr bool locked = true;

Challenge challenge(int16_t song, Difficult difficult, uint8_t tries) {
  return {.musicID = song, .difficult = int16_t(difficult), .achieveReference = 5000, .remainingCount = tries};
}

}  // namespace

TEST(Missions, whatAPlayIsFor) {
  Songs game({aSong(1), aSong(2, locked)});
  game.cleared(2, EASY);
  UnlockMission::Update();  // song 2 on normal and hard
  ChallengeMission::Set(challenge(1, EASY, 3));
  EXPECT_EQ(GetGoalsValue(game.song(1), EASY), 5000);
  EXPECT_EQ(GetGoalsValue(game.song(1), HARD), noGoal);
  EXPECT_EQ(GetGoalsValue(game.song(2), EASY), noGoal);
  EXPECT_EQ(GetGoalsValue(game.song(2), HARD), unlockGoal);

  ChallengeMission::Set(challenge(1, HARD, 3));
  EXPECT_EQ(GetGoalsValue(game.song(1), HARD), noGoal) << "a song to unlock there goes before the challenge";

  ChallengeMission::Set(challenge(1, EASY, 3));
  SelectedRehearsal.Set(Rehearsal::REHEARSAL);
  EXPECT_FALSE(ChallengeMission::IsMision());
  EXPECT_FALSE(ChallengeMission::IsMision(1, EASY));
  SelectedRehearsal.Set(Rehearsal::STANDARD);
  EXPECT_TRUE(ChallengeMission::IsMision(1, EASY));
  LeagueMode = LEAGUE_TYPE::Vimbrel;
  EXPECT_FALSE(ChallengeMission::IsMision());
  EXPECT_FALSE(ChallengeMission::IsMision(1, EASY));
}

TEST(Missions, aLinkedSongUnlocksToo) {
  auto other = aSong(3, locked);
  other.linkedMusic = 2;
  Songs game({aSong(2, locked), other});
  EXPECT_EQ(UnlockMission::GetMusicCode(EASY), 2);
  EXPECT_TRUE(UnlockMission::IsMision(game.song(3), EASY));
  game.cleared(2, EASY);
  UnlockMission::Update();
  EXPECT_EQ(UnlockMission::GetMusicCode(EASY), -1);
  EXPECT_FALSE(UnlockMission::IsMision(game.song(3), EASY));
}

TEST(Missions, whatNeedsAnotherSongUnlocksAfterIt) {
  auto later = aSong(2, locked), first = aSong(3, locked);
  later.priorMusic = 3;
  later.index = 1, first.index = 2;  // "Hardest first", for a newcomer
  Songs game({later, first});
  EXPECT_EQ(UnlockMission::GetMusicCode(EASY), 3);
  game.cleared(3, EASY);
  UnlockMission::Update();
  EXPECT_EQ(UnlockMission::GetMusicCode(EASY), 2);
}

TEST(Missions, triesAreCountedDown) {
  Songs game({aSong(1)});
  SetSelectedMusicCode(1);
  SetSelectedDifficult(EASY);
  ChallengeMission::SetResult(challenge(1, EASY, 2));
  EXPECT_EQ(ChallengeMission::BeforeCount, 3);

  auto fail = [] {
    ChallengeMission::CheckMissionNotServer();
    ChallengeMission::CheckMissionStateClear();
  };
  fail();
  EXPECT_EQ(ChallengeMission::TryCount, 1);
  EXPECT_TRUE(ChallengeMission::IsMision());
  fail();
  EXPECT_FALSE(ChallengeMission::IsMision());
  EXPECT_EQ(ChallengeMission::BeforeCount, 0);
  fail();
  EXPECT_EQ(ChallengeMission::BeforeCount, 0) << "there was nothing to fail";

  ChallengeMission::SetResult(challenge(1, EASY, 5));
  EXPECT_EQ(ChallengeMission::BeforeCount, 3);
  ChallengeMission::SetResult({});
  EXPECT_EQ(ChallengeMission::BeforeCount, -1);
  EXPECT_FALSE(ChallengeMission::IsMision());
}
