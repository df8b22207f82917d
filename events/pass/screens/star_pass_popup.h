#pragma once
#include "app/popups/popup.h"
#include "events/pass/screens/pass_mission_view.h"
#include "events/pass/screens/tier_list.h"

// "Custom/Popup_StarPass": one season pass with its tiers and missions.
class StarPassPopup : public Popup {
 public:
  enum class TAB_TYPE : int32_t { TIER_REWARD_VIEW, MISSION_VIEW };
  enum class EVENT : int32_t { RewardAll, TierBuy, StarPassBuy, Tick };  // Tick: twice a second while it is seen

  struct Params : PopupParams {
    std::string seasonEndTime, remainString;
    DateTime endAt;
    int16_t tierLevel = 1;
    float tierGauge = 0;
    std::string pointTitle, pointText, tierBuyBtnText;
    std::array<std::string, 2> menuTitle;
    std::array<bool, 2> menuNewMark{};
    TAB_TYPE openTabType{};
    StarPassTierRewardView::Params tierRewardParams;
    StarPassMissionView::Params missionParams;
    std::function<void(EVENT)> eventCallback;
  };
  // The present values, which keep tab and callbacks. `begins`: the list of tiers stands at the player's again.
  void PopupSettingRefresh(const Params&, bool begins);

  void OnClickTabMenu(Ref<Object> tab);
  void OnClickRewardAllBtn() { Tell(EVENT::RewardAll); }
  void OnTierBuyBtn() { Tell(EVENT::TierBuy); }
  void OnStarPassBuyBtn() { Tell(EVENT::StarPassBuy); }

  void OnBuild() override;
  void Show() override;
  void Hide() override;
  void eachFrame() override;

  Ref<Label> seasonEndTime, remainTime, tierLevel, pointTitle, pointText;
  Ref<Image> tierGauge, tierGaugeTail;
  ButtonCache tierBuyBtn;
  struct TabMenu {
    Ref<Object> off, on, newMark;
    std::vector<Ref<Label>> title;
    GROUP_FIELDS(TabMenu, off, on, newMark, title)
  };
  std::vector<TabMenu> tabMenu;
  Ref<StarPassTierRewardView> rewardView;
  Ref<StarPassMissionView> missionView;
  Ref<Animation> tabContents;  // how those of another tab come in
  FIELDS(StarPassPopup, Popup, seasonEndTime, remainTime, tierLevel, pointTitle, pointText, tierGauge, tierGaugeTail,
         tierBuyBtn, tabMenu, rewardView, missionView, tabContents, OnClickTabMenu, OnClickRewardAllBtn, OnTierBuyBtn,
         OnStarPassBuyBtn)

 private:
  TAB_TYPE tabType_{};
  bool isHidden_ = false;
  double nextTick_ = 0;
  int16_t tier_ = 1;
  float fullGauge_ = 0;  // what the gauge grows to
  void Tell(EVENT);
  void FillGauge(double sec);
  void SetGauge(float);
  void ShowTab();
};
