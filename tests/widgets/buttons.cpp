/*
 * Plays touches on buttons and check boxes and checks what comes of them: fading colours, messages
 * to other objects, groups in which one box stays checked, and objects switched on and off. A
 * TouchStage presses and lifts at a point, and the collider there receives it. What was sent is
 * collected in a record, Recorder's or that of Boxes, and Take() empties it, so each comparison
 * covers the touches since the last one.
 */
#include "tests/widgets/touch_stage.h"
#include "widgets/controls/ui_button.h"
#include "widgets/controls/ui_button_message.h"
#include "widgets/controls/ui_checkbox_controlled_object.h"

TEST(UIButton, colours) {
  TouchStage stage;
  auto panel = stage.AddPanel("panel");
  auto sprite = stage.AddSprite(panel, "s0", {}, {100, 50}), label = stage.AddSprite(panel, "s1", {0, 200, 0});
  sprite->object()->add<BoxCollider>();
  sprite->object()->setActive(false);  // so that its fields are there before it is created
  auto button = sprite->object()->add<UIButton>();
  button->includeHierarchy = {label->object()};
  button->disabledColor = {0.2f, 0.2f, 0.2f};
  sprite->object()->setActive(true);
  stage.game.step();
  EXPECT_EQ(sprite->color, Color());

  // A press starts a fade, so after a tenth of a second the colour lies between its old value and
  // the pressed one. The label in includeHierarchy goes along.
  stage.Press({0, 0});
  stage.game.run(0.1);
  EXPECT_LT(sprite->color.r, 1);
  EXPECT_GT(sprite->color.r, 0.5);  // on its way
  EXPECT_EQ(label->color, sprite->color);
  Time::setScale(0);  // as in the pause menu
  stage.game.run(0.2);
  // The fade has come to its end although the time scale is 0, so it must not count in scaled
  // time.
  EXPECT_EQ(sprite->color, button->pressed);
  Time::setScale(1);
  stage.Lift({0, 0});
  stage.game.run(0.3);
  EXPECT_EQ(sprite->color, Color());

  button->SetIsEnabled(false);
  EXPECT_FALSE(button->IsEnabled());
  stage.game.run(0.3);
  EXPECT_EQ(sprite->color, button->disabledColor);
  // While it is disabled, a press leaves the colour alone.
  stage.Press({0, 0});
  stage.game.run(0.3);
  EXPECT_EQ(sprite->color, button->disabledColor);
  // No frame runs before the check: the colours, the label's too, have to be set within this call.
  button->SetEnabledImmediate(true);
  EXPECT_EQ(label->color, Color());
}

// The trigger chooses the half of a tap at which the named function is called on the target. The
// onClick listeners don't depend on it: they are called once for a press and a lift in all three
// cases.
TEST(UIButtonMessage, triggers) {
  using Trigger = UIButtonMessage::Trigger;
  struct Case {
    Trigger trigger;
    Told whenPressed, whenLifted;
  } cases[] = {
      {Trigger::OnClick,   {},                     {"target drop button"}},
      {Trigger::OnPress,   {"target drop button"}, {}                    },
      {Trigger::OnRelease, {},                     {"target drop button"}},
  };
  // Each case gets a new stage, so no button with another trigger is left under the finger.
  for (auto& c : cases) {
    TouchStage stage;
    auto target = Object::create("target");
    target->add<Recorder>();
    auto object = Object::create("button", stage.root->object());
    object->add<BoxCollider>()->boxSize = {100, 100, 1};
    auto button = object->add<UIButtonMessage>();
    button->trigger = c.trigger;
    button->target = target;
    button->functionName = "OnDrop";
    int calls = 0;
    button->onClick.add([&](Ref<Object> sender) { calls += sender == object; });
    stage.Press({0, 0});
    EXPECT_EQ(Recorder::Take(), c.whenPressed);
    stage.Lift({0, 0});
    EXPECT_EQ(Recorder::Take(), c.whenLifted);
    EXPECT_EQ(calls, 1);
  }
}

// --- Check boxes.

namespace {

// Check boxes that write each change into one common record, as name and flag, so that the order
// between several boxes can be checked as well.
struct Boxes : TouchStage {
  Ref<UIPanel> panel = AddPanel("panel");
  Told told;

