/*
 * Checks a knob that is dragged within bounds, and the switch built from such a knob and a check
 * box. Slide sets up knob and strip, and SwitchStage puts the box behind them and links box,
 * switch and knob. The tests move a finger in screen pixels and read the knob's place back in
 * widget units or as a share of its way from 0 to 1. For the switch they also compare the box's
 * state with the knob's end and the visible mark.
 */
#include "widgets/controls/ui_drag_and_drop.h"

#include "tests/widgets/touch_stage.h"
#include "widgets/controls/ui_switch.h"
#include "widgets/widget_position.h"

namespace {

// A knob of 50 x 50 widget units that is dragged along a strip of 400 x 100 around the middle of the screen.
struct Slide : TouchStage {
  // These four are initialized in the order they are declared, and each needs the one before or
  // the panel, so the order has to stay.
  Ref<UIPanel> panel = AddPanel("panel");
  Ref<UISprite> strip = AddSprite(panel, "s0", {}, {400, 100});
  Ref<UISprite> sprite = AddSprite(panel, "s1", {}, {50, 50});
  Ref<UIDragAndDrop> knob = sprite->object()->add<UIDragAndDrop>();

  Slide() {
    WidgetPosition::Setup(1136, 640);
    sprite->object()->add<BoxCollider>();
    knob->Bounds = strip->object();
  }
  Vec2 Place() const {  // in widget units
    Vec3 place = sprite->object()->localPosition();
    // Rounded to hundredths, so that the tests can compare places exactly in spite of scaling
    // errors.
    return {std::round(place.x * 100) / 100, std::round(place.y * 100) / 100};
  }
};

}  // namespace

TEST(UIDragAndDrop, pivotsAndBounds) {
  struct Case {
    UIWidget::Pivot pivot;
    Vec2 center;         // of 2 x 1 at (0, 0)
    // A knob of 50 in a strip of 400 x 100 has its center between -175 and 175 across and between
    // -25 and 25 up. For TopLeft the pivot lies 25 left of and above the center, which gives
    // (-200, 0).
    Vec2 lowerLeftMost;  // where the pivot stands when the knob is at the bounds' lower left corner
  } cases[] = {
      {UIWidget::TopLeft,     {1, -0.5}, {-200, 0}  },
      {UIWidget::Center,      {0, 0},    {-175, -25}},
      {UIWidget::BottomRight, {-1, 0.5}, {-150, -50}},
  };
  for (auto& c : cases) {
    SCOPED_TRACE(int(c.pivot));
    EXPECT_EQ(UIDragAndDrop::PivotPosToCenterPos({}, {2, 1}, c.pivot), c.center);
    EXPECT_EQ(UIDragAndDrop::CenterPosToPivotPos(c.center, {2, 1}, c.pivot), Vec2());
    Slide stage;
    stage.sprite->pivot = c.pivot;
    stage.game.step();
    // Far outside, so it is the bounds that decide where the knob ends up.
    stage.knob->SetWorldPosition({-9, -9});
    EXPECT_EQ(stage.Place(), c.lowerLeftMost);
    EXPECT_EQ(stage.knob->NormalizedPos(), Vec2(0, 0));
    // 1.5 lies past the end and is cut to 1, while 0.5 is kept.
    stage.knob->SetNormalizedPos({1.5, 0.5});
    EXPECT_NEAR(stage.knob->NormalizedPos().x, 1, 1e-9);
    EXPECT_NEAR(stage.knob->NormalizedPos().y, 0.5, 1e-9);
  }
}

TEST(UIDragAndDrop, largerThanItsBounds) {
  Slide stage;
  // 100 wider than the strip and just as high. With its left end at -200 the center stands at -200
  // + 250 = 50, whatever place is asked for.
  stage.sprite->object()->setLocalScale({500, 100, 1});
  stage.game.step();
  for (double x : {-1, 0, 1}) {
    stage.knob->SetWorldPosition({x, 0});
    EXPECT_EQ(stage.Place(), Vec2(50, 0));  // its left end at theirs
  }
  // The way up and down is 0 long, and the share of it has to come out as 0 and not as a division
  // by zero.
  EXPECT_EQ(stage.knob->NormalizedPos().y, 0);  // no room at all
}

