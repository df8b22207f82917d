/*
 * Gathers touches, keys, text and wheel turns from the Core::feed functions and makes one steady
 * picture a frame of them. Feeding appends to queues in the shared state, except for the
 * composition, which is replaced at once. Core::takeInput then moves the queues into the lists
 * that the Input functions read, so their answers hold until it runs again. Touch events that
 * would hide the beginning or the end of a touch within one frame go back into the queue for the
 * next.
 */
#include "engine/input.h"

#include "engine/core.h"

namespace engine {

bool Input::multiTouch = true;

namespace {

struct FingerEvent {
  int64_t device;
  TouchPhase phase;
  Vec2 position;
  int64_t timeUs;
};

struct Finger {
  int64_t device;
  Touch touch;  // id -1: not heard, since another finger was there first
  bool ended() const { return touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Cancelled; }
};

struct State {
  std::vector<FingerEvent> fed, later;  // since the last frame; left for the next one
  std::vector<KeyPress> fedKeys;
  std::string fedText, composition;
  std::vector<std::pair<Vec2, Vec2>> fedWheel;

  std::vector<Finger> fingers;
  std::vector<Touch> touches;
  std::vector<KeyPress> keys;
  std::vector<Key> held;
  std::string typed;
  std::vector<std::pair<Vec2, Vec2>> wheel;
  Vec2 pointer;
} state;

At reset{At::Reset, 0, [] {
           state = {};
           Input::multiTouch = true;
         }};

// Fingers that ended in this frame still count as taken, since takeTouches drops them in the next.
// With 0 and 2 in use this gives 1; unheard fingers at -1 block nothing.
int freeId() {
  for (int id = 0;; ++id)
    if (std::none_of(state.fingers.begin(), state.fingers.end(), [id](auto& f) { return f.touch.id == id; })) return id;
}

// False: it has to wait for the next frame, since each finger is told one thing a frame.
bool begin(const FingerEvent& e, Finger* same) {
  if (same) {  // tapped again within one frame; or the device lost the end
    // A finger that is down already and begins again is cancelled first. The new beginning waits
    // until takeTouches has dropped the old entry.
    if (!same->ended() && same->touch.phase != TouchPhase::Began) same->touch.phase = TouchPhase::Cancelled;
    return false;
  }
  int id = freeId();
  if (!Input::multiTouch && id > 0) {
    // An id above 0 means that some finger holds 0, so the search can't come up empty. If that one
    // ended in this frame, the new finger waits and can get 0 in the next.
    auto first = std::find_if(state.fingers.begin(), state.fingers.end(), [](auto& f) { return f.touch.id == 0; });
    if (first->ended()) return false;
    id = -1;
  }
  state.fingers.push_back({
      e.device, {id, e.position, {}, TouchPhase::Began, e.timeUs}
  });
  return true;
}

bool take(const FingerEvent& e) {
  auto sameDevice = [&e](auto& other) { return other.device == e.device; };
  // Once one event of a device has to wait, its later ones wait too, or an end could overtake its
  // beginning.
  if (std::any_of(state.later.begin(), state.later.end(), sameDevice)) return false;
  auto found = std::find_if(state.fingers.begin(), state.fingers.end(), sameDevice);
  Finger* finger = found == state.fingers.end() ? nullptr : &*found;
  if (e.phase == TouchPhase::Began) return begin(e, finger);
  if (!finger || finger->ended()) return true;  // of a touch that began before the program did
  auto& touch = finger->touch;
  if (touch.phase == TouchPhase::Began) return false;
  // Several moves in one frame add up: from x 10 to 13 and then to 18 the delta is 3, then 8.
  touch = {touch.id, e.position, touch.delta + e.position - touch.position, e.phase, e.timeUs};
  return true;
}

void takeTouches() {
  int64_t now = Time::microseconds();
  // An ended finger is seen for one frame. The others start as Stationary without a delta, which
  // their events then overwrite.
  std::erase_if(state.fingers, [](auto& f) { return f.ended(); });
  for (auto& f : state.fingers) f.touch = {f.touch.id, f.touch.position, {}, TouchPhase::Stationary, now};
  for (auto& e : state.fed) {
    if (e.timeUs < 0) e.timeUs = now;
    if (!take(e)) state.later.push_back(e);
  }
  state.fed.clear();
  std::swap(state.fed, state.later);

  state.touches.clear();
  for (auto& f : state.fingers)
    if (f.touch.id >= 0) state.touches.push_back(f.touch);
}

void takeKeys() {
  std::swap(state.keys, state.fedKeys);
  state.fedKeys.clear();
  for (auto& k : state.keys) {
    if (k.timeUs < 0) k.timeUs = Time::microseconds();
    // Taking the key out first keeps it in held just once, though repeats arrive as further
    // presses.
    std::erase(state.held, k.key);
    if (k.down) state.held.push_back(k.key);
  }
  std::swap(state.typed, state.fedText);
  state.fedText.clear();
}

const Touch* pointer() {
  for (auto& t : state.touches)
    if (t.id == 0) return &t;
  return nullptr;
}
bool pointerIs(TouchPhase phase) { return pointer() && pointer()->phase == phase; }

bool pressed(Key key, bool down) {
  return std::any_of(state.keys.begin(), state.keys.end(),
                     [=](auto& k) { return k.key == key && k.down == down && !k.repeat; });
}

}  // namespace

void Core::feedTouch(int64_t finger, TouchPhase phase, Vec2 position, int64_t timeUs) {
  state.fed.push_back({finger, phase, position, timeUs});
}
void Core::feedKey(Key key, bool down, bool repeat, int64_t timeUs) {
  state.fedKeys.push_back({key, down, repeat, timeUs});
  if (key == Key::Tab && down) state.fedText += '\t';  // between the letters before and after it
}
void Core::feedText(std::string_view typed) { state.fedText += typed; }
void Core::feedWheel(Vec2 position, Vec2 notches) { state.fedWheel.emplace_back(position, notches); }
void Core::feedComposition(std::string_view letters) { state.composition = letters; }
const std::string& Core::composition() { return state.composition; }
const std::vector<std::pair<Vec2, Vec2>>& Core::wheel() { return state.wheel; }

void Core::takeInput() {
  takeTouches();
  takeKeys();
  std::swap(state.wheel, state.fedWheel);
  state.fedWheel.clear();
  // Without finger 0 the last position stays, so pointerPosition still answers after lifting.
  if (auto touch = pointer()) state.pointer = touch->position;
}

const std::vector<Touch>& Input::touches() { return state.touches; }
const std::vector<KeyPress>& Input::keys() { return state.keys; }
bool Input::pointerDown() { return pointerIs(TouchPhase::Began); }
bool Input::pointerHeld() { return pointer() && !pointerUp(); }
bool Input::pointerUp() { return pointerIs(TouchPhase::Ended) || pointerIs(TouchPhase::Cancelled); }
Vec2 Input::pointerPosition() { return state.pointer; }
bool Input::keyDown(Key key) { return pressed(key, true); }
bool Input::keyHeld(Key key) { return std::find(state.held.begin(), state.held.end(), key) != state.held.end(); }
bool Input::keyUp(Key key) { return pressed(key, false); }
const std::string& Input::typed() { return state.typed; }

}  // namespace engine
