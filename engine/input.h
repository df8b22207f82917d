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

// Given to Component::pointer of the object under the touch, then to its parents.
struct PointerEvent {
  enum Kind { Down, Up, Click, BeginDrag, Drag, EndDrag, Select, Deselect } kind;
  int id;
  Vec2 position, delta, pressedAt;
  Ref<Object> pressed;
  bool dragging;
};

namespace Pointers {
extern int dragThreshold;  // pixels
Ref<Object> under(Vec2 screen);
Ref<Object> selected();
void select(Ref<Object>);
}  // namespace Pointers

}  // namespace engine
