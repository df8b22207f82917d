#pragma once
#include "foundation/types.h"

// Passes a touch on the object on to somebody else.
class UIButtonMessage : public Component {
 public:
  enum class Trigger : int { OnClick, OnPress, OnRelease };

  Trigger trigger = Trigger::OnClick;
  Event<Ref<Object>> onClick;  // whatever the trigger is; with the button's object
  // This handler of the target is run, with the button's object. Empty: none.
  Ref<Object> target;
  std::string functionName;
  bool includeChildren = false;  // and those of everything below the target

  void Send();

  // Told by the input camera.
  void OnClick();
  void OnPress(bool isPressed);
  FIELDS(UIButtonMessage, Component, trigger, onClick, target, functionName, includeChildren, OnClick, OnPress)
};
