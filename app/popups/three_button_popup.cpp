#include "app/popups/three_button_popup.h"

COMPONENT(ThreeButtonConfirmPopup)

void ThreeButtonConfirmPopup::SetClicked(ClickButtonType type) {
  static_cast<Result&>(GetResult()).ClickedButtonType = type;
}

void ThreeButtonConfirmPopup::Answer(ClickButtonType type, const ButtonCache& button) {
  SetClicked(type);
  OnClick(button.gameObject);
}

void ThreeButtonConfirmPopup::OnClickHelp() {
  SetClicked(ClickButtonType::Help);
  if (OnClickHelpCallback) OnClickHelpCallback();
}

void ThreeButtonConfirmPopup::OnBack() {
  if (!GetParam() || GetParam()->backBtnLock) return;
  if (GetParam()->backBtnIsOk)
    OnClickRight();
  else
    OnClickLeft();
}

void ThreeButtonConfirmPopup::OnBuild() {
  Super::OnBuild();
  btnCenter.SetInteractable(true);
  if (btnCenter) btnCenter.gameObject->setActive(true);
  SetMessageVisible(true);
  auto params = GetParam<Params>();
  if (!params) return;
  btnCancel.SetInteractable(params->IsEnableCancelButton);
  btnCenter.SetText(params->CenterButtonText);
}
