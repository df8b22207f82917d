#pragma once
#include "data/records/league.h"
#include "engine/engine.h"

// What the tables say of the weekly league's classes. Open with the master tables.

class LeagueWeeklyInfoControl {
 public:
  struct Data {
    Shared<LeagueWeeklyInfoData> model;

    int16_t Code() const { return model->code; }
    std::string ClassName() const, BonusReward() const, BonusText() const;
    Color ClassColor() const;
    const std::string& TipImageUrl() const { return model->tipImage; }
    int16_t Degrade() const { return model->degrade; }
    int16_t Promote() const { return model->promote; }
    double ScoreRate() const { return model->scoreRate; }
  };

  static void Open();
  static void Close();
  static bool IsOpened();
  static Shared<Data> Find(int32_t leagueClass);  // null: there is no such class
};

// What a rank gets at the end of a week. One row of each class stands for the class itself.
struct LeagueRankReward {
  Shared<LeagueWeeklyRewardData> model;
  Shared<LeagueWeeklyInfoControl::Data> info{};  // of a class's own row; else null

  int16_t Code() const { return model->code; }
  LeagueWeeklyClass LeagueClass() const { return model->leagueClass; }
  int32_t Grade() const { return model->grade; }  // the rank, from 0
  int32_t Quantity() const { return model->quantity; }
  int32_t ItemType() const { return model->itemType; }  // a providable item
  PaymentCategory PaymentCat() const { return model->paymentCategory; }

  std::string BonusReward() const { return info ? info->BonusReward() : ""; }
  std::string BonusText() const { return info ? info->BonusText() : ""; }  // of the rhythm points after a play
  Color ClassColor() const { return info ? info->ClassColor() : Color(0, 0, 0, 0); }
};

class LeagueWeeklyRewardControl {
 public:
  using Data = LeagueRankReward;
  using Rows = std::vector<Shared<Data>>;

  static void Open();
  static void Close();
  static bool IsOpened();

  static Shared<Data> Find(int16_t code);            // these give null when there is none
  static Shared<Data> FindClass(LeagueWeeklyClass);  // the class's own row
  static Shared<Data> FindDetailInfo(int32_t leagueClass, int32_t rank);
  static Rows GetLeagueData(int32_t leagueClass);                // what its ranks get
  static int32_t GetTotalTierCount();                            // three classes each
  static std::vector<int16_t> GetAllClassIndex(bool isReverse);  // reverse: the highest first

  static std::string GetClassName(int32_t leagueClass);  // empty for an unknown class
  static std::string GetTierName(int32_t leagueClass);
};
