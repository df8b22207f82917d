#pragma once
#include "widgets/controls/ui_button_color.h"

// A button that can be disabled: it has another colour then, and takes no touches.
class UIButton : public UIButtonColor {
 public:
  Color disabledColor{0.5, 0.5, 0.5};

  bool IsEnabled() const { return ButtonCollider() && ButtonCollider()->enabled(); }
  void SetIsEnabled(bool value) { Enable(value, false); }
  void SetEnabledImmediate(bool value) { Enable(value, true); }  // without a fade

  void OnPress(bool isPressed) override;
  FIELDS(UIButton, UIButtonColor, disabledColor)

 protected:
  void OnEnableVirtual() override;

 private:
  void Enable(bool, bool immediate);
};
