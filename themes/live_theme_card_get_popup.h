#pragma once
#include "app/popups/popup_params.h"
#include "app/viewdata/params.h"

// "Custom/Popup_LiveThemeCard_Get": a new card of a live theme, large.
struct LiveThemeCardGetPopup {
  struct Params : PopupParams {
    LiveThemeCardLargeViewParams cardParam;
  };
};
