/*
 * Checks a switch whose knob slides between two sides and which tells its new value once. A click
 * starts the slide; at switchTime the value is told and the texts change, and at totalTime the
 * switch itself counts as changed. With a popup handler, the click just hands out an action that
 * starts the slide, and the screen is unlocked at the end.
 */
#include "ui/widgets/button_toggle.h"

#include "foundation/task_manager.h"
#include "tests/support/picture.h"
#include "ui/ports.h"

namespace {

// A switch that is on at x 40 and off at x -40, and a record of all that it tells.
struct Switch {
  Headless game;
  Ref<ButtonToggle> toggle;
  std::string told;

  explicit Switch(float total = 0.2f, float change = 0.1f) {
    Object::create("Tasks")->add<CoroutineTaskManager>();
    auto root = picture("Switch", {}, {200, 50});
    toggle = root->add<ButtonToggle>();
    toggle->background = root->get<Image>();
    toggle->follower = picture("Knob", {}, {40, 40}, root);
    // MakeSide hangs its objects below toggle, which must be set by now.
    toggle->onItem = MakeSide("on", 40);
    toggle->offItem = MakeSide("off", -40);
    toggle->onItem.backgroundColor = {1, 0, 0};
    toggle->totalTime = total;
    toggle->switchTime = change;
    toggle->onValueChanged = [this](bool isOn) { Tell(isOn ? "on" : "off"); };
    UIPorts::CompleteLoadingIndicator = [this] { Tell("unlocked"); };
  }
  // The port is global and its function holds this Switch, so it is cleared before the Switch
  // dies.
  ~Switch() { UIPorts::CompleteLoadingIndicator = nullptr; }

  ButtonToggle::Item MakeSide(const std::string& name, double x) {
    ButtonToggle::Item side;
    side.button = picture(name, {x, 0}, {40, 40}, toggle->object())->add<Button>();
    side.target = Object::create(name + " text", toggle->object(), true);
    side.target->setAnchoredPosition({x, 0});
    auto label = side.target->add<Label>();
    label->text = side.textString = name;
    side.text = label;
    return side;
  }
  void Tell(const std::string& what) { told += (told.empty() ? "" : " ") + what; }
  double Knob() { return toggle->follower->localPosition().x; }
  std::string Texts() { return toggle->onItem.text.as<Label>()->text + "/" + toggle->offItem.text.as<Label>()->text; }
};

}  // namespace

TEST(ButtonToggle, showsOneSide) {
  Switch s;
  s.toggle->Setup(true, "yes", "");
  EXPECT_EQ(s.Knob(), 40);
  EXPECT_TRUE(s.toggle->onItem.button->object()->activeSelf());
  EXPECT_FALSE(s.toggle->offItem.button->object()->activeSelf());
  EXPECT_EQ(s.toggle->background->color, Color(1, 0, 0));
  // An empty text keeps the old one. A new one goes to textString, while the label isn't written
  // yet.
  EXPECT_EQ(s.toggle->onItem.textString + s.toggle->offItem.textString, "yesoff");
  EXPECT_EQ(s.Texts(), "on/off");
  s.toggle->SetButton(false);
  EXPECT_FALSE(s.toggle->onItem.button->enabled());
}

TEST(ButtonToggle, slides) {
  Switch s;
  s.toggle->Setup(false, "", "");
  s.toggle->OnClick(true);
  EXPECT_TRUE(s.toggle->IsMoving());
  EXPECT_FALSE(s.toggle->offItem.button->interactable());
  s.game.run(0.05);
  EXPECT_GT(s.Knob(), -40);
  // The text of the side being left travels with the knob.
  EXPECT_EQ(s.toggle->offItem.target->localPosition().x, s.Knob());
  EXPECT_EQ(s.told, "");
  EXPECT_EQ(s.Texts(), "on/off");
  s.game.run(0.08);
  EXPECT_EQ(s.told, "on");
  // At 0.13 s the travelling text already reads "on", yet IsOn stays false until the slide ends at
  // 0.2 s; then labels and places are put back.
  EXPECT_EQ(s.Texts(), "off/on");
  EXPECT_FALSE(s.toggle->IsOn());
  s.game.run(0.2);
  EXPECT_EQ(s.told, "on");
  EXPECT_EQ(s.Texts(), "on/off");
  EXPECT_TRUE(s.toggle->IsOn());
  EXPECT_FALSE(s.toggle->IsMoving());
  EXPECT_EQ(s.Knob(), 40);
  EXPECT_EQ(s.toggle->offItem.target->localPosition().x, -40);
  EXPECT_TRUE(s.toggle->offItem.button->interactable());
}

TEST(ButtonToggle, tellsOnce) {
  struct Case {
    float total, change;
    bool atOnce;
    // A total of 0 tells within the click; a change time of 5 lies beyond the slide, so its end
    // tells instead. A second report would read "off off".
    std::string right, later;  // after the click
  } cases[] = {
      {0,    0.1f, false, "off", "off"},
      {0.1f, 5,    false, "",    "off"},
      {0.1f, 0,    false, "off", "off"},
      {0.1f, 0,    true,  "off", "off"},
      {0,    0,    true,  "off", "off"},
  };
  for (auto& c : cases) {
    Switch s(c.total, c.change);
    s.toggle->isCallOnChangeEventImmediately = c.atOnce;
    s.toggle->Setup(true, "", "");
    s.toggle->OnClick(false);
    EXPECT_EQ(s.told, c.right);
    s.game.run(0.3);
    EXPECT_EQ(s.told, c.later);
    EXPECT_FALSE(s.toggle->IsOn());
  }
}

TEST(ButtonToggle, asksFirst) {
  Switch s;
  Action goOn;
  // Keeps the action, so that it can be run later, and even after the toggle is gone.
  s.toggle->onPopupOpenEvent = [&](Action go) { goOn = go; };
  s.toggle->OnClick(true);
  s.game.run(0.5);
  EXPECT_FALSE(s.toggle->IsMoving());
  EXPECT_EQ(s.told, "");
  goOn();
  s.game.run(0.5);
  EXPECT_EQ(s.told, "on unlocked");

  // The screen isn't locked for ever when the switch goes away.
  s.toggle->OnClick(false);
  goOn();
  s.game.run(0.05);
  // At 0.05 s the value hasn't been told yet, so the broken slide must give an unlock and no
  // "off".
  s.toggle->object()->destroy();
  s.game.run(0.1);
  EXPECT_EQ(s.told, "on unlocked unlocked");
  // The toggle is gone, but the action must still unlock, or the screen would stay locked.
  goOn();
  EXPECT_EQ(s.told, "on unlocked unlocked unlocked");
  EXPECT_TRUE(s.game.errors().empty());
}
