#pragma once
#include "cards/group_item.h"

// The cards that the player owns.
class InventoryControl {
 public:
  using CardItem = ::CardItem;
  using CardItems = std::vector<Shared<CardItem>>;

  // The server's list goes into the table of cards; Open takes them from there.
  static void GetCardList(std::function<void(int32_t result)>);
  static void Open();
  static void Close();  // with the player

  static const CardItems& CardMap();
  static int32_t CardMapCount();
  static Shared<CardItem> FindToCardItem(int64_t objectID);  // null when the player doesn't own it
  static CardItems AddCardList(const CardItems&);            // new ones; gives them back

  // --- Decks.
  using GroupItem = ::GroupItem;
  static Shared<GroupItem> FindToGroupItem(int32_t groupCode);      // null: there is no such group
  static Shared<GroupItem> GetMajorGroupItem(int32_t groupCode);    // its entry on display; null: it has none
  static const std::vector<Shared<GroupItem>>& DisplayGroupList();  // groups that are on display, in the player's order
  static void UpdateDisplayGroupList(bool isForceSortAlphabet);
  static Shared<GroupItem> CreateRehearsalCard(int32_t groupCode);  // made up of strong cards, for rehearsals

  // Equips those that are better than what the player's groups have.
  static void AutoEquipCard(const CardItems&, std::function<void()> done);
};
