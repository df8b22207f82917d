#pragma once
#include "widgets/ui_sprite.h"

// A check box. Boxes with the same radio root are a group of which one is checked.
class UICheckbox : public Component {
 public:
  enum FLAG : int { Unchecked, Checked, Auto };  // bits; Auto: changed by code, not by the player
  static inline Ref<UICheckbox> current;         // that sends its message now

  Ref<UISprite> checkSprite;
  float time = 0.2f;  // seconds in which it fades; 0 or less: it is switched on and off
  std::vector<Ref<Object>> checkVisibles, uncheckVisibles;   // active while it is checked; while it isn't
  std::vector<Ref<Component>> checkEnables, uncheckEnables;  // enabled then
  Ref<Animation> checkAnimation;                             // forward when it is checked, then backward

  bool startsChecked = true;
  Ref<Object> radioButtonRoot;
  bool option = false;           // its parent is the radio root
  bool optionCanBeNone = false;  // all boxes of the group may be unchecked

  Event<FLAG> onStateChange;
  Ref<Object> eventReceiver;                // unset: its own object
  std::string functionName = "OnActivate";  // the receiver's handler; it gets the flag

  bool IsChecked() const { return isStarted_ ? isChecked_ : startsChecked; }
  void SetIsChecked(bool);  // a group isn't emptied by it
  void Set(bool);           // in any case
  void ToggleByUser();

  void OnClick();  // told by the input camera

  void whenCreated() override;
  void whenFirstFrame() override;
  FIELDS(UICheckbox, Component, checkSprite, time, checkVisibles, uncheckVisibles, checkEnables, uncheckEnables,
         checkAnimation, startsChecked, radioButtonRoot, option, optionCanBeNone, onStateChange, eventReceiver,
         functionName, OnClick)

 private:
  bool isChecked_ = true, isStarted_ = false, isUserAction_ = false;
  void UncheckOthers();
  void ShowState(bool immediate);
  void PlayAnimation();
};
