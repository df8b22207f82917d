/*
 * Joins a checkbox and a draggable knob into a switch. The checkbox holds the state and the knob
 * follows it: a tap or a long enough drag toggles the box, whose change comes back through OnCheck
 * and sets targetPos_, and eachFrameLate moves the knob there. Connect has to run before colours
 * or gestures work, as it gathers the widgets and hooks up both parts.
 */
#include "widgets/controls/ui_switch.h"

COMPONENT(UISwitch)

void UISwitch::whenFirstFrame() {
  Super::whenFirstFrame();
  Connect();
}

// A switch that is disabled early has no first frame.
void UISwitch::Connect() {
  if (std::exchange(isConnected_, true)) return;
  // Kept off 0 and 1, so that a drag can both reach the threshold and fall short of it.
  CheckDistance = std::clamp(CheckDistance, 0.1f, 0.9f);
  if (Chk) {
    Chk->onStateChange.add({this, &UISwitch::OnCheck});
    Chk->time = 0;
    checkWidgets_ = Chk->object()->allInChildren<UIWidget>(true);
  }
  if (Button) {
    // A knob that is disabled early has no first frame in which to do this itself.
    Button->TakePivots();
    Button->OnEventDragStart = {this, &UISwitch::OnDragStart};
    Button->OnEventDragging = {this, &UISwitch::OnDragging};
    Button->OnEventDrop = {this, &UISwitch::OnDragDrop};
    buttonWidgets_ = Button->object()->allInChildren<UIWidget>(true);
  }
}

// The enabled state is set before OnUpdateSwitch, which reads it: a disabled switch gets its knob
// placed at once.
void UISwitch::SetIsEnabled(bool value) {
  Connect();
  if (Chk) Chk->setEnabled(value);
  setEnabled(value);
  if (Button) Button->SetIsEnabled(value);
  UpdateColor(value ? EnableColor : DisableColor, true);
  if (Chk) OnUpdateSwitch();
}

void UISwitch::UpdateColor(Color color, bool body) {
  bool isOff = !Chk->IsChecked();
  auto isLeftAlone = [this](const Ref<UIWidget>& widget) {
    return !widget ||
           std::find(IgnoreColorUpdates.begin(), IgnoreColorUpdates.end(), widget) != IgnoreColorUpdates.end();
  };
  for (auto& widget : buttonWidgets_)
    if (!isLeftAlone(widget) && !(isOff && widget == Chk->checkSprite)) widget->color = color;
  if (!body) return;
  for (auto& widget : checkWidgets_) {
    if (isLeftAlone(widget)) continue;
    // While off, the check sprite takes the new red, green and blue but keeps its own alpha.
    float alpha = isOff && widget == Chk->checkSprite ? widget->Alpha() : color.a;  // it stays invisible
    widget->color = {color.r, color.g, color.b, alpha};
  }
}

// --- Gestures.

void UISwitch::OnDragStart(UIDragAndDrop&) {
  isOnDragging_ = false;
  UpdateColor(PressedColor, false);
}

void UISwitch::OnDragging(UIDragAndDrop&) { isOnDragging_ = true; }

void UISwitch::OnDragDrop(UIDragAndDrop& knob) {
  UpdateColor(enabled() ? EnableColor : DisableColor, false);
  if (!enabled()) return OnUpdateSwitch();  // disabled while it was held
  if (!isOnDragging_) return Chk->ToggleByUser();
  double at = knob.UseX ? knob.NormalizedPos().x : knob.NormalizedPos().y;
  // With a CheckDistance of 0.3, a knob that belongs at 0 toggles above 0.3, and one that belongs
  // at 1 toggles below 0.7. Otherwise it returns to its place.
  bool goesOver = WantedPos() != 0 ? at < 1 - CheckDistance : at > CheckDistance;
  goesOver ? Chk->ToggleByUser() : OnUpdateSwitch();
}

void UISwitch::OnCheck(UICheckbox::FLAG) { OnUpdateSwitch(); }

// --- The knob.

bool UISwitch::IsAt(double pos) const {
  constexpr double near = 0.01;
  Vec2 at = Button->NormalizedPos();
  // An unused direction counts as reached: its share is 0, so a target of 1 would never be met
  // there.
  return (!Button->UseX || std::abs(at.x - pos) <= near) && (!Button->UseY || std::abs(at.y - pos) <= near);
}

void UISwitch::OnUpdateSwitch() {
  if (!Button) return;
  if (!enabled() || IsAt(WantedPos()))
    UpdateImmediate();
  else
    targetPos_ = WantedPos();
}

void UISwitch::SetImmediate(bool on) {
  Chk->SetIsChecked(on);
  // Comes after the check, whose event may have set a target; this drops it.
  UpdateImmediate();
}

void UISwitch::UpdateImmediate() {
  if (Button) Button->SetNormalizedPos({WantedPos(), WantedPos()});
  targetPos_.reset();
}

void UISwitch::eachFrameLate() {
  Super::eachFrameLate();
  if (!std::exchange(isPlaced_, true)) UpdateImmediate();  // by now box and knob have begun, too
  if (!targetPos_ || !Button) return;
  // Unscaled: there are switches in the pause menu.
  double step = Speed > 0 ? Time::unscaledDelta() / Speed : 1;
  // Speed is the seconds for the whole way: at 0.2 and a frame of 0.02 s the step is 0.1, so a
  // knob at 0.3 with target 1 goes to 0.4. The clamp keeps it from overshooting.
  auto toward = [&](double at) { return std::clamp(*targetPos_, at - step, at + step); };
  Vec2 at = Button->NormalizedPos();
  Button->SetNormalizedPos({toward(at.x), toward(at.y)});
  // Puts it exactly on the target and ends the movement.
  if (IsAt(*targetPos_)) UpdateImmediate();
}
