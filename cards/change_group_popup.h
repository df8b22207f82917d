#pragma once
#include "app/popups/popup.h"
#include "net/enums.h"

// Groups in a grid, one of which the player chooses: "Custom/Popup_ChangeGroup", and "Custom/Popup_SelectSubGroup" for
// those of a family. Whoever opens it fills the cells.
struct ChangeGroupPopup {
  struct Params : PopupParams {
    int32_t itemCount = 0;
    int32_t selectedIndex = -1;  // that is marked when it opens; -1: none
    bool helpBtn = false;

    using OnItem = std::function<void(Ref<Popup>, int32_t index, Ref<Object> item)>;
    OnItem createItemCallback, selectItemCallback, deselectItemCallback;
    std::function<void(Ref<Popup>, int32_t index, PaymentCategory)> groupClickedCallback;
  };
};
