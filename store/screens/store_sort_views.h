#pragma once
#include "ui/view.h"

// The bars over the store's lists of backgrounds and artist packs: of which group they are, and whether the player owns
// them.
class StoreSortView : public View {
 public:
  enum class EVENT : int32_t { Group, Tap, Have };  // Have: with the number of the choice
  enum class Have : int32_t { All, Owned, NotOwned };

  void SettingTopView();  // fills in the texts

  void OnClickGroup(Ref<Object> what);
  void OnClickSort();
  void onClickSortType(Ref<Object> choice);  // its name is its number

  struct Choice {
    Ref<Object> normalObj, selectedObj;  // one of them is shown
    Ref<Label> normalText, selectedText;
    GROUP_FIELDS(Choice, normalObj, selectedObj, normalText, selectedText)
  };
  Ref<Label> groupButtonText, sortButtonText;
  Ref<Object> sortListObj;  // the choices, open or not
  std::vector<Choice> sortTypeList;
  FIELDS(StoreSortView, View, groupButtonText, sortButtonText, sortListObj, sortTypeList, OnClickGroup, OnClickSort,
         onClickSortType)
};

class StoreBgStoreTopView : public StoreSortView {
 public:
  void RefreshEquipCountText(int32_t current, int32_t max);  // of the backgrounds in the lobby

  Ref<Label> equipCountText;
  FIELDS(StoreBgStoreTopView, StoreSortView, equipCountText)
};
