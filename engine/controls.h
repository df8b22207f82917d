#pragma once
#include "engine/graphics.h"

// What a player touches on a canvas.
namespace engine {

class Button : public Component {
 public:
  enum State : int { Normal, Highlighted, Pressed, Selected, Disabled };
  enum Transition : int { None, Tint, SpriteSwap, Clip };
  Transition transition = Tint;
  std::array<Color, 5> colors{Color(), Color(0.96f, 0.96f, 0.96f), Color(0.78f, 0.78f, 0.78f), Color(),
                              Color(0.78f, 0.78f, 0.78f, 0.5f)};  // by State
  std::array<Shared<Sprite>, 5> sprites;                          // by State, for SpriteSwap; none: the usual one
  float colorMultiplier = 1, fadeDuration = 0.1f;
  Ref<Graphic> target;
  Event<> click;

  bool interactable() const;
  void setInteractable(bool);
  State state() const { return state_; }
  virtual void showState(State, bool instant);  // runs at every change of the visual state

  void whenEnabled() override;
  void whenDisabled() override;
  bool pointer(const PointerEvent&) override;
  FIELDS(Button, Component, transition, colors, sprites, colorMultiplier, fadeDuration, target, click, interactable_)

 protected:
  bool interactable_ = true;
  State state_ = Normal;
  void updateState(bool instant);

 private:
  bool pressed_ = false, selected_ = false;
  Shared<Sprite> usualSprite_;
};

class ToggleGroup;

class Toggle : public Button {
 public:
  Ref<Graphic> mark;
  Event<bool> changed;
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
};

// Keeps at most one of its enabled toggles on, and exactly one unless mayBeNone.
class ToggleGroup : public Component {
 public:
  bool mayBeNone = false;
  void add(Ref<Toggle>);
  void remove(Ref<Toggle>);
  const std::vector<Ref<Toggle>>& toggles() const;
  Ref<Toggle> selected() const;
  FIELDS(ToggleGroup, Component, mayBeNone)

 private:
  std::vector<Ref<Toggle>> toggles_;
};

// Its object's height follows its state.
class Accordion : public Toggle {
 public:
  bool animates = true;
  double closedHeight = 0;
  void setHeight(double);
  FIELDS(Accordion, Toggle, animates, closedHeight)

 protected:
  void showOn(bool instant) override;

 private:
  double openHeight_ = -1;
  TaskHandle slide_;
};

class Slider : public Button {
 public:
  float least = 0, most = 1;
  bool whole = false;  // whole numbers only
  Ref<Object> fill, handle;
  Event<float> changed;
  float value() const;
  void set(float, bool tell = true);

  void whenEnabled() override;
  bool pointer(const PointerEvent&) override;
  FIELDS(Slider, Button, least, most, whole, fill, handle, changed, value_)

 protected:
  virtual void showValue();

 private:
  float value_ = 0;
};

// Editing ends, and `ended` is told, before the click of a button that is touched meanwhile.
class InputField : public Button {
 public:
  enum Content : int { Standard, Integer, Email, Password };
  Content content = Standard;
  int limit = 0;  // characters; 0: none
  bool multiLine = false;
  Ref<Label> label;
  Ref<Graphic> placeholder;
  Event<const std::string&> changed, ended;
  std::function<char32_t(std::string_view text, int place, char32_t)> check;  // 0 refuses the character

  const std::string& text() const;
  void set(std::string, bool tell = true);
  bool editing() const;
  void edit();
  Ref<Object> caret() const;

  void whenEnabled() override;
  void whenDisabled() override;
  void eachFrame() override;
  bool pointer(const PointerEvent&) override;
  FIELDS(InputField, Button, content, limit, multiLine, label, placeholder, changed, ended)

 private:
  std::string text_;
  bool editing_ = false;
  int place_ = 0;  // of the caret, in characters
  Ref<Object> caret_;
  void endEditing();
  void showText();
};

}  // namespace engine
