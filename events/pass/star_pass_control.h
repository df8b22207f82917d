#pragma once
#include "events/pass/pass_mission_control.h"
#include "events/pass/pass_reward_controls.h"
#include "events/pass/rules/tiers.h"
#include "events/pass/star_pass_store_control.h"

// The season pass: points lead from tier to tier, and each tier gives something, more with the premium pass. Several
// may run at once; those that do, and that the server knows, are on display. Open with the master tables.
class StarPassControl {
 public:
  struct AssetData {
    Shared<StarPassData> model;
    int16_t StarPassID() const { return model->code; }
    int16_t PassMaxTier() const { return model->passMaxTier; }
    int16_t TierPrice() const { return model->tierPrice; }  // diamonds
    const std::string& AnalyticsData() const { return model->analyticsData; }
    Term DisplayPassEventTerm() const { return TypeUtility::ToTerm(*model, 0, 0); }
    bool IsDisplayedEvent() const;
  };
  enum class STARPASS_REWARD_STATE_TYPE : int32_t { Lock, Complete, ActiveReward, Empty };
  struct StarPassReward {  // of one tier; each may be null
    Shared<FreePassRewardControl::Data> freeData;
    Shared<PremiumPassRewardControl::Data> premiumData;
  };

  class DataInfo {  // one pass that is on display
   public:
    DataInfo(StarPassStateInfo, Shared<AssetData>);

    const StarPassStateInfo& GetPassInfo() const { return info_; }
    void SetPassInfo(StarPassStateInfo info) { info_ = std::move(info); }
    const Shared<AssetData>& GetData() const { return asset_; }
    int32_t StarPassID() const { return info_.starPassID; }
    bool IsPremium() const { return info_.premium; }

    // --- Tiers. Which one it is, the server alone says.
    int16_t CurrentStarPassTier() const { return info_.tier; }
    int16_t PassMaxTier() const { return asset_->PassMaxTier(); }
    int32_t GetCurrentExperience(bool totalExp) const;  // else within the tier
    int32_t LevelUpTotalExp(int16_t tier) const;        // at which that tier is left
    int32_t CurretnPoint() const;                       // within the tier,
    int32_t NextPoint() const;                          // and what it needs
    float StarPassExperienceGaugeValue() const;
    // Points that were just granted: gives the tier before them.
    int16_t AddTierPointLevel(int32_t experience);
    void SetTierInfoData(int16_t previousTier, int16_t currentTier) { change_ = {previousTier, currentTier}; }

    // --- Their rewards.
    const StarPassReward* GetReward(int16_t tier) const;  // null: beyond the last tier
    STARPASS_REWARD_STATE_TYPE GetRewardState(bool premium, int16_t tier) const;
    void SetRewardState(bool premium, int16_t tier, bool isTaken);
    bool CanTake(bool premium, int16_t tier) const;        // now
    bool IsStarPassReward() const;                         // some can be taken
    int16_t HighlightLevel() const { return highlight_; }  // the tier that is shown in large; 0: none
    void SetCurrentHighlightTier();

    // --- What the server tells. False: it is about another pass.
    bool RefreshStarPassStateInfo(StarPassStateInfo);
    bool ChangeStarPassInfoTier(StarPassStateInfo);  // of bought tiers

    // --- Missions, by their tab. 0: of the day, else of that week.
    PassMissionControl::Tabs MissionData;
    void MissionListSorting(int16_t tab);
    bool GetMissionNewCheck(int16_t tab) const;                                                 // a reward waits
    const Shared<StarPassStoreControl::Data>& PremiumPassOpenItem() const { return product_; }  // null: it isn't sold

   private:
    StarPassStateInfo info_;
    Shared<AssetData> asset_;
    std::map<int16_t, StarPassReward> rewards_;  // by tier
    Shared<StarPassStoreControl::Data> product_;
    int16_t highlight_ = 0;
    std::optional<std::pair<int16_t, int16_t>> change_;  // of the tier, by the last mission; until its points are told

    TierProgress Progress() const;
  };

  static void Open();
  static void Close();
  static Shared<AssetData> Find(int32_t starPassID);  // null: there is no such pass, or it is over

  // --- What is on display.
  static bool IsStarPassOpen();
  static const std::vector<Shared<DataInfo>>& GetAllDisplayDatas();  // in the server's order
  static Shared<DataInfo> GetDisplayData(int32_t starPassID);        // null: it isn't there
  static inline int32_t StarPassID = -1;                             // the player looks at this one
  static Shared<DataInfo> DisplayData() { return GetDisplayData(StarPassID); }
  static bool StarPassPremiumState(int32_t starPassID);
  static bool StarPassRewardNewMark(int32_t starPassID), IsTotalMissionNewCheck(int32_t starPassID);
  static bool IsTotalNewMark(int32_t starPassID);
  static bool IsTotalNewMark();

  // --- What gets old.
  static DateTime RefreshTime();         // then the state is asked for anew; DateNone: never, as below
  static DateTime MissionRefreshTime();  // then the missions of another day begin
  static bool IsMissionListDue();        // it has come, maybe days ago; nobody asks just now or was just refused

  // --- These ask the server, then change what is known here, then answer with the code.
  using Answer = std::function<void(int32_t result)>;
  static void GetStarPassState(Answer);                              // -15001: no pass runs
  static void RefreshStarPassInfo(Answer, const Shared<DataInfo>&);  // of one pass alone
  static void GetMissionList(Answer);
  static void GetBuyTier(Answer, int32_t starPassID, int16_t tier);  // the tier to reach
  using Claimed = std::function<void(int32_t result, const std::vector<RecentProvide>&)>;
  static void GetMissionReward(int64_t progressId, Claimed);
  static void GetTierReward(Claimed, int32_t starPassID, int16_t tier, bool premium);
  static void GetTierRewardAll(Claimed, int32_t starPassID);  // all that can be taken

  // A push tells how far a mission is. Gives its name when the reward waits.
  static std::string GetTitleAndRefreshMissionInfo(const MissionInfo&);
};