  Ref<UICheckbox> Add(std::string_view name, double x, bool startsChecked, Ref<Object> radioRoot = {}) {
    auto object = AddButton(name, {x, 0}, {50, 50}, panel->object());
    // Kept inactive until its fields are set, because a box tells its first state when it starts.
    object->setActive(false);
    auto box = object->add<UICheckbox>();
    box->startsChecked = startsChecked;
    box->radioButtonRoot = radioRoot;
    box->checkSprite = AddSprite(object, atlas, "s0", {}, {20, 20});
    // The name is copied into the listener, which lives on after the view passed to Add() may have
    // ended.
    box->onStateChange.add([this, name = std::string(name)](UICheckbox::FLAG flag) {
      told.push_back(fmt::format("{} {}", name, int(flag)));
    });
    object->setActive(true);
    return box;
  }
  Told Take() { return std::exchange(told, {}); }
};

}  // namespace

// The flags seen here are made of two bits: 1 means checked, and 2 means that it wasn't the tap on
// this box itself that did it. So a tapped box says 1 or 0, while one changed by its group, by
// code or at the start says 3 or 2. The box that loses its mark is told before the one that gains
// it.
TEST(UICheckbox, radioGroup) {
  Boxes stage;
  auto root = stage.panel->object();
  auto first = stage.Add("first", -200, true, root);
  stage.Add("second", 0, false, root);
  auto alone = stage.Add("alone", 200, false);
  stage.game.step();
  EXPECT_EQ(stage.Take(), (Told{"first 3", "second 2", "alone 2"}));  // everybody is told how it starts

  stage.Tap({-200, 0});
  EXPECT_EQ(stage.Take(), Told());  // the group isn't emptied
  stage.Tap({0, 0});
  EXPECT_EQ(stage.Take(), (Told{"first 2", "second 1"}));
  first->SetIsChecked(true);
  EXPECT_EQ(stage.Take(), (Told{"second 2", "first 3"}));
  stage.Tap({200, 0});
  EXPECT_EQ(stage.Take(), Told{"alone 1"});
  // Lifts the rule that a group keeps one box checked, so that a tap on the checked one empties
  // it.
  first->optionCanBeNone = true;
  stage.Tap({-200, 0});
  EXPECT_EQ(stage.Take(), Told{"first 0"});

  stage.game.run(0.3);
  EXPECT_EQ(first->checkSprite->Alpha(), 0);
  EXPECT_EQ(alone->checkSprite->Alpha(), 1);
}

// Each round looks after one frame and then taps, which prepares the next value in the list. With
// a time of 0 that frame has to show the mark fully or not at all.
TEST(UICheckbox, withoutAFadeItsMarkIsThereAtOnce) {
  for (bool startsChecked : {true, false}) {
    Boxes stage;
    auto box = stage.Add("box", 0, startsChecked);
    box->time = 0;
    auto isSeen = [&] { return box->checkSprite->Visible() && box->checkSprite->Alpha() == 1; };
    for (bool isChecked : {startsChecked, !startsChecked, startsChecked}) {
      stage.game.step();
      EXPECT_EQ(isSeen(), isChecked);
      stage.Tap({0, 0});
    }
  }
}

// The state goes two ways: to the listener on the box's own object, and to the far one because its
// object is the eventReceiver. With inverse set, the first target is active while the box is
// unchecked. A tap flips all four objects.
TEST(UICheckbox, whatItSwitches) {
  Boxes stage;
  auto box = stage.Add("box", 0, false);
  auto on = Object::create("on"), off = Object::create("off"), target = Object::create("target");
  box->checkVisibles = {on};
  box->uncheckVisibles = {off};
  auto listener = box->object()->add<UICheckboxControlledObject>();
  auto farListener = Object::create("far")->add<UICheckboxControlledObject>();
  auto farTarget = Object::create("far target");
  listener->target = target;
  listener->inverse = true;
  farListener->target = farTarget;
  box->eventReceiver = farListener->object();

  auto shown = [&] {
    return std::array{on->activeSelf(), off->activeSelf(), target->activeSelf(), farTarget->activeSelf()};
  };
  stage.game.step();
  EXPECT_EQ(shown(), (std::array{false, true, true, false}));
  stage.Tap({0, 0});
  EXPECT_EQ(shown(), (std::array{true, false, false, true}));
}
