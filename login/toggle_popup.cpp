#include "login/toggle_popup.h"

COMPONENT(TogglePopup)

void TogglePopup::OnBuild() {
  Super::OnBuild();
  ResetToggle(0);
}

void TogglePopup::ResetToggle(int onNum) {
  if (onNum < 0 || onNum >= int(toggles.size())) return;
  auto chosen = toggles[size_t(onNum)];
  if (group) group->add(chosen->toggle);  // the others go off with it
  chosen->SetIsOn(true);
}
