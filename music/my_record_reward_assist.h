#pragma once
#include "music/screens/reward_tiers.h"

// What a month gives for the songs whose qualifying score the player has reached.
class MyRecordRewardAssist {
 public:
  static void Open(std::function<void(bool isAll)> closed);  // isAll: what lies behind it is to close, too

  static std::vector<RewardTier> GetRewardsParam(bool isSelecting);  // the most songs first; marks the player's own
  static std::string AchievementValue();                             // "12/345", of all songs
};
