/*
 * Tools for tests that touch widgets. TouchStage turns places around the middle of the screen into
 * engine touches and runs a frame after each, and the Recorders on its buttons write what reaches
 * them into one common list. A test sends touches, then compares Recorder::Take() with the lines
 * it expects.
 */
#pragma once
#include "tests/widgets/stage.h"
#include "widgets/ui_camera.h"

// Writes down what the input camera tells an object: "button press", "button drag 50,0", ...
class Recorder : public Component {
 public:
  static inline std::vector<std::string> told;
  // Empties the list too, so each check sees only what was told since the one before.
  static std::vector<std::string> Take() { return std::exchange(told, {}); }

  void OnPress(bool isPressed) { Note(isPressed ? "press" : "release"); }
  void OnDrag(Vec2 delta) { Note(fmt::format("drag {},{}", delta.x, delta.y)); }
  void OnClick() { Note("click"); }
  void OnDrop(Ref<Object> dropped) { Note("drop " + dropped->name); }
  void OnSelect(bool isSelected) { Note(isSelected ? "select" : "deselect"); }
  void OnInput(const std::string& text) { Note("input " + text); }
  void OnKey(int64_t key) { Note(fmt::format("key {}", key)); }
  FIELDS(Recorder, Component, OnPress, OnDrag, OnClick, OnDrop, OnSelect, OnInput, OnKey)

 private:
  void Note(std::string_view what) { told.push_back(fmt::format("{} {}", object()->name, what)); }
};

// A stage whose widgets can be touched. Places are counted in pixels from the middle of the screen.
struct TouchStage : Stage {
  Ref<UICamera> input = camera->object()->add<UICamera>();

  TouchStage() {
    // The list is static and outlives a stage, so lines of an earlier test would turn up in this
    // one.
    Recorder::told.clear();
    input->ManualWidth = 1136;
    input->ManualHeight = 640;
    game.step();
  }

  Ref<Object> AddButton(std::string_view name, Vec3 place, Vec2 size, Ref<Object> parent = {}) {
    auto button = Object::create(name, parent ? parent : root->object());
    button->setLocalPosition(place);
    button->add<BoxCollider>()->boxSize = {size.x, size.y, 1};
    button->add<Recorder>();
    return button;
  }

  void Touch(int finger, TouchPhase phase, Vec2 place) {
    // On a screen of 1136 x 640 the place (-200, 0) becomes the pixel (368, 320).
    game.touch(finger, phase, {Screen::width() / 2.0 + place.x, Screen::height() / 2.0 + place.y});
    game.step();
  }
  void Press(Vec2 place, int finger = 0) { Touch(finger, TouchPhase::Began, place); }
  void Move(Vec2 place, int finger = 0) { Touch(finger, TouchPhase::Moved, place); }
  void Lift(Vec2 place, int finger = 0) { Touch(finger, TouchPhase::Ended, place); }
  void Tap(Vec2 place) {
    Press(place);
    Lift(place);
  }
};

using Told = std::vector<std::string>;