TEST(UIDragAndDrop, staysUnderTheFinger) {
  struct Case {
    int width, height;
    // How many pixels one widget unit takes. On the second screen 60 units are 101.25 pixels, and
    // the knob must still move by 60.
    double unit;  // pixels
  } cases[] = {
      {1136, 640,  1            },
      {2340, 1080, 1080 / 640.0 },
      {2048, 1536, 2048 / 1136.0},
  };
  for (auto& c : cases) {
    SCOPED_TRACE(c.width);
    Slide stage;
    stage.game.setScreen(c.width, c.height);
    stage.knob->UseY = false;
    stage.game.step();
    stage.game.step();
    int started = 0, dropped = 0;
    stage.knob->OnEventDragStart = [&](UIDragAndDrop&) { ++started; };
    stage.knob->OnEventDrop = [&](UIDragAndDrop&) { ++dropped; };
    stage.Press({0, 0});
    stage.Move({60 * c.unit, 30 * c.unit});
    // The finger also went 30 up, which UseY = false keeps from the knob.
    EXPECT_EQ(stage.Place(), Vec2(60, 0));
    stage.Move({100 * c.unit, 0});
    EXPECT_EQ(stage.Place(), Vec2(100, 0));
    // Switched off in the middle of a drag, the knob stays at 100 while the finger goes on. Start
    // and drop must still come in a pair, once each.
    stage.knob->SetIsEnabled(false);
    stage.Move({50 * c.unit, 0});
    EXPECT_EQ(stage.Place(), Vec2(100, 0));
    stage.Lift({50 * c.unit, 0});
    EXPECT_EQ(std::pair(started, dropped), std::pair(1, 1));
  }
}

TEST(UIDragAndDrop, deadZone) {
  Slide stage;
  // Takes away the camera's own threshold, so that only DragHoldDistance holds the knob back.
  stage.input->touchDragThreshold = 0;
  stage.knob->DragHoldDistance = 20;
  stage.Press({0, 0});
  stage.Move({15, 0});
  EXPECT_EQ(stage.Place(), Vec2(0, 0));
  stage.Move({25, 0});
  // The 20 held units are taken off the way, 25 - 20 = 5, so the knob doesn't jump when it comes
  // loose.
  EXPECT_EQ(stage.Place(), Vec2(5, 0));
  stage.Move({35, 0});
  EXPECT_EQ(stage.Place(), Vec2(15, 0));
}

TEST(UIDragAndDrop, byAChild) {
  Slide stage;
  auto child = Object::create("child", stage.panel->object());
  child->setLocalPosition({-300, 0});
  child->add<BoxCollider>()->boxSize = {50, 50, 1};
  child->add<UIDragAndDropContents>()->DragAndDropObject = stage.knob;
  stage.game.step();
  stage.Press({-300, 0});
  stage.Move({-240, 0});
  // The finger is nowhere near the knob, which takes over only its way, from -300 to -240, and not
  // its place.
  EXPECT_EQ(stage.Place(), Vec2(60, 0));
}

// --- The switch: the same knob, over a check box.

namespace {

struct SwitchStage : Slide {
  Ref<UICheckbox> box;
  Ref<UISwitch> control;

  explicit SwitchStage(bool isOn, bool isInverse = false, bool isBehindItsBox = true) {
    // One step further back than the knob, so a touch on the knob reaches the knob and the rest of
    // the strip reaches the box.
    auto object = AddButton("box", {0, 0, 1}, {400, 100}, panel->object());
    // Kept inactive until box, switch and knob know each other and the starting state is set.
    object->setActive(false);
    if (!isBehindItsBox) control = object->add<UISwitch>();
    box = object->add<UICheckbox>();
    // The switch comes before or after its box on the same object, and showsHowItStarts wants the
    // same result from both orders.
    if (isBehindItsBox) control = object->add<UISwitch>();
    box->checkSprite = AddSprite(object, atlas, "s2", {}, {10, 10});
    box->startsChecked = isOn;
    control->Chk = box;
    control->Button = knob;
    control->Inverse = isInverse;
    knob->UseY = false;
    object->setActive(true);
  }
  void Open() { game.run(0.1); }
  bool IsMarkSeen() const { return box->checkSprite->Visible() && box->checkSprite->Alpha() == 1; }
  double At() const { return std::round(knob->NormalizedPos().x * 1000) / 1000; }
};

}  // namespace

