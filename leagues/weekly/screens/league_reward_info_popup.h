#pragma once
#include "app/players/league_class_view.h"
#include "app/popups/popup.h"
#include "wallet/currencies.h"

// "Custom/Popup_League_Reward_Info": what the weekly league gives. The first tab has a line for each class, the others
// one for each rank of their three classes.

class WeeklyRewardItem : public View {
 public:
  std::vector<Ref<Object>> rewardIcons;  // diamond, rhythm point, headphone, coin
  Ref<Label> quantityText;
  Ref<Object> selected;
  FIELDS(WeeklyRewardItem, View, rewardIcons, quantityText, selected)
};

class WeeklyRewardItems : public View {
 public:
  struct Total {
    int32_t leagueClass = 0;
    std::string leagueName;
    int32_t averageScore = 0;
    std::string bonusText;
    bool selected = false;
  };
  struct Detail {
    int32_t grade = -1;  // the rank, from 0
    struct Item {
      PaymentCash::TYPE rewardType = PaymentCash::TYPE::NONE;
      int32_t rewardQuantity = 0;
      bool selected = false;
    };
    std::array<Item, 3> items;  // of each class of the tier
  };
  using View::Refresh;
  void Refresh(const Total&);
  void Refresh(const Detail&);

  // --- Of a class.
  Ref<LeagueClassView> leagueClass;
  Ref<SpritesComponent> lightSprites;  // by tier
  Ref<Image> lightImage;
  Ref<Label> averageText, bonusText;
  Ref<Object> bonusIcon, selected;
  // --- Of a rank.
  std::vector<Ref<Object>> rankIcon;  // of the first three
  Ref<Label> rankText;
  std::vector<Ref<WeeklyRewardItem>> items;  // of each class of the tier
  FIELDS(WeeklyRewardItems, View, leagueClass, lightSprites, lightImage, averageText, bonusText, bonusIcon, selected,
         rankIcon, rankText, items)
};

class LeagueRewardInfoPopup : public Popup {
 public:
  struct Params : PopupParams {
    std::vector<std::string> tabNames;  // all classes, then the tiers
    int32_t totalTierCount = 0;
    std::string innerHeader1, innerHeader2, innerHeader3;
    std::vector<WeeklyRewardItems::Total> classes;
    std::function<std::vector<WeeklyRewardItems::Detail>(int32_t tier)> ranksOf;
    std::function<std::string(int32_t leagueClass)> nameOf;
  };
  void OnBuild() override;
  void OnClickTabButton(Ref<Object> button);

  std::vector<Ref<Toggle>> tabButtons;
  std::vector<Ref<Label>> tabTexts;
  struct List {
    Ref<Object> base, content;
    Ref<WeeklyRewardItems> originItem;  // is copied for each line
    std::vector<Ref<Label>> headers;
    GROUP_FIELDS(List, base, content, originItem, headers)
  };
  List total, detail;
  std::vector<Ref<LeagueClassView>> headerClasses;  // of the tier
  FIELDS(LeagueRewardInfoPopup, Popup, tabButtons, tabTexts, total, detail, headerClasses, OnClickTabButton)

 private:
  int32_t currentTab_ = 0;
  std::vector<Ref<WeeklyRewardItems>> classLines_, rankLines_;
  void ShowTab(int32_t);
};
