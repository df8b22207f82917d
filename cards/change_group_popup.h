#pragma once
#include "app/popups/popup.h"
#include "app/popups/popup_items.h"
#include "net/enums.h"

// Groups in a grid, one of which the player chooses: "Custom/Popup_ChangeGroup", and "Custom/Popup_SelectSubGroup" for
// those of a family. Whoever opens it fills the cells.
class ChangeGroupPopup : public Popup {
 public:
  struct Params : PopupParams {
    int32_t itemCount = 0;
    int32_t selectedIndex = -1;  // that is marked when it opens; -1: none
    bool helpBtn = false;
    PaymentCategory type = PaymentCategory::NONE;  // told with every tap

    using OnItem = std::function<void(Ref<Popup>, int32_t index, Ref<Object> item)>;  // no item: -1
    OnItem createItemCallback, selectItemCallback, deselectItemCallback;
    std::function<void(Ref<Popup>, int32_t index, PaymentCategory)> groupClickedCallback;
    std::function<void(Ref<Popup>)> helpClickedCallback;
  };

  int32_t SelectedIndex() const { return selectedIndex_; }
  void SetSelectedIndex(int32_t);

  void Show() override;  // all of it; it keeps its result
  void Hide() override;
  void OnBuild() override;
  void OnClose() override;
  void OnClickItem(Ref<Object> item);
  void OnClickHelp();

  Ref<Object> helpButton;
  Ref<Object> itemBase, itemType;  // the items, and the one that they are copies of
  int32_t itemRowCount = 0;        // items in a row; 0: all in one
  Vec2 itemInterval;
  Ref<Object> contents;  // what scrolls
  float defaultContentsHeight = 0;
  FIELDS(ChangeGroupPopup, Popup, helpButton, itemBase, itemType, itemRowCount, itemInterval, contents,
         defaultContentsHeight, OnClickItem, OnClickHelp)

 private:
  PopupItems items_;
  int32_t selectedIndex_ = -1;

  void Clear();
  void FitFrame();
};
