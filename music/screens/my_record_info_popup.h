#pragma once
#include "app/popups/popup.h"
#include "music/album_views.h"
#include "music/screens/reward_tiers.h"

// A month, and the player's best score of it.
class MyRecordInfoCellView : public Component {
 public:
  struct Param {
    std::string monthText, score;
    bool isPlay = false, isCurrentMonth = false;
  };
  Ref<Label> month, score;
  Ref<Object> selectBgObj;

  void SetItem(const Param&, bool currentYear);
  FIELDS(MyRecordInfoCellView, Component, month, score, selectBgObj)
};

// "Custom/Popup_MyRecord": the player's records of a song, a year at a time, and what the month's records give. Whoever
// opens it answers its events.
class MyRecordInfoPopup : public Popup {
 public:
  enum class EVENT : int32_t { Left, Right, WordRecord, MyRecord, Reward, Guide };  // the first two with the shown year

  struct Params : PopupParams {
    AlbumItemViewParams musicParam;
    Shared<DownloadPath> picture;
    std::string scoreValue, achievementValue;
    std::vector<std::string> years;  // the oldest first
    std::vector<MyRecordInfoCellView::Param> months;
    std::vector<RewardTier> rewards;
    bool isHelpActive = false;
  };

  Ref<RawImage> ingameImage;
  Ref<MyRecordAlbumItemView> album;
  Ref<Label> scoreValue, achievementValue, year;
  std::vector<Ref<MyRecordInfoCellView>> myRecordInfoItems;  // January first
  Ref<RewardTierList> myRecordRewardInfo;
  Ref<Object> myRecordInfoObj, myRecordRewardObj;  // the months, or the rewards
  Ref<Object> rewardButton, monthlyScoreButton, leftButton, rightButton, helpButton;

  void OnBuild() override;
  void OnRefresh() override;
  void SetPage(int32_t);  // the year at that place
  void ShowRewards(bool);

  void OnLeftArrow(), OnRightArrow(), OnWorldRecord(), OnMyRecord(), OnReward(), OnGuide();
  FIELDS(MyRecordInfoPopup, Popup, ingameImage, album, scoreValue, achievementValue, year, myRecordInfoItems,
         myRecordRewardInfo, myRecordInfoObj, myRecordRewardObj, rewardButton, monthlyScoreButton, leftButton,
         rightButton, helpButton, OnLeftArrow, OnRightArrow, OnWorldRecord, OnMyRecord, OnReward, OnGuide)

 private:
  int32_t pageIndex_ = 0;
};
