/*
 * Describes a season, its free and premium rewards, its missions, the product that sells it and
 * the player's progress. Rewards and missions have no dates of their own: starPassID leads to the
 * StarPassData that has them. The dates in StarPassStoreData come from its store base and are kept
 * apart from those of the season.
 */
#pragma once
#include "data/records/store.h"
#include "foundation/term.h"

// The season pass.

struct StarPassData : IAsset, ITiming {
  int16_t passMaxTier = 0;
  std::string analyticsData;
  int16_t tierPrice = 0;  // diamonds
  static const JsonFields& Fields();
};

struct FreePassRewardData : IAsset {
  int16_t index = 0;
  int16_t starPassID = 0;
  std::optional<int16_t> freePassitemIcon;
  int16_t passTier = 0;
  std::optional<int32_t> freePassRewardQuantity;  // none: no reward
  // If tier 1 begins at 0 and needs 100, tier 2 begins at 100; if that needs 150, tier 3 begins at
  // 250. An int16_t ends the sums at 32767.
  int16_t passExperience = 0;                     // to the next tier
  int16_t passCumulativeExperience = 0;           // at which this tier begins
  static const JsonFields& Fields();
};

struct PremiumPassRewardData : IAsset {
  int16_t starPassID = 0;
  std::string previewImage;
  int16_t passTier = 0;
  std::optional<int32_t> premiumPassQuantity;
  int16_t premiumPassitemIcon = 0;
  bool preview = false;
  static const JsonFields& Fields();
};

struct PassMissionData : IAsset {
  int16_t index = 0;
  int16_t passMissionID = 0;
  int32_t itemName = 0;
  int16_t itemIcon = 0;
  std::string uri;
  int32_t titleLocale = 0, descLocale = 0;
  int16_t starPassID = 0;
  int16_t weeklymissionType = 0;            // 0: daily, else the week
  std::optional<int16_t> dailyMissionType;  // the weekday, from Sunday
  int16_t conditionCode = 0;
  int64_t value = 0;  // what the condition counts up to
  int32_t rewardQuantity = 0;
  static const JsonFields& Fields();
};

struct StarPassStoreData : IOrderedStoreRealMoneyAsset {
  int32_t passName = 0, description = 0;
  std::string productImage;
  std::string currencyCode, analyticsData;
  int16_t starPassID = 0;
  static const JsonFields& Fields();
};

// How far the player is.
struct StarPassStateInfo {
  struct TierRewards {
    int16_t tier = 0;
    // The two rewards of a tier are taken separately, so one flag says nothing about the other.
    bool freePassReward = false, premiumPassReward = false;  // taken
    static const JsonFields& Fields();
  };
  int16_t starPassID = 0, tier = 0, experience = 0;
  bool premium = false;
  int64_t createdAt = 0;
  std::vector<TierRewards> tierRewards;
  static const JsonFields& Fields();
};
