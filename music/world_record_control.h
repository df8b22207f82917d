#pragma once
#include "content/types.h"
#include "data/records/music.h"

// The seasons of the world records, and their rewards. A season has a row for each rank that it rewards.
class WorldRecordControl {
 public:
  struct Data {
    Shared<WorldRecordData> model;

    int16_t Code() const { return model->code; }
    int16_t SeasonCode() const { return model->seasonCode; }
    int32_t Rank() const { return model->rank.value_or(-1); }
    bool Version() const { return model->version.has_value(); }  // ranks are rewarded, else the number of songs
    int32_t MaxRewardAchieveCount() const { return model->rewardAchieveCount.value_or(0); }

    Shared<DownloadPath> Icon(size_t place) const;  // 0 to 4; null: none there
    int32_t Quantity(size_t place) const { return model->quantity.at(place).value_or(0); }
    int32_t RewardCount() const;

    Term DisplayTerm() const { return TypeUtility::ToTerm(*model, 0, 0); }
    bool IsDisplayed(DateTime now) const { return DisplayTerm().Contains(now); }
    DateTime StartAt() const, EndAt() const;  // DateNone: open
    std::string PeriodText() const;
  };

  static void Open();
  static void Close();
  static Shared<Data> Find(int16_t code);                                   // null: there is no such row
  static Shared<Data> FindSeasonData(int16_t seasonCode);                   // its first row
  static std::vector<Shared<Data>> FindSaesonDataList(int16_t seasonCode);  // all of them

  // The season in force, -1 for none.
  static int16_t GetCurrentWorldRecordSeasonCode();
  static int16_t GetCurrentWorldRecordSeasonCode(DateTime);
  // Those that have begun, and ended within so many years, the present one included.
  static std::vector<int16_t> GetWorldRecordCodes(int16_t year);
};
