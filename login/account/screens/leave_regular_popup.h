#pragma once
#include "login/account/account_popup.h"

// "Custom/Popup_Leave_Regular": a warning, then the password.
class LeaveRegularPopup : public AccountPopup {
 public:
  void ShowStep(int32_t step);  // 1: the warning, 2: the password

  void OnBuild() override;
  bool OnClickOverride(Ref<Object>) override;

  Ref<Object> warningBase;
  FIELDS(LeaveRegularPopup, AccountPopup, warningBase)

 private:
  int32_t step_ = 1;
};
