#pragma once
#include "app/popups/popup.h"

// A popup that fills the screen like one. While something else is open it goes out of sight as a whole, and keeps its
// result.
class PagePopup : public Popup {
 public:
  void Show() override;
  void Hide() override;
  FIELDS(PagePopup, Popup)
};
