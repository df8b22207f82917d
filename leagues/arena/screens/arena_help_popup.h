#pragma once
#include "app/popups/popup.h"
#include "wallet/currencies.h"

// "Custom/Popup_Arena_Help": what the arena is, on five tabs. The first one has the rewards.

class ArenaRewardInfoItem : public View {
 public:
  struct Params {
    int32_t gradeMin = 0, gradeMax = 0;  // places from 0, the upper one behind the last
    std::string rankLocale;
    int32_t rewardQuantity = 0;
  };
  using View::Refresh;
  void Refresh(const Params&);

  std::vector<Ref<Object>> medals;  // of the first three
  Ref<Label> tx, quantity;
  FIELDS(ArenaRewardInfoItem, View, medals, tx, quantity)
};

class ArenaHelpPopup : public Popup {
 public:
  enum class TabType : int32_t { Union, Basic, Entry, Play, Reward };

  struct Params : PopupParams {
    std::array<std::string, 5> tabNames;
    struct Section {
      std::string title, content;
    };
    std::array<Section, 3> union_;  // score, entry, benefit
    std::string rewardTitle;
    std::vector<ArenaRewardInfoItem::Params> rewards;
    std::array<std::string, 4> contents;  // of the other tabs
    std::string coin;
  };
  void OnBuild() override;
  void OnClickTabButton(Ref<Object> button);

  std::vector<Ref<Toggle>> tabButtons;
  std::vector<Ref<Label>> tabTexts;
  Ref<Object> itemType1, itemType2;  // the first tab, and the others
  std::vector<Ref<Label>> sectionTitles, sectionContents;
  Ref<Label> rewardTitleText, rewardIconText, contentText, iconText;
  Ref<ArenaRewardInfoItem> originListItem;  // is copied for each reward
  FIELDS(ArenaHelpPopup, Popup, tabButtons, tabTexts, itemType1, itemType2, sectionTitles, sectionContents,
         rewardTitleText, rewardIconText, contentText, iconText, originListItem, OnClickTabButton)

 private:
  TabType currentTab_{};
  std::vector<Ref<ArenaRewardInfoItem>> rewards_;
  void SetContent(TabType);
  void ShowSummary(const Params&);
};
