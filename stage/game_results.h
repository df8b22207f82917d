#pragma once
#include "carddata/card_score.h"

namespace GameControl {

// How a play went. The play scene writes it after a clear, the result screen shows it and sends it to the server.
struct Results {
  bool IsStageClear = false;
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

}  // namespace GameControl
