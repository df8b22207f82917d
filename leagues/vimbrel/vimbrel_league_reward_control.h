#pragma once
#include "content/types.h"
#include "data/records/league.h"

// What a place in the Vimbrel league gives. Open with the master tables.
class VimbrelLeagueRewardControl {
 public:
  struct RewardItemInfo {
    int32_t id = 0, quantity = 0;
    bool enable = false;
    static const JsonFields& Fields();
  };
  struct Data {                                   // a band of places, or of percentages where there are none
    explicit Data(Shared<QuarvStageRewardData>);  // throws for a list of rewards that can't be read
    Shared<QuarvStageRewardData> model;
    std::vector<RewardItemInfo> rewardItemInfo;

    int16_t Code() const { return model->code; }
    int32_t GradeMin() const { return model->gradeMin.value_or(0); }
    int32_t GradeMax() const { return model->gradeMax.value_or(0); }
    int32_t RangeMin() const { return model->rangeMin.value_or(0); }
    int32_t RangeMax() const { return model->rangeMax.value_or(0); }
    std::string LocaleName() const;
    int32_t GetItemCount() const { return int32_t(rewardItemInfo.size()); }
    Shared<DownloadPath> GetIconPath(int32_t index) const;  // null: there is none
    int32_t GetRewardValue(int32_t index) const;
  };

  static void Open();
  static void Close();
  static bool IsOpened();
  static int32_t Count();
  static Shared<Data> Find(int16_t code);  // null: there is none
};
