/*
 * Checks what the input camera makes of touches, mouse, keys and controller. The tests put buttons
 * with Recorders on a TouchStage, send input frame by frame and compare the exact order of the
 * lines told. Besides plain gestures they cover the limit on fingers, objects that vanish while
 * pressed, clip areas, depth, screen sizes and handlers that catch events for others. Several
 * settings belong to the class UICamera and not to one stage, so they reach further than the
 * object under test.
 */
#include "widgets/ui_camera.h"

#include "tests/widgets/touch_stage.h"
#include "widgets/ports.h"

// "a" lies at the left and "b" at the right, each 200 wide.
TEST(UICamera, whatATouchTells) {
  struct Step {
    int finger;
    TouchPhase phase;
    Vec2 place;
  };
  using enum TouchPhase;
  // "a" covers -300 to -100 and "b" 100 to 300. A way of 30 is too short to be a drag, so it still
  // ends in a click, even when the finger has left the button. Once the way is long enough, the
  // first drag tells all of it since the press: 20 and then 30 more arrive as one "drag 50,0". A
  // drag that ends on the other button gives a drop there and no click. A press beside both tells
  // nobody anything, even if the finger then moves onto "b".
  struct Case {
    const char* what;
    std::vector<Step> steps;
    Told told;
  } cases[] = {
      {"tap",                      {{0, Began, {-200, 0}}, {0, Ended, {-200, 0}}},                   {"a press", "a release", "a select", "a click"}},
      {"a little way",
       {{0, Began, {-200, 0}}, {0, Moved, {-170, 0}}, {0, Ended, {-170, 0}}},
       {"a press", "a release", "a select", "a click"}                                                                                              },
      {"further, still on it",
       {{0, Began, {-200, 0}}, {0, Moved, {-180, 0}}, {0, Moved, {-150, 0}}, {0, Ended, {-150, 0}}},
       {"a press", "a drag 50,0", "a release", "a select", "a click"}                                                                               },
      {"a little way, but off it",
       {{0, Began, {-105, 0}}, {0, Moved, {-90, 0}}, {0, Ended, {-90, 0}}},
       {"a press", "a release", "a select", "a click"}                                                                                              },
      {"over to the other",
       {{0, Began, {-200, 0}}, {0, Moved, {0, 0}}, {0, Moved, {200, 10}}, {0, Ended, {200, 10}}},
       {"a press", "a drag 200,0", "a drag 200,10", "a release", "b drop a"}                                                                        },
      {"beside them",              {{0, Began, {0, 0}}, {0, Moved, {200, 0}}, {0, Ended, {200, 0}}}, {}                                             },
      {"two fingers",
       {{0, Began, {-200, 0}}, {1, Began, {200, 0}}, {0, Ended, {-200, 0}}, {1, Ended, {200, 0}}},
       {"a press", "b press", "a release", "a select", "a click", "b release", "b select", "b click"}                                               },
      {"taken away by the system",
       {{0, Began, {-200, 0}}, {0, Cancelled, {-200, 0}}},
       {"a press", "a release", "a select", "a click"}                                                                                              },
  };
  for (auto& c : cases) {
    SCOPED_TRACE(c.what);
    TouchStage stage;
    stage.AddButton("a", {-200, 0}, {200, 100});
    stage.AddButton("b", {200, 0}, {200, 100});
    for (auto& step : c.steps) stage.Touch(step.finger, step.phase, step.place);
    EXPECT_EQ(Recorder::Take(), c.told);
  }
}

TEST(UICamera, onlyTheFirstFinger) {
  TouchStage stage;
  stage.input->allowMultiTouch = false;
  stage.AddButton("a", {}, {200, 100});
  stage.Press({0, 0});
  // Selecting comes with the release, so a button that is only held isn't selected yet.
  EXPECT_EQ(UICamera::SelectedObject(), nullptr);
  stage.Press({10, 0}, 1);
  stage.Lift({10, 0}, 1);
  EXPECT_EQ(Recorder::Take(), Told{"a press"});
}

TEST(UICamera, tenTouchesAtMost) {
  TouchStage stage;
  stage.AddButton("a", {}, {400, 100});
  // The last finger stands at 100 and the button reaches to 200, so all eleven are on it and only
  // the limit can keep one out.
  for (int finger = 0; finger < 11; ++finger) stage.Press({finger * 10.0, 0}, finger);
  EXPECT_EQ(Recorder::Take(), Told(10, "a press"));
  stage.Lift({0, 0}, 0);  // and there is room for the eleventh
  EXPECT_EQ(Recorder::Take(), (Told{"a release", "a select", "a click", "a press"}));
}

