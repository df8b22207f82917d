#pragma once
#include "app/popups/popup.h"
#include "app/popups/popup_items.h"

// "Custom/Popup_Info_ChangeProfile": pictures in a grid, and above them the one that the player has now. All of it
// scrolls, buttons included. Whoever opens it fills the items.
class ChangeProfilePopup : public Popup {
 public:
  struct Params : PopupParams {
    using OnItem = std::function<void(Ref<ChangeProfilePopup>, int32_t index, Ref<Object> item)>;  // no item: -1
    using OnRestore = std::function<void(Ref<ChangeProfilePopup>, Ref<Object> restore)>;

    bool isCancellable = false;
    int32_t itemCount = 0;
    int32_t selectedIndex = -1;
    bool useRestore = false;  // the present picture is shown, and a tap on it chooses it again
    OnItem createItemCallback, selectCallback, deselectCallback;
    OnRestore createRestoreCallback, restoreCallback;
  };

  int32_t SelectedIndex() const { return selectedIndex_; }
  void SetSelectedIndex(int32_t);
  const Ref<Object>& Restore() const { return restore; }

  void Show() override;
  void Hide() override;
  void OnBuild() override;
  void OnClose() override;
  void OnRestore(Ref<Object>);
  void OnValueChanged(Ref<Object> toggle);

  Ref<Object> background, restore, itemBase, itemType;
  int32_t itemRowCount = 0;  // items in a row; 0: all in one
  Vec2 itemInterval;
  float contentsPaddingHeight = 50, defaultContentsHeight = 0, defaultRestoreHeight = 211;
  float defaultItemBasePosY = 0, defaultBtnPosY = 0;
  FIELDS(ChangeProfilePopup, Popup, background, restore, itemBase, itemType, itemRowCount, itemInterval,
         contentsPaddingHeight, defaultContentsHeight, defaultRestoreHeight, defaultItemBasePosY, defaultBtnPosY,
         OnRestore, OnValueChanged)

 private:
  PopupItems items_;
  int32_t selectedIndex_ = -1;
  bool isInit_ = false;

  void Arrange(const Params&);
};
