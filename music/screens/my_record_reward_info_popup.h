#pragma once
#include "app/popups/popup.h"
#include "music/screens/reward_tiers.h"

// "Custom/Popup_MyRecord_RewardInfo": what the month gives, and how far the player has come.
class MyRecordRewardInfoPopup : public Popup {
 public:
  enum class EVENT : int32_t { AllClose };

  struct Params : PopupParams {
    std::string period, achievementValue;
    std::vector<RewardTier> rewardParam;
  };

  Ref<Label> period, achievementValue;
  Ref<RewardTierList> rewards;

  void OnBuild() override;
  void OnAllClose() { DoEvent(EVENT::AllClose); }
  FIELDS(MyRecordRewardInfoPopup, Popup, period, achievementValue, rewards, OnAllClose)
};
