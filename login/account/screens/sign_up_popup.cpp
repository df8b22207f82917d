#include "login/account/screens/sign_up_popup.h"

#include "ui/ports.h"

COMPONENT(SignUpPopup)

void SignUpPopup::OnBuild() {
  Super::OnBuild();
  SetState(STATE::Step2);
}

void SignUpPopup::SetState(STATE state) {
  state_ = state;
  descriptionBase->setActive(state == STATE::Step1);
  inputBase->setActive(state == STATE::Step2);
  btnNext.gameObject->setActive(state == STATE::Step2);
  SetVerifyVisible(state == STATE::Step2 && !VerifyString().empty());
  confirmBase->setActive(state == STATE::Step3);
  if (state == STATE::Step3) confirmEmail->text = InputString();
}

void SignUpPopup::OnOkStep1() {
  UIPorts::PlaySound(DecideSound);
  SetState(STATE::Step2);
}
void SignUpPopup::OnSkip() {
  UIPorts::PlaySound(CancelSound);
  OnX();
}
void SignUpPopup::OnNext() {
  UIPorts::PlaySound(SelectSound);
  SetState(STATE::Step3);
}
void SignUpPopup::OnNo() {
  UIPorts::PlaySound(CancelSound);
  SetState(STATE::Step2);
}
