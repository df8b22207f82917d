#pragma once
#include "ui/view.h"

// A toggle whose group remembers its choice while that one is hidden: no other toggle goes on in its place.
class ToggleEx : public Toggle {
 public:
  void whenCreated() override;
  void whenEnabled() override;
  void whenDisabled() override;
  FIELDS(ToggleEx, Toggle)
};

// Gives a toggle another look while it is off: a cover, or else a tint.
class DisableToggle : public ManagedComponent {
 public:
  int index = 0;  // which choice it stands for
  Ref<Toggle> toggle;
  Ref<Object> disabledObj;
  Color disabledOn, disabledOFF{0.5f, 0.5f, 0.5f, 1};

  bool IsOn() const { return toggle->isOn(); }
  void SetIsOn(bool);
  void OnValueChanged(bool isOn);
  void DisabledActive(bool isOn);
  void DisabledColor(bool isOn);

  void whenCreated() override;
  FIELDS(DisableToggle, ManagedComponent, index, toggle, disabledObj, disabledOn, disabledOFF, OnValueChanged)
};

// Moves the check mark from its siblings to the one that was touched.
class ToggleSwitch : public View {
 public:
  Ref<Object> checkMarkSelf;
  std::vector<Ref<Object>> checkMark;  // of the siblings

  void OnClickToggle(Ref<Object> clicked);
  FIELDS(ToggleSwitch, View, checkMarkSelf, checkMark, OnClickToggle)
};

// Shows objects while a toggle is on.
class ToggleActivator : public Component {
 public:
  Ref<Toggle> toggle;
  std::vector<Ref<Object>> targets;

  void OnValueChanged(bool isOn);

  void whenFirstFrame() override;
  FIELDS(ToggleActivator, Component, toggle, targets, OnValueChanged)
};
