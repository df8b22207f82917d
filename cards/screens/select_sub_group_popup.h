#pragma once
#include "app/popups/popup.h"
#include "app/popups/popup_items.h"
#include "content/types.h"

// "Custom/Popup_Inventory_SelectSubGroup": the groups of a family, one of which is on. Whoever opens it fills the
// items, hears of every change, and takes the last one when the popup is closed with OK.
class SelectSubGroupPopup : public Popup {
 public:
  struct Params : PopupParams {
    int32_t itemCount = 0;
    int32_t selectedIndex = -1;  // that is on when it opens; -1: none
    std::function<void(Ref<Popup>, int32_t index, Ref<Object> item)> createItemCallback;
    std::function<void(Ref<Popup>, int32_t index)> valueChangedCallback;
  };

  void OnBuild() override;
  void OnClose() override;
  void OnValueChanged(Ref<Object> toggle);

  Ref<Object> itemBase, itemType;  // the items, and the one that they are copies of
  int32_t itemRowCount = 0;        // items in a row; 0: all in one
  Vec2 itemInterval;
  Ref<Object> contents;  // what scrolls
  float defaultContentsHeight = 0, defaultItemBasePosY = 0;
  FIELDS(SelectSubGroupPopup, Popup, itemBase, itemType, itemRowCount, itemInterval, contents, defaultContentsHeight,
         defaultItemBasePosY, OnValueChanged)

 private:
  PopupItems items_;
};

// One of its items.
class SubGroupView : public View {
 public:
  void Set(const Shared<DownloadPath>& groupPath, const std::string& groupName, bool isSelected);

  Ref<Toggle> toggle;
  Ref<Object> selectedObject;
  std::vector<Ref<RawImage>> groupImage;
  std::vector<Ref<Label>> groupNameText;
  FIELDS(SubGroupView, View, toggle, selectedObject, groupImage, groupNameText)
};