TEST(UISwitch, gestures) {
  struct Case {
    const char* what;
    bool isOn, isInverse;
    // The knob rests at -175 or 175. A tap flips the switch wherever it lands. A drag goes by the
    // side of the middle on which it ends: from -175 to 40 switches on, to -40 leaves it off.
    // Inverse swaps the sides, so there the left end means on.
    double from, to;  // places of the finger
    bool isOnThen;
  } cases[] = {
      {"tap on the knob",      false, false, -175, -175, true },
      {"tap on the track",     false, false, 100,  100,  true },
      {"dragged far",          false, false, -175, 40,   true },
      {"dragged a little",     false, false, -175, -40,  false},
      {"off again",            true,  false, 175,  -40,  false},
      {"inverse, tap",         false, true,  175,  175,  true },
      {"inverse, dragged far", false, true,  175,  -40,  true },
  };
  for (auto& c : cases) {
    SCOPED_TRACE(c.what);
    SwitchStage stage(c.isOn, c.isInverse);
    stage.Open();
    // At is 0 at the left end and 1 at the right, and Inverse turns this round: off and inverse
    // stands at 1.
    EXPECT_EQ(stage.At(), c.isOn != c.isInverse);
    stage.Press({c.from, 0});
    if (c.to != c.from) stage.Move({c.to, 0});
    stage.Lift({c.to, 0});
    // The box changes with the release already, before the knob has arrived.
    EXPECT_EQ(stage.box->IsChecked(), c.isOnThen);
    stage.game.run(0.05);
    EXPECT_NE(stage.At(), c.isOnThen != c.isInverse);  // it slides
    stage.game.run(0.25);
    EXPECT_EQ(stage.At(), c.isOnThen != c.isInverse);
    EXPECT_EQ(stage.IsMarkSeen(), c.isOnThen);
  }
}

TEST(UISwitch, showsHowItStarts) {
  for (bool isOn : {false, true})
    for (bool isBehindItsBox : {false, true}) {
      SwitchStage stage(isOn, false, isBehindItsBox);
      stage.Open();
      EXPECT_EQ(stage.At(), isOn) << isBehindItsBox;
      EXPECT_EQ(stage.IsMarkSeen(), isOn) << isBehindItsBox;
    }
}

TEST(UISwitch, disabled) {
  for (bool isBeforeItsFirstFrame : {false, true}) {
    SwitchStage stage(true);
    // Without this the switch is disabled before it has run a single frame, and still has to show
    // the state it starts with.
    if (!isBeforeItsFirstFrame) stage.Open();
    stage.control->SetIsEnabled(false);
    stage.Open();
    EXPECT_EQ(stage.At(), 1) << isBeforeItsFirstFrame;
    EXPECT_EQ(stage.sprite->color, stage.control->DisableColor) << isBeforeItsFirstFrame;
    stage.Tap({175, 0});
    stage.Tap({-100, 0});
    EXPECT_TRUE(stage.box->IsChecked()) << isBeforeItsFirstFrame;
    stage.control->SetIsEnabled(true);
    stage.Open();
    stage.Tap({175, 0});
    EXPECT_FALSE(stage.box->IsChecked()) << isBeforeItsFirstFrame;
  }

  SwitchStage held(true);
  held.Open();
  held.Press({175, 0});
  held.Move({0, 0});
  held.control->SetIsEnabled(false);
  // The finger lifts at the "off" end, but the drag was given up when the switch was disabled, so
  // the box stays checked and the knob is back at 1.
  held.Lift({-175, 0});
  EXPECT_TRUE(held.box->IsChecked());
  EXPECT_EQ(held.At(), 1);
}

TEST(UISwitch, colours) {
  SwitchStage stage(false);
  stage.Open();
  stage.control->IgnoreColorUpdates = {stage.strip};
  stage.control->SetIsEnabled(false);
  EXPECT_EQ(stage.sprite->color, stage.control->DisableColor);
  EXPECT_EQ(stage.box->checkSprite->Alpha(), 0);  // the mark of a switch that is off stays invisible
  stage.Tap({-175, 0});
  EXPECT_FALSE(stage.box->IsChecked());
  stage.control->SetIsEnabled(true);
  stage.Press({-175, 0});
  EXPECT_EQ(stage.sprite->color, stage.control->PressedColor);
}
