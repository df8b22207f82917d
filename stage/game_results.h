#pragma once
#include "data/records/music.h"
#include "stage/member_score.h"

class IngameView;

namespace GameControl {

// How a play went. The play scene writes it after a clear, the result screen shows it and sends it to the server.
struct Results {
  bool IsStageClear = false;
  bool IsVimbrelLeague = false;  // where the play counts, whatever the player has chosen since
  bool IsReported = false;       // the server knows of the play
  bool IsNewRecord = false;
  bool IsMonthlyAchievement = false;  // the month's qualifying score was reached for the first time
  bool IsMissionCompleted = false;
  bool IsChallengeMode = false;
  bool IsAllSuperPerfect = false;  // no judged note was anything else

  int32_t MissCount = 0, GoodCount = 0, PerfectCount = 0, SPerfectCount = 0;
  int32_t NoneCount = 0;  // notes that weren't judged
  int32_t LongExceptCount = 0, RehearsalMiss = 0, NoteCount = 0;
  int32_t bonusScore = 0;  // shown apart from the score
  int32_t TotalScore = 0, MaxCombo = 0;
  int32_t StarMissCount = 0, StarGoodCount = 0, StarPerfectCount = 0, StarSPerfectCount = 0;  // of the Vimbrel league

  bool IsCollectEvent = false;
  int32_t CollectCount = 0;

  std::vector<CardScore> CardScoresWithOrderIndex;  // in the order of the artists
  std::vector<CardScore> CardScoresWithScore;       // the best first
  std::vector<CardScore> CardScoresWithExistsCard;  // ... and only those that had a card
  Shared<CardItem> LeaderCard;

  int32_t StarCount = 0;
  int32_t GameMoney = 0, GameMoneyLevelBonus = 0;  // rhythm points
  double AnniversaryBonusValue = 0;                // percent
  int32_t AnniversaryBonusScore = 0;

  std::string ToJsonCardScore() const;  // [{"o":123,"s":4567}]: the cards by their objectID
};

// Of the last play; null before the first. Each play begins with new ones.
const Shared<Results>& ResultsInstance();
Shared<Results> OpenResults();
void CloseResults();

// Into ResultsInstance, and into the player's record of the song.
void WriteResultData(const IngameView&, bool isCleared, bool isClearedChallenge);

// The card that others see beside the player's name: that of the best play of the league's week. Null: none.
Shared<CardItem> CalcLeaderCard(int32_t totalScore, const Shared<CardItem>& leaderCardNew);
std::optional<LeaderCard> ToLeaderCard(const Shared<CardItem>&);

// What the server makes of a completed play, done here too. A grade is given for the difficulty that was played. True:
// the score is the player's best of this month or season.
bool SetRecord_ForClient(int16_t musicCode, int32_t score, int64_t timeMs, std::optional<ScoreGrade> easyGrade,
                         std::optional<ScoreGrade> normalGrade, std::optional<ScoreGrade> hardGrade,
                         bool isAllSuperPerfect);

// Lost plays in a row at a difficulty that was never cleared.
void StageFailed(int16_t musicCode, Difficult);
int32_t GetStageFailedCount(int16_t musicCode, Difficult);

// A copy of ResultsInstance that the device keeps for the player.
void SaveResults();
void LoadResults();

}  // namespace GameControl
