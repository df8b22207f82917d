#pragma once
#include "carddata/master/major_group_control.h"
#include "cards/card_item.h"
#include "themes/live_theme_control.h"

// A deck: the player's cards of one group, and the bonus that they bring into a play. Decks are replaced whenever
// InventoryControl::OpenGroup runs, so nobody keeps one across frames: keep the code of the group.
//
// A family of groups has an entry of this kind in lists, which stands for its first group and lists the decks of all.
class GroupItem {
 public:
  using CardSlots = std::vector<Shared<CardItem>>;  // one for each member of the group; null: no card

  // Cards of other groups are left out, and so are cards that aren't equipped, unless the deck `takesAll`.
  GroupItem(Shared<GroupControl::Data>, std::span<const Shared<CardItem>>, bool takesAll = false);
  // The entry of the family to which that deck's group belongs.
  static Shared<GroupItem> MakeFamily(const Shared<GroupItem>& first, std::span<const Shared<CardItem>>);

  Shared<GroupControl::Data> Group;
  CardSlots CardItemList;                                  // what is equipped
  std::map<int32_t, CardSlots> EachThemeBestCardItemList;  // by theme: the best that the player had at the making

  // --- The bonus.
  int16_t GradeCode = -1;  // a CardGrade; -1: the deck isn't complete
  int32_t ThemeCode = -1;  // the theme of most cards; -1: none
  int32_t ThemeLevel = 0;  // how many share it
  int32_t GradeBonusValue = 0;
  int32_t ThemeMemberCountBonusValue = 0;
  // `themeCode`: goes first when several themes have as many cards.
  void BonusCheck(int32_t themeCode);

  // Change this deck alone; the server is told by InventoryControl.
  void EquipCard(const Shared<CardItem>&, bool isNotify);
  void UnequipCard(const Shared<CardItem>&, bool isNotifyEvent);

  // --- A family of groups.
  Shared<MajorGroupControl::Data> majorGroup;
  std::vector<Shared<GroupItem>> SubGroupList;  // empty: this is a deck
  bool IsSubGroup() const { return !SubGroupList.empty(); }
  Shared<GroupItem> FindSubGroupItem(int32_t groupCode) const;

  // --- Live themes.
  std::vector<Shared<LiveThemeControl::ThemeCardItem>> LiveThemeItemList;  // as the slots; empty while they are closed
  int16_t CurrentLiveThemeCode = -1;                                       // -1: none
  int16_t BackgroundLiveThemeCardCode = -1;                                // behind the play; -1: none
  bool IsExsitLiveThemeSet() const { return CurrentLiveThemeCode >= 0; }
  bool IsEquipBackground() const { return BackgroundLiveThemeCardCode >= 0; }
  bool IsExistLiveThemeCard(int32_t artistIndex) const { return GetLiveThemeCard(artistIndex) != nullptr; }
  Shared<LiveThemeControl::ThemeCardItem> GetLiveThemeCard(int32_t artistIndex) const;
  void SetupLiveThemeItems();
  void SetupCurrentLiveTheme();

  // --- What lists show. Of the family, when it is one.
  int32_t Code() const { return Group->Code(); }
  std::string ProfileGroupName() const, CardGroupName() const;
  Shared<DownloadPath> GroupEmblemPath() const;
  bool IsFavorite() const { return Group->IsFavorite; }
  int32_t PlayCount() const { return Group->PlayCount; }
  bool IsDisplayed(DateTime now) const;
  void ExtractPath(std::vector<Shared<DownloadPath>>&) const;  // adds the pictures of the deck
};
