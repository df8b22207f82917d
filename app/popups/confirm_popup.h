#pragma once
#include "app/popups/popup.h"

// A question whose OK stands where the button before it stood, so the second touch of a double one would answer it
// unread: "Buy this?", "Is this your name?" In its first half second it takes no yes.
class ConfirmPopup : public Popup {
 public:
  void OnBuild() override;
  void Show() override;
  bool OnClickOverride(Ref<Object>) override;
  FIELDS(ConfirmPopup, Popup)

 private:
  double shownAt_ = 0;
};
