/*
 * Adjusts caret and placeholder of input fields as they are selected, left and edited.
 */
#include "ui/widgets/input_field.h"

bool CaretStick::pointer(const PointerEvent& event) {
  if (event.kind == PointerEvent::Select) OnSelect();
  if (event.kind == PointerEvent::Deselect) OnDeselect();
  return Super::pointer(event);
}

void CaretStick::OnSelect() {
  if (!input) return;
  if (input->placeholder) input->placeholder->object()->setActive(false);
  auto caret = input->caret();
  // The padding is added to the caret's current position, so a second time would shift it further.
  // Without a caret the flag stays unset and the next selection tries again.
  if (caret && !std::exchange(alreadyFixed_, true)) caret->setAnchoredPosition(caret->anchoredPosition() + padding);
}

void CaretStick::OnDeselect() {
  if (input && input->text().empty() && input->placeholder) input->placeholder->object()->setActive(true);
}

void InputFieldExt::eachFrameLate() {
  Super::eachFrameLate();
  if (editing() && placeholder && placeholder->enabled()) placeholder->setEnabled(false);
}

COMPONENT(CaretStick)
COMPONENT(InputFieldExt)
