#pragma once
#include "widgets/controls/ui_checkbox.h"

// Shows an object while the check box beside it is checked. Without one it listens to the message of another box.
class UICheckboxControlledObject : public Component {
 public:
  Ref<Object> target;
  bool inverse = false;

  void OnActivate(UICheckbox::FLAG);

  void whenCreated() override;
  FIELDS(UICheckboxControlledObject, Component, target, inverse, OnActivate)

 private:
  bool isSubscribed_ = false;
  void Show(UICheckbox::FLAG);
};
