#pragma once
#include "ui/managed_component.h"

// Stands beside an input field: moves its caret to where the layout wants it, and hides its placeholder from the touch
// on.
class CaretStick : public ManagedComponent {
 public:
  Ref<InputField> input;
  Vec2 padding;  // of the caret

  void OnSelect();
  void OnDeselect();

  bool pointer(const PointerEvent&) override;
  FIELDS(CaretStick, ManagedComponent, input, padding)

 private:
  bool alreadyFixed_ = false;
};

// An input field that shows no placeholder while it is edited, even when it is empty.
class InputFieldExt : public InputField {
 public:
  void eachFrameLate() override;
  FIELDS(InputFieldExt, InputField)
};
