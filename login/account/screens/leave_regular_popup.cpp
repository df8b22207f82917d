#include "login/account/screens/leave_regular_popup.h"

COMPONENT(LeaveRegularPopup)

void LeaveRegularPopup::OnBuild() {
  Super::OnBuild();
  ShowStep(1);
}

void LeaveRegularPopup::ShowStep(int32_t step) {
  step_ = step;
  btnOk.SetInteractable(step == 1);
  warningBase->setActive(step == 1);
  inputBase->setActive(step == 2);
  SetVerifyVisible(step == 2 && !VerifyString().empty());
}

bool LeaveRegularPopup::OnClickOverride(Ref<Object> what) {
  if (step_ == 2 || !GetResult().isOk) return Super::OnClickOverride(what);
  ShowStep(2);
  ClearResult();
  return false;
}
