#include "login/nickname_input.h"

#include "app/texts/allowed_letters.h"
#include "app/texts/locale.h"
#include "login/rules/nickname.h"
#include "wallet/text_lengths.h"

namespace {

NicknameFault FaultOf(const std::string& typed) {
  return WhyNotNickname(typed, LoginControl::NicknameMinLength, LoginControl::NicknameMaxLength);
}

void OnTyped(Ref<InputPopup> input, const std::string& typed) {
  auto fault = FaultOf(typed);
  input->SetVerifyString(fault == NicknameFault::Length  ? T(113303001)
                         : fault == NicknameFault::Space ? T(113303002)
                                                         : "");
  input->btnOk.SetInteractable(fault == NicknameFault::None);
}

void OnLeft(Ref<InputPopup> input, const std::string& typed) {
  input->SetInputString(InputControl::Filtering(CutNickname(typed, LoginControl::NicknameMaxLength)));
}

}  // namespace

Shared<InputPopup::Params> NicknameInput(const ViewControl::Texts& texts, std::string placeHolder,
                                         std::function<void(Ref<InputPopup>)> take) {
  auto params = std::make_shared<InputPopup::Params>();
  texts.Fill(*params);
  params->isAutoDisableIfEmpty = true;
  params->defaultInputValues = {
      {.characterLimit = LoginControl::NicknameMaxLength + 1, .placeHolder = std::move(placeHolder)}
  };
  params->updateCallback = {&OnTyped};
  params->endEditCallback = {&OnLeft};
  params->tryConfirmCallback = [take = std::move(take)](Ref<InputPopup> input) {
    if (FaultOf(input->InputString()) == NicknameFault::None) take(input);
    return false;
  };
  return params;
}
