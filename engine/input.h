#pragma once
#include "engine/object.h"

// Touches, keys, and the event system of screen-space objects.
namespace engine {

enum class TouchPhase { Began, Moved, Stationary, Ended, Cancelled };
struct Touch {
  int id;                // the smallest free one from 0, used again after lifting
  Vec2 position, delta;  // pixels from the lower left
  TouchPhase phase;
  int64_t timeUs;  // Time::microseconds() of the event
};

// Letters: their lower-case code.
enum class Key : int {
  None = 0,
  Backspace = 8,
  Tab = 9,
  Return = 13,
  Back = 27,
  Space = 32,
  Delete = 127,
  Up = 273,
  Down,
  Right,
  Left
};
struct KeyPress {
  Key key;
  bool down, repeat;
  int64_t timeUs;
};

// The left mouse button acts as a finger.
namespace Input {
// This frame's, one for each finger: an end in the frame of its beginning is told in the next, with its own time.
const std::vector<Touch>& touches();
const std::vector<KeyPress>& keys();  // this frame's, in order
extern bool multiTouch;               // off: only finger 0 is heard
bool pointerDown();
bool pointerHeld();
bool pointerUp();
Vec2 pointerPosition();
bool keyDown(Key);
bool keyHeld(Key);
bool keyUp(Key);
const std::string& typed();
}  // namespace Input

// Given to Component::pointer of the object under the touch, then to its parents until one takes it. Whoever took the
// press gets the rest of it; a drag is offered anew and ends the press, without a click, unless it stays with the same
// object.
struct PointerEvent {
  enum Kind {
    Down,
    Up,
    Click,  // let go where it was pressed
    BeginDrag,
    Drag,
    EndDrag,
    Select,  // of this object alone
    Deselect,
    Leave,  // the finger slides off what it presses
    Return
  } kind;
  int id;                           // of the touch
  Vec2 position, delta, pressedAt;  // pixels
  Ref<Object> pressed;              // what lay under the finger when it came down
  bool dragging;
};

namespace Pointers {
extern int dragThreshold;        // pixels; a touch that moves further is no tap
Ref<Object> under(Vec2 screen);  // the topmost one that takes touches there
Ref<Object> selected();          // the control that was touched last, while nothing else is
void select(Ref<Object>);
}  // namespace Pointers

}  // namespace engine
