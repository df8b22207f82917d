#pragma once
#include "store/products/store_menu_control.h"
#include "ui/guide_menu/guide_menu_item_views.h"
#include "ui/sprites.h"

// The store's menu column: a header for each group of menus, and an entry for each menu of the open one.
class StoreMenuListView : public View {
 public:
  enum class EVENT : int32_t { ParentStoreMenu, ChildStoreMenu };                    // a header, an entry
  std::function<void(EVENT, const Shared<StoreMenuControl::Data>&)> OnMenuSelected;  // by the player, not by code

  void UpdateMenuItems();               // makes the headers that are missing
  void RefreshItems(bool isOnlyCheck);  // all marks; without isOnlyCheck what is new counts as seen from then on
  void RefreshMenuList(const std::vector<int16_t>& tabGroups);  // whose menus have changed
  void RefreshMyStoreMenuItem(bool isRunning);                  // the personal store has goods

  // --- Shows a choice. The player's own is told meanwhile, unless `isSilent`.
  void RefreshMenuItem(int16_t tabGroup, bool isSilent);
  void RefreshChildMenu(int16_t tabGroup, int16_t code, bool isSilent);

  void ScrollTo(int16_t tabGroup, int16_t code);  // that entry is in sight

  // --- What new headers begin with.
  void SetSelectedGroup(int16_t tabGroup) { selectedGroup_ = tabGroup; }
  void SetSelectedCode(int16_t code) { selectedCode_ = code; }

  Ref<ToggleGroup> menu;
  Ref<GuideParentMenuItemView> menuParentItem;  // the template of the headers
  Ref<SpritesComponent> icons;                  // of the headers, by StoreMenuControl::TAPGROUP
  FIELDS(StoreMenuListView, View, menu, menuParentItem, icons)

 private:
  int16_t selectedGroup_ = 0, selectedCode_ = 0;
  bool onlyRefresh_ = false;  // toggles are turned by code now
  std::map<int16_t, Ref<GuideParentMenuItemView>> parentItems_;

  GuideParentMenuItemView::Param GetMenuItemParam(int16_t tabGroup) const;
  GuideParentMenuItemView::OnEntry TellEntry();
  void AddHeader(int16_t tabGroup, bool isOpen);
  void OnHeader(int16_t tabGroup, bool isOpen);
};
