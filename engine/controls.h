#pragma once
#include "engine/graphics.h"

// What a player touches on a canvas.
namespace engine {

class Button : public Component {
 public:
  enum State : int { Normal, Highlighted, Pressed, Selected, Disabled };
  enum Transition : int { None, Tint, SpriteSwap, Clip };
  Transition transition = Tint;  // Clip: plays the clip named like the state
  std::array<Color, 5> colors{Color(), Color(0.96f, 0.96f, 0.96f), Color(0.78f, 0.78f, 0.78f), Color(),
                              Color(0.78f, 0.78f, 0.78f, 0.5f)};  // by State
  std::array<Shared<Sprite>, 5> sprites;                          // by State, for SpriteSwap; none: the usual one
  float colorMultiplier = 1, fadeDuration = 0.1f;
  Ref<Graphic> target;     // none: the graphic beside it
  Ref<Graphic> lettering;  // turns quiet while the button is disabled
  Event<> click;

  bool interactable() const;
  void setInteractable(bool);
  State state() const { return state_; }
  virtual void showState(State, bool instant);  // runs at every change of the visual state, and when enabled

  void whenCreated() override;
  void whenEnabled() override;
  void whenDisabled() override;
  bool pointer(const PointerEvent&) override;
  FIELDS(Button, Component, transition, colors, sprites, colorMultiplier, fadeDuration, target, lettering, click,
         interactable_)

 protected:
  bool interactable_ = true;

 private:
  State state_ = Normal;
  int64_t enabledAt_ = -1;                                  // the frame in which it appeared
  bool pressed_ = false, left_ = false, selected_ = false;  // left: the finger that presses it has slid off
  Shared<Sprite> usualSprite_, shownSprite_;
  void updateState();
  void showSprite(Shared<Sprite>);
};

class ToggleGroup;

class Toggle : public Button {
 public:
  Ref<Graphic> mark;
  Event<bool> changed;  // not by set(on, false)
  Event<bool> turned;   // by each change: for what only shows its state
  bool isOn() const;
  void set(bool, bool tell = true);
  Ref<ToggleGroup> group() const;
  void setGroup(Ref<ToggleGroup>);

  void whenEnabled() override;
  void whenDisabled() override;
  bool pointer(const PointerEvent&) override;
  FIELDS(Toggle, Button, mark, changed, on_, group_)

 protected:
  virtual void showOn(bool instant);

 private:
  bool on_ = false;
  Ref<ToggleGroup> group_;
  void join(bool tell);
};

// Keeps at most one of its enabled toggles on, and exactly one unless mayBeNone.
class ToggleGroup : public Component {
 public:
  bool mayBeNone = false;
  void add(Ref<Toggle>);  // toggles do it by themselves; hidden ones may be added to count as well
  void remove(Ref<Toggle>);
  const std::vector<Ref<Toggle>>& toggles() const;
  Ref<Toggle> selected() const;

  void eachFrameLate() override;  // a group without a choice makes one, when all toggles of a new screen are there
  FIELDS(ToggleGroup, Component, mayBeNone)

 private:
  std::vector<Ref<Toggle>> toggles_;
};

// Its object's height follows its state: open, it holds all children.
class Accordion : public Toggle {
 public:
  bool animates = true;
  double closedHeight = 0;
  void setHeight(double);              // at once; negative: closed
  void showOn(bool instant) override;  // also after its content has changed
  FIELDS(Accordion, Toggle, animates, closedHeight)

 private:
  TaskHandle slide_;
};

// Runs from left to right, or upwards when it is taller than wide.
class Slider : public Button {
 public:
  float least = 0, most = 1;
  bool whole = false;        // whole numbers only
  Ref<Object> fill, handle;  // their anchors move inside their parents
  Event<float> changed;
  float value() const;
  void set(float, bool tell = true);

  void whenEnabled() override;
  bool pointer(const PointerEvent&) override;
  FIELDS(Slider, Button, least, most, whole, fill, handle, changed, value_)

 protected:
  void showValue();
  virtual double handleShare() const { return 0; }  // of the track's length

 private:
  float value_ = 0;
  double grip_ = 0;  // from the handle's middle to the finger
  bool isUpright() const;
  void follow(Vec2 screen, bool grips);
};

// Edited while it is selected. A touch elsewhere ends that, and `ended` is told, before the touched control gets
// anything.
class InputField : public Button {
 public:
  enum Content : int { Standard, Integer, Email, Password };
  Content content = Standard;
  int limit = 0;  // UTF-16 units: characters outside of the first plane are two; 0: none
  bool multiLine = false;
  Ref<Label> label;
  Ref<Graphic> placeholder;  // shown while the text is empty
  Event<const std::string&> changed, ended;
  // Also of characters that `set` brings; 0 refuses one, another character replaces it.
  std::function<char32_t(std::string_view text, int place, char32_t)> check;

  const std::string& text() const;
  void set(std::string, bool tell = true);
  bool editing() const;
  void edit();
  Ref<Object> caret() const;  // a child, "NAME Input Caret": the area in which the caret moves

  void whenEnabled() override;
  void eachFrame() override;
  bool pointer(const PointerEvent&) override;
  FIELDS(InputField, Button, content, limit, multiLine, label, placeholder, changed, ended)

 private:
  std::string text_;
  std::string composed_;  // letters at the caret that the system's keyboard is still putting together
  bool editing_ = false;
  int place_ = 0;  // of the caret, in characters
  int first_ = 0;  // the first character in view
  double room_ = 0;
  int64_t readIn_ = -1;  // the frame whose keys are in the text already
  double blinksSince_ = 0;
  Ref<Object> caret_;
  Ref<Image> bar_;

  char32_t allowed(std::string_view text, int place, char32_t) const;
  void insert(std::string& text, int& place, std::string_view more) const;
  void showText();
  void begin();
  void end();
  bool read();
  void makeCaret();
  void showCaret();
};

}  // namespace engine