TEST(UICamera, destroyedWhilePressed) {
  TouchStage stage;
  auto button = stage.AddButton("a", {}, {200, 100});
  stage.Press({0, 0});
  button->destroyNow();
  stage.Move({90, 0});
  stage.Lift({90, 0});
  // No release for an object that is gone, and the next line wants no errors from the engine
  // either.
  EXPECT_EQ(Recorder::Take(), Told{"a press"});
  EXPECT_EQ(stage.game.errors(), Told());
}

// The release is made up for as soon as touches are processed again, but without select and click.
// A new finger that took over the id in the meantime must not count as the old one or as a fresh
// press: "b" hears nothing of it, not even when it lifts.
TEST(UICamera, fingersThatLiftWhileNobodyListens) {
  for (bool isAnotherDown : {false, true}) {
    SCOPED_TRACE(isAnotherDown);
    TouchStage stage;
    stage.AddButton("a", {-200, 0}, {200, 100});
    stage.AddButton("b", {200, 0}, {200, 100});
    stage.Press({-200, 0});
    UICamera::EnableProcessTouch = false;
    stage.Lift({-200, 0});
    if (isAnotherDown) stage.Press({200, 0});  // the engine gives it the same id
    stage.game.step();
    EXPECT_EQ(Recorder::Take(), Told{"a press"});

    UICamera::EnableProcessTouch = true;
    stage.game.step();
    EXPECT_EQ(Recorder::Take(), Told{"a release"});
    if (isAnotherDown) stage.Lift({200, 0});
    EXPECT_EQ(Recorder::Take(), Told()) << "it was down before";
  }
}

TEST(UICamera, nothingIsTouchedOutsideOfAClipArea) {
  TouchStage stage;
  auto panel = stage.AddPanel("panel");
  panel->clipping = UIDrawCall::HardClip;
  // Reaches 100 to each side, so the buttons at 300 lie outside. "deeper" belongs to an inner
  // panel without clipping of its own, and the outer area has to hold for it as well.
  panel->clipRange = {0, 0, 200, 200};
  // 0.3 has no exact binary form. Were the panel moved and moved back by the touches, small errors
  // could add up over the hundred taps, and the exact comparison at the end would show them.
  panel->object()->setLocalPosition({0, 0, 0.3});
  auto inner = Object::create("inner", panel->object())->add<UIPanel>();
  stage.AddButton("inside", {0, 0}, {80, 80}, panel->object());
  stage.AddButton("outside", {300, 0}, {80, 80}, panel->object());
  stage.AddButton("deeper", {300, 100}, {80, 80}, inner->object());
  // Covers 250 to 350 across and -50 to 150 up, so both presses of the loop pass through the
  // clipped buttons and land here.
  stage.AddButton("behind", {300, 50, 40}, {100, 200});
  stage.AddSprite(panel, "s0");
  stage.AddSprite(inner, "s1");
  stage.game.step();
  auto drawn = Drawn();

  stage.Press({0, 0});
  EXPECT_TRUE(panel->isHit);
  for (double y : {0.0, 100.0}) {
    stage.Press({300, y}, 1);
    EXPECT_FALSE(panel->isHit);
    stage.Lift({300, y}, 1);
  }
  stage.Lift({0, 0});
  for (int i = 0; i < 100; ++i) stage.Tap({-400, 0});
  // "behind" is selected by its first tap only, and hears no deselect when "inside" takes over. Of
  // the hundred taps on empty space just the first tells anything, since nothing is selected after
  // it.
  EXPECT_EQ(Recorder::Take(), (Told{"inside press", "behind press", "behind release", "behind select", "behind click",
                                    "behind press", "behind release", "behind click", "inside release", "inside select",
                                    "inside click", "inside deselect"}));
  EXPECT_EQ(panel->object()->localPosition().z, 0.3);
  EXPECT_EQ(Drawn(), drawn);
}

TEST(UICamera, ofTwoAtOneDepthTheUpperOneIsTouched) {
  TouchStage stage;
  auto panel = stage.AddPanel("panel");
  auto first = stage.AddSprite(panel, "s0", {}, {100, 100}), second = stage.AddSprite(panel, "s1", {}, {100, 100});
  for (auto& sprite : {first, second}) {
    sprite->object()->add<BoxCollider>();
    sprite->object()->add<Recorder>();
  }
  // Both sprites fill the same square, so depth alone decides. The second gets ahead further down
  // with 2 against 1.
  first->depth = 1;
  stage.game.step();
  stage.Press({0, 0});
  EXPECT_EQ(Recorder::Take(), Told{"s0 press"});
  second->depth = 2;
  stage.game.step();
  stage.Press({0, 0}, 1);
  EXPECT_EQ(Recorder::Take(), Told{"s1 press"});
}

