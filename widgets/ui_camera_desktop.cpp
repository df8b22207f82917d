// The input camera's part for mouse, keys and controller. The game leaves them off.
#include "widgets/ports.h"
#include "widgets/ui_camera.h"

namespace {

using Pointer = UICamera::MouseOrTouch;

// One set serves every UICamera. Each entry keeps what it pressed and whether it is held from one
// frame to the next.
struct {
  std::array<Pointer, 3> buttons{Pointer(-1), Pointer(-2), Pointer(-3)};
  Pointer controller{-100};
  double nextAxisEvent = 0;  // unscaled seconds
} state;

// The first list wins: with keys of both lists down the result is 1, not 0.
double Direction(std::initializer_list<Key> up, std::initializer_list<Key> down) {
  if (std::any_of(up.begin(), up.end(), Input::keyDown)) return 1;
  return std::any_of(down.begin(), down.end(), Input::keyDown) ? -1 : 0;
}

// A stick that is held repeats its direction.
double Direction(const std::string& axis) {
  constexpr double pushed = 0.75, repeatAfter = 0.25;
  // One time serves both axes, so a push on either of them silences both for 0.25 seconds.
  if (axis.empty() || Time::unscaledNow() < state.nextAxisEvent) return 0;
  double at = WidgetPorts::ControllerAxis(axis);
  if (std::abs(at) <= pushed) return 0;
  state.nextAxisEvent = Time::unscaledNow() + repeatAfter;
  return at > 0 ? 1 : -1;
}

}  // namespace

Ref<Object> UICamera::HoveredObject() { return state.buttons[0].current; }

void UICamera::ProcessMouse() {
  auto& first = state.buttons[0];
  first.pos = Input::pointerPosition();
  first.delta = first.pos - lastTouchPosition;
  SeeWhatLiesUnder(first);
  for (int i = 0; i < int(state.buttons.size()); ++i) {
    auto& button = state.buttons[size_t(i)];
    button.pos = first.pos;
    button.delta = first.delta;
    button.current = first.current;
    // `use` still holds the last frame's state here. A button held in frames 1 and 2 is pressed in
    // 1, neither in 2, and released in 3.
    bool isHeld = WidgetPorts::MouseHeld(i), wasHeld = std::exchange(button.use, isHeld);
    ProcessTouch(button, isHeld && !wasHeld, !isHeld && wasHeld);
  }
}

void UICamera::ProcessKeys() {
  auto isDown = [](Key key) { return key != Key::None && Input::keyDown(key); };
  // If this leaves nothing selected, the method returns below, before ProcessOthers can send
  // Key::Back.
  if (AllowUseMouse() && (isDown(cancelKey0) || isDown(cancelKey1))) SetSelectedObject({});
  if (!EnableProcessOthers || !SelectedObject()) {
    inputHasFocus = false;
    return;
  }
  std::string typed = Input::typed();
  if (useKeyboard && Input::keyDown(Key::Delete)) typed += '\b';
  if (!typed.empty()) Notify(SelectedObject(), "OnInput", typed);
  ProcessOthers();
}

void UICamera::ProcessOthers() {
  auto any = [this](auto test) {
    return (submitKey0 != Key::None && test(submitKey0)) || (submitKey1 != Key::None && test(submitKey1));
  };
  bool pressed = any(Input::keyDown), released = any(Input::keyUp);
  if (pressed || released) {
    // A submit key acts as a finger that lies on the selected object, so it goes through the same
    // press and release as a touch.
    state.controller.current = SelectedObject();
    ProcessTouch(state.controller, pressed, released);
  }

  double x = 0, y = 0;
  if (useKeyboard && inputHasFocus) {
    x = Direction({Key::Right}, {Key::Left});
    y = Direction({Key::Up}, {Key::Down});
  } else if (useKeyboard) {
    x = Direction({Key('d'), Key::Right}, {Key('a'), Key::Left});
    y = Direction({Key('w'), Key::Up}, {Key('s'), Key::Down});
  }
  if (useController) {
    // Keys and stick add up: up on one and down on the other give 0, up on both gives 2. Hence
    // only the sign counts below.
    y += Direction(verticalAxisName);
    x += Direction(horizontalAxisName);
  }

  // The selection is looked up for each message, because the handler of the one before may have
  // changed it.
  auto send = [](Key key) { Notify(SelectedObject(), "OnKey", int64_t(key)); };
  if (y != 0) send(y > 0 ? Key::Up : Key::Down);
  if (x != 0) send(x > 0 ? Key::Right : Key::Left);
  if (useKeyboard && Input::keyDown(Key::Tab)) send(Key::Tab);
  for (Key key : {cancelKey0, cancelKey1})
    if (key != Key::None && Input::keyDown(key)) send(Key::Back);
}
