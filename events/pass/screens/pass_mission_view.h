#pragma once
#include "events/clones.h"
#include "events/missions/mission_item.h"
#include "events/missions/mission_tab.h"

// The missions of a season pass: those of the day, and of each week.
class StarPassMissionView : public View {
 public:
  struct Params {
    int16_t selectToggle = 0;
    std::vector<MissionTab::Params> tabs;
    std::vector<MissionItem::Params> missions;  // of that tab
    std::function<void(int16_t tab)> ClickWeeklyCallBack;
  };
  void RefreshView(const Params&);

  void OnValueChanged(Ref<Object> toggle);

  std::vector<Ref<MissionTab>> tabMenu;
  Ref<MissionItem> itemType;
  Ref<ScrollView> scrollRect;
  FIELDS(StarPassMissionView, View, tabMenu, itemType, scrollRect, OnValueChanged)

 private:
  int16_t selectType_ = 0;
  Clones<MissionItem> itemList_;
  std::function<void(int16_t)> clicked_;
};
