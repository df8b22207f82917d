#include "engine/input.h"

#include "engine/core.h"

namespace engine {

namespace {

struct State {
  struct Event {
    int64_t finger;
    TouchPhase phase;
    Vec2 position;
    int64_t timeUs;
  };
  std::vector<Event> fed;  // since the last frame
  std::vector<KeyPress> fedKeys;
  std::string fedText;

  std::vector<int64_t> fingers;  // by touch id; -1: free
  std::vector<Touch> touches;
  std::vector<KeyPress> keys;
  std::vector<Key> held;
  std::string typed;
  Vec2 pointer;
} state;

}  // namespace

bool Input::multiTouch = true;

void Core::feedTouch(int64_t finger, TouchPhase phase, Vec2 position, int64_t timeUs) {
  state.fed.push_back({finger, phase, position, timeUs});
}
void Core::feedKey(Key key, bool down, bool repeat, int64_t timeUs) {
  state.fedKeys.push_back({key, down, repeat, timeUs});
}
void Core::feedText(std::string_view typed) { state.fedText += typed; }

void Core::takeInput() {}

const std::vector<Touch>& Input::touches() { return state.touches; }
const std::vector<KeyPress>& Input::keys() { return state.keys; }
bool Input::pointerDown() { return false; }
bool Input::pointerHeld() { return false; }
bool Input::pointerUp() { return false; }
Vec2 Input::pointerPosition() { return state.pointer; }
bool Input::keyDown(Key) { return false; }
bool Input::keyHeld(Key) { return false; }
bool Input::keyUp(Key) { return false; }
const std::string& Input::typed() { return state.typed; }

}  // namespace engine