// Whatever the screen, the whole design fits into it, and a button is touched where it is seen.
TEST(UICamera, everyScreen) {
  struct Case {
    int width, height;
    bool automatic;
    // The smaller of width / 1136 and height / 640 is the scale. For 2048 x 1536 these are 1.803
    // and 2.4, so 300 units up become 540.845 pixels. The button is only 20 units wide, which
    // leaves a wrong scale little room to pass.
    Vec2 pixels;  // of the button that stands 500 units right and 300 above the middle
  } cases[] = {
      {1136, 640,  false, {500, 300}                              },
      {2560, 1440, false, {500 * 1440 / 640.0, 675}               },
      {2048, 1536, false, {500 * 2048 / 1136.0, 540.845}          },
      {2340, 1080, true,  {500 * 1080 / 640.0, 300 * 1080 / 640.0}},
  };
  for (auto& c : cases) {
    SCOPED_TRACE(fmt::format("{} x {}", c.width, c.height));
    TouchStage stage;
    stage.root->automatic = c.automatic;
    stage.root->maximumHeight = c.automatic ? 1080 : 640;
    stage.game.setScreen(c.width, c.height);
    stage.AddButton("a", {500, 300}, {20, 20});
    stage.game.step();
    stage.game.step();
    stage.Press({c.pixels.x, c.pixels.y});
    EXPECT_EQ(Recorder::Take(), Told{"a press"});
  }
}

TEST(UICamera, simulatedTouch) {
  struct Case {
    int frames;
    // With 0 the whole tap happens within one frame. With 3 the press comes in the first frame and
    // the release in the third, with a silent one between.
    std::vector<Told> told;  // in each frame
  } cases[] = {
      {0, {{"a press", "a release", "a select", "a click"}, {}, {}}},
      {3, {{"a press"}, {}, {"a release", "a select", "a click"}}  },
  };
  for (auto& c : cases) {
    SCOPED_TRACE(c.frames);
    TouchStage stage;
    auto button = stage.AddButton("a", {100, 50}, {40, 40});
    UICamera::SetCustomInput(button, c.frames);
    for (auto& told : c.told) {
      stage.game.step();
      EXPECT_EQ(Recorder::Take(), told);
    }
  }
}

TEST(UICamera, copiesAndCatchers) {
  TouchStage stage;
  stage.AddButton("a", {}, {100, 100});
  auto all = Object::create("all"), rest = Object::create("rest");
  all->add<Recorder>();
  rest->add<Recorder>();
  // Gets a copy of each event after the object itself, and also of the press at 300 that hits no
  // object. With fallThrough set, such a press goes to "rest" first and is then copied as well.
  UICamera::genericEventHandler = all;
  stage.Press({0, 0});
  stage.Press({300, 0}, 1);
  EXPECT_EQ(Recorder::Take(), (Told{"a press", "all press", "all press"}));
  UICamera::fallThrough = rest;
  stage.Press({300, 0}, 2);
  EXPECT_EQ(Recorder::Take(), (Told{"rest press", "all press"}));
}

TEST(UICamera, mouseAndKeys) {
  TouchStage stage;
  stage.input->useTouch = false;
  stage.input->useMouse = stage.input->useKeyboard = stage.input->useController = true;
  stage.AddButton("a", {}, {100, 100});
  stage.Press({0, 0});
  // 6 pixels are a drag for the mouse, while a finger went 30 without one above.
  stage.Move({6, 0});
  EXPECT_EQ(UICamera::HoveredObject()->name, "a");
  stage.Lift({6, 0});
  EXPECT_EQ(Recorder::Take(), (Told{"a press", "a drag 6,0", "a release", "a select", "a click"}));

  // Down and up take a frame each. What the keys do goes to the selected object, which is "a"
  // since the click above.
  auto key = [&](Key key) {
    for (bool isDown : {true, false}) {
      stage.game.press(key, isDown);
      stage.game.step();
    }
    return Recorder::Take();
  };
  EXPECT_EQ(key(Key::Up), Told{"a key 273"});
  // A letter can steer too: it arrives as 276 and not as its own character code, 97.
  EXPECT_EQ(key(Key('a')), Told{"a key 276"});
  // Works like a tap, but without a select, because "a" is selected already.
  EXPECT_EQ(key(Key::Return), (Told{"a press", "a release", "a click"}));
  stage.game.type("hi");
  stage.game.step();
  EXPECT_EQ(Recorder::Take(), Told{"a input hi"});

  WidgetPorts::ControllerAxis = [](const std::string& axis) { return axis == "Vertical" ? -0.8 : 0; };
  for (int frame = 0; frame < 20; ++frame) stage.game.step();  // a third of a second
  // A stick that is held repeats at intervals, not in each frame: two lines for twenty frames.
  EXPECT_EQ(Recorder::Take(), (Told{"a key 274", "a key 274"}));
  // The port is shared by whatever reads the controller, so it is cleared before the test goes on.
  WidgetPorts::ControllerAxis = nullptr;

  EXPECT_EQ(key(Key::Back), Told{"a deselect"});
}
