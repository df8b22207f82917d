#pragma once
#include "app/popups/popup.h"

// "Custom/Popup_Event_Select": the cards of the group that was chosen for the ticket of an event.
struct EventSelectCardPopup {
  struct Params : PopupParams {
    std::string laterButton, portraitOkText;
    bool isOpenFromStore = false;
  };
};
