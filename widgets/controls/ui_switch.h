#pragma once
#include "widgets/controls/ui_checkbox.h"
#include "widgets/controls/ui_drag_and_drop.h"

// A switch: a check box with a knob that slides to its end. It is tapped, or the knob is dragged over.
class UISwitch : public Component {
 public:
  static constexpr int lateOrder = -100;  // before the widgets

  Ref<UICheckbox> Chk;        // holds whether it is on
  Ref<UIDragAndDrop> Button;  // the knob; there may be none
  float Speed = 0.2f;         // seconds from one end to the other
  float CheckDistance = 0.5;  // the share of the way after which a dragged knob goes over; from 0.1 to 0.9
  bool Inverse = false;       // on is at the lower end

  Color EnableColor, PressedColor{0.8f, 0.8f, 0.8f}, DisableColor{0.390625f, 0.390625f, 0.390625f};
  std::vector<Ref<UIWidget>> IgnoreColorUpdates;  // keep their own colour

  bool IsEnabled() const { return enabled(); }
  void SetIsEnabled(bool);
  void SetImmediate(bool on);  // the knob doesn't slide
  void UpdateImmediate();
  static double CalcNormalPos(bool on, bool inverse) { return on != inverse ? 1 : 0; }  // of the knob

  void whenFirstFrame() override;
  void eachFrameLate() override;
  FIELDS(UISwitch, Component, Chk, Button, Speed, CheckDistance, Inverse, EnableColor, PressedColor, DisableColor,
         IgnoreColorUpdates)

 private:
  std::vector<Ref<UIWidget>> checkWidgets_, buttonWidgets_;
  std::optional<double> targetPos_;  // where the knob slides to
  bool isOnDragging_ = false;        // it was moved since it was pressed
  bool isPlaced_ = false;            // the knob stands where the box says
  bool isConnected_ = false;
  void Connect();  // to its box and its knob

  void OnDragStart(UIDragAndDrop&);
  void OnDragging(UIDragAndDrop&);
  void OnDragDrop(UIDragAndDrop&);
  void OnCheck(UICheckbox::FLAG);
  void OnUpdateSwitch();
  double WantedPos() const { return CalcNormalPos(Chk->IsChecked(), Inverse); }
  bool IsAt(double pos) const;
  void UpdateColor(Color, bool body);
};
