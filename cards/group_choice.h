#pragma once
#include "cards/inventory_control.h"
#include "cards/screens/change_event_select_group_popup.h"

// A grid of groups, from which the player takes one. Those of a family stand behind one entry, in a second grid. Flows
// fill this in, say what a tap does, and open it.
struct GroupChoice {
  using Groups = InventoryControl::GroupItems;
  using Grid = Ref<ChangeGroupPopup>;

  std::string icon, title;
  Groups entries;
  std::function<Groups(const GroupItem& family)> membersOf = [](auto& family) { return family.SubGroupList; };
  int32_t selectGroupCode = -1;            // what is marked; -1: none, or all
  bool isAll = false;                      // before the entries stands one for all groups
  bool isCancellable = true;               // else the grids have no way out
  bool keepsTitle = false;                 // the second grid has the title of the first one, not the family's name
  std::optional<std::string> description;  // of the ticket of an event that the choice is for
  int16_t help = 0;                        // code of the popup help that the first grid offers; 0: none

  std::function<bool(const GroupItem&)> isAllowed;  // unset: all can be taken
  std::function<bool(const GroupItem&)> isNew;      // has a mark; unset: none
  // `grid`: where it was tapped; `main`: the first one. Unset: its code is selected, and the choice ends.
  std::function<void(const GroupItem&, Grid grid, Grid main)> taken;
  std::function<void(bool isOk)> closed;  // once, when the first grid has closed

  static void Open(Shared<GroupChoice>);

  // Finds groups in such lists.
  static bool Holds(const GroupItem& entry, int32_t groupCode);  // it is the group, or its family
  static int32_t PlaceOf(const Groups&, int32_t groupCode);      // -1: nowhere
  static Groups AsThePlayerSorts(Groups);
};
