#pragma once
#include "login/account/account_popup.h"

// "Custom/Popup_Sign_Up": what membership brings, then the address and the password, then the address once more.
class SignUpPopup : public AccountPopup {
 public:
  enum class STATE : int32_t { Step1, Step2, Step3 };

  void SetState(STATE);
  STATE State() const { return state_; }

  void OnOkStep1();
  void OnSkip();
  void OnNext();
  void OnNo();

  void SetSendable(bool isValid) override { btnNext.SetInteractable(isValid); }
  void OnBuild() override;

  Ref<Object> descriptionBase, confirmBase;
  Ref<Label> confirmEmail;
  ButtonCache btnNext;  // btnOk is the one that confirms the address
  FIELDS(SignUpPopup, AccountPopup, descriptionBase, confirmBase, confirmEmail, btnNext, OnOkStep1, OnSkip, OnNext,
         OnNo)

 private:
  STATE state_ = STATE::Step2;
};
