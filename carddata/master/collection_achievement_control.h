#pragma once
#include "data/records/cards.h"

// The two ladders of the card book, each with a reward on every step: one is climbed by cards, one by theme points.
class CollectionAchievementDataControl {
 public:
  enum class TYPE : int16_t { CARD, THEME };

  struct Data {
    Shared<CollectionAchievementData> model;

    int16_t Code() const { return model->code; }
    int16_t CollectionPointType() const { return model->collectionPointType; }
    int16_t Level() const { return model->level; }
    int32_t PointValue() const { return model->pointValue; }  // needed for it
    std::string MissionLocale() const;
    int32_t RewardItem() const { return model->rewardItem.value_or(0); }
    int32_t RewardQuantity() const { return model->rewardQuantity.value_or(0); }
    int32_t ScoreQuantity() const { return model->scoreQuantity.value_or(0); }
    int16_t RewardIcon() const { return model->rewardIcon; }
  };

  static void Open();
  static void Close();
  static Shared<Data> Find(int16_t code);                // null: there is no such step
  static const std::vector<Shared<Data>>& Ladder(TYPE);  // the lowest step first

  // --- Where the player stands.
  static Shared<Data> CurrentLevel(TYPE);  // the step to claim next; null for an empty ladder
  static int32_t CurrentIndex(TYPE);
  static bool AllClear(TYPE);  // every step was claimed; CurrentLevel is the last one then
  static void SetAchievement(int16_t cardCode, int16_t themeCode, int32_t userBuff);  // as the server says
  static void SetNextLevel(TYPE);                                                     // after a claim
  static int32_t CardBookThemeBuffBonusScore();
};
