#pragma once
#include "carddata/master/group_control.h"
#include "cards/card_item.h"
#include "themes/live_theme_control.h"

// A deck: the player's cards of one group, in the order of its artists. Places without a card are null.
struct GroupItem {
  Shared<GroupControl::Data> Group;
  std::vector<Shared<CardItem>> CardItemList;
  std::vector<Shared<LiveThemeControl::ThemeCardItem>> LiveThemeItemList;
  int16_t BackgroundLiveThemeCardCode = -1;  // behind the play; -1: none
  int32_t ThemeCode = -1, ThemeLevel = 0;
  int32_t GradeBonusValue = 0, ThemeMemberCountBonusValue = 0;

  // Groups that belong together stand under one entry, which is named after the first of them.
  std::vector<Shared<GroupItem>> SubGroupList;
  bool IsSubGroup() const { return !SubGroupList.empty(); }
  Shared<GroupItem> FindSubGroupItem(int32_t groupCode) const;  // null: it isn't among them
};
