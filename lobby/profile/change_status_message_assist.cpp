/*
 * Opens an input popup for the status message and checks the text at three moments. Each change
 * masks forbidden words and sets the button, leaving the field cuts the text to its full length,
 * and confirming tests the letters and starts Change. Change hides the popup during the request
 * and calls its OnOk only once the server has accepted the message.
 */
#include "lobby/profile/change_status_message_assist.h"

#include "app/overlays/loading_indicator.h"
#include "app/overlays/toast.h"
#include "app/popups/input_popup.h"
#include "app/popups/view_control.h"
#include "app/texts/allowed_letters.h"
#include "app/texts/locale.h"
#include "foundation/string.h"
#include "foundation/task_manager.h"
#include "login/rules/nickname.h"
#include "net/error_router.h"
#include "net/response_code.h"
#include "wallet/user_profile.h"

namespace {

constexpr int32_t badWord = -5116;

bool IsMessage(const std::string& typed) {
  // One letter more than it may have: what is too long is cut when the player leaves the field.
  return StringExtension::IsValidLength(typed, UserControl::MinStatusMessageLength,
                                        UserControl::MaxStatusMessageLength + 1) &&
         !StringExtension::IsAllSpace(typed);
}

// Letters are tested as UTF-16 units, so one outside the basic plane, such as an emoji, is tested
// as two halves, and both must pass.
bool CanBeTyped(const std::string& text) {
  return std::ranges::all_of(ToUtf16(text), [](char16_t letter) { return InputControl::IsVaild(letter); });
}

void OnTyped(Ref<InputPopup> input, const std::string& typed) {
  auto masked = WordFilterControl::Masking(typed);
  // The button is left to that second pass, which gets past this line because masking no longer
  // changes the text.
  if (masked != typed) return input->SetInputString(masked);  // which comes here again
  input->btnOk.SetInteractable(IsMessage(typed));
}

void OnLeft(Ref<InputPopup> input, const std::string& typed) {
  input->SetInputString(CutNickname(typed, UserControl::MaxStatusMessageLength));
}

Task Change(Ref<InputPopup> input, std::string message) {
  input->Hide();
  LoadingIndicator::Active();
  int32_t result = co_await answered<int32_t>(
      [&](auto done) { UserControl::ChangeMyInfo(PlayerInfoCategory::StatusMsg, -2, message, done); });
  LoadingIndicator::Complete();
  if (result == ResponseCode::OK) {
    if (input) input->OnOk();
    co_return;
  }
  if (result == badWord)
    Toast::Active(T(40103745));
  else
    ApiExceptControl::Except(0);
  // The popup was only hidden, so it returns with the typed text and the player can correct it.
  if (input) input->Show();
}

// A message equal to the present one is not sent; the tap then has no effect.
bool OnConfirm(Ref<InputPopup> input) {
  auto message = input->InputString();
  if (!IsMessage(message)) return true;
  if (!CanBeTyped(message))
    Toast::Active(T(100102042));
  else if (message != UserControl::StatusMessage())
    CoroutineTaskManager::AddTask(Change(input, message));
  return false;
}

}  // namespace

void ChangeStatusMessageAssist::Open(std::string currentMsg, std::function<void()> closed) {
  auto params = std::make_shared<InputPopup::Params>();
  params->title = T(40103732);
  params->btnOkText = T(41204003);
  params->btnCancelText = T(41204002);
  params->isAutoDisableIfEmpty = true;
  // The limit leaves room for the same extra letter that IsMessage accepts; the two belong
  // together.
  params->defaultInputValues = {
      {.characterLimit = UserControl::MaxStatusMessageLength + 1,
       .text = std::move(currentMsg),
       .placeHolder = T(40103733)}
  };
  params->updateCallback = {&OnTyped};
  params->endEditCallback = {&OnLeft};
  params->tryConfirmCallback = &OnConfirm;
  ViewControl::OpenPopup("Custom/Popup_Info_ChangeStatusMsg", params, ViewControl::Telling(std::move(closed)));
}
