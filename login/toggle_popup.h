#pragma once
#include "app/popups/popup.h"
#include "ui/widgets/toggles.h"

// Base of popups in which one of several ways is chosen. The first one is on when it opens.
class TogglePopup : public Popup {
 public:
  std::vector<Ref<DisableToggle>> toggles;
  Ref<ToggleGroup> group;

  void ResetToggle(int onNum);
  void OnBuild() override;
  FIELDS(TogglePopup, Popup, toggles, group)
};
