/*
 * Sends onClick and the target's named handler when the chosen trigger comes and the component is
 * enabled; Send itself checks neither.
 */
#include "widgets/controls/ui_button_message.h"

COMPONENT(UIButtonMessage)

void UIButtonMessage::Send() {
  onClick(object());
  if (target && !functionName.empty()) target->send(functionName, object(), includeChildren);
}

void UIButtonMessage::OnClick() {
  if (enabled() && trigger == Trigger::OnClick) Send();
}

void UIButtonMessage::OnPress(bool isPressed) {
  if (enabled() && trigger == (isPressed ? Trigger::OnPress : Trigger::OnRelease)) Send();
}
