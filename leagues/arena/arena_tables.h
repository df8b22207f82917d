#pragma once
#include "content/types.h"
#include "data/records/league.h"
#include "foundation/types.h"

// What the tables say of the arena. They aren't among those that are downloaded, and nothing opens these controls: each
// look-up finds nothing.

class ArenaInfoControl {
 public:
  struct Data {
    Shared<ArenaInfoData> model;

    int16_t Code() const { return model->code; }
    LeagueWeeklyClass EntryLeagueClass() const { return LeagueWeeklyClass(model->entryLeague); }
    std::string ArenaLocale() const, HelpLocale(size_t index) const;  // from 0 to 5
    DateTime ArenaStartTime() const, ArenaEndTime() const;            // DateNone: the row has none

    // --- Up to two fees and gifts, by 0 and 1. A picture that is null hides its item.
    Shared<DownloadPath> EntryFeeIcon(size_t index) const, EntryRewardIcon(size_t index) const;
    int32_t EntryFeeValue(size_t index) const { return model->entryFeeValue[index]; }
    int32_t EntryRewardValue(size_t index) const { return model->entryRewardValue[index]; }
    PaymentCategory Payment(size_t index) const { return PaymentCategory(model->payment[index]); }
  };

  static void Open();
  static void Close();
  static bool IsOpened();
  static Shared<Data> Find(int16_t code);  // these give null when there is none
  static Shared<Data> FindArenaDataOpen(std::optional<LeagueWeeklyClass> entryLeague, DateTime now);
  static Shared<Data> FindArenaData(std::optional<LeagueWeeklyClass>);  // the last one, open or not
  static DateTime FindNextArenaTime(LeagueWeeklyClass, DateTime now);   // DateLast: none is to come
};

// What a range of ranks gets at the arena's end.
struct ArenaReward {
  Shared<ArenaRewardData> model;

  int16_t Code() const { return model->code; }
  int32_t GradeMin() const { return model->gradeMin; }
  int32_t GradeMax() const { return model->gradeMax.value_or(-1); }  // behind the last rank; -1: there is no last one
  PaymentCategory ItemCategory() const { return PaymentCategory(model->itemCategory); }
  int32_t RewardItem() const { return model->rewardItem; }
  int32_t RewardValue() const { return model->rewardValue; }
  std::string RankingLocale() const;
};

class ArenaRewardControl {
 public:
  using Data = ArenaReward;
  static void Open();
  static void Close();
  static bool IsOpened();
  static Shared<Data> Find(int16_t code);
  static Shared<Data> FindDetailInfo(int32_t rank);
  static int32_t TotalCount();
};
