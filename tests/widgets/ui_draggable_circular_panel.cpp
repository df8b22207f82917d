/*
 * Checks a scrolling list that shows many data with a few controls. ListStage builds a list with
 * five controls and keeps a map of which data each control shows, fed only by the list's update
 * and release events. The tests set the options, call Start, then scroll by code, finger or scroll
 * bar and compare position, places and events. The last test drags at random and holds the map
 * against a simple calculation of what should be there. Moving the finger to the left scrolls
 * forward, to higher positions.
 */
#include "widgets/controls/ui_draggable_circular_panel.h"

#include <random>

#include "tests/widgets/touch_stage.h"

namespace {

using List = UIDraggableCircularPanel;

// Controls of 100 units in a view of 300 around the middle of the screen. Set the list up, then call Start.
struct ListStage : TouchStage {
  Ref<Object> base;
  Ref<List> list;
  std::map<int, int> shown;  // data index by control, as the events tell it
  int repeated = 0;          // events that told nothing new

  explicit ListStage(List::LIST_ALGORITHM algorithm) {
    auto object = AddButton("list", {0, 0, 1}, {300, 100});
    object->setActive(false);
    base = Object::create("base", object);
    // A child that isn't one of the numbered controls. The list has to get along with it between
    // them.
    Object::create("background", base);
    for (int i = 0; i < 5; ++i) Object::create(std::to_string(i * 10), base);
    list = object->add<List>();
    list->BasePositionTransfrom = base;
    list->ListAlgorithm = algorithm;
    list->ItemSize = 100;
    list->ViewSize = 300;
    list->OnEventUpdateData.add([this](const List::OnEventUpdateDataParam& p) {
      auto known = shown.find(p.controlOriginalArrayIndex);
      // Counts a control that is told the data it already shows. After a release the entry is
      // gone, so getting the same data again later is no repeat.
      repeated += known != shown.end() && known->second == p.offsetIndex;
      shown[p.controlOriginalArrayIndex] = p.offsetIndex;
    });
    list->OnEventReleaseData.add(
        [this](const List::OnEventUpdateDataParam& p) { shown.erase(p.controlOriginalArrayIndex); });
  }
  ~ListStage() {
    // The handlers write into members of this struct, which are destroyed before the base stage.
    // If the list were left to the stage, its release events would reach a map that is gone. A
    // test may have destroyed the list already, hence the check.
    if (list) list->object()->destroyNow();  // while there is somebody to be told
  }
  double Position() const { return std::round(list->CurrentScrollPosition() * 1e6) / 1e6; }
  void Start(int items, double scroll = 0) {
    list->object()->setActive(true);
    game.step();
    list->SetItemCount(items, scroll, true);
    // Events from the setup don't count, only those from here on.
    repeated = 0;
  }
  void Flick(double way) {  // the finger's, in one frame
    Press({0, 0});
    Move({way, 0});
    Lift({way, 0});
  }

  // "0@0 1@100": the data that the active controls show, with their places, from the left.
  std::string Seen() const {
    std::string seen;
    for (auto& item : list->Items())
      if (item.go->activeSelf())
        seen += fmt::format("{}{}@{}", seen.empty() ? "" : " ", item.offsetIndex, item.go->localPosition().x);
    return seen;
  }
};

}  // namespace

TEST(CircularPanel, snapping) {
  struct Case {
    // The results fit adding 0.05 and cutting off the fraction toward zero: 12.95 reaches 13,
    // 12.94 doesn't. Even a whole negative number moves up by one, from -130 to -129.
    double value;
    int snapped;
  } cases[] = {
      {12.95, 13  },
      {12.94, 12  },
      {-0.3,  0   },
      {-130,  -129},
  };
  for (auto& c : cases) EXPECT_EQ(List::FloatToInt(c.value), c.snapped) << c.value;
}

TEST(CircularPanel, boundsAndIndexes) {
  struct Case {
    const char* what;
    List::LIST_ALGORITHM algorithm;
    int viewSize, items, offset;
    // Ten items of 100 in a view of 300 can scroll to 1000 - 300 = 700, so 900 ends there. Round
    // lists wrap at their length instead: with five items -100 becomes 400 and 520 becomes 20.
    // Three items in a round list fill five controls by showing 0 and 1 twice. Negative places
    // come out one higher, as in the test above: item 7 at 700 - 750 = -50 is seen at -49.
    double scroll, position;
    std::string seen;
  } cases[] = {
      {"before the start",  List::Limit,       300, 10, 0, -50,  0,   "0@0 1@100 2@200 3@300 4@400" },
      {"behind the end",    List::Limit,       300, 10, 0, 900,  700, "7@0 8@100 9@200"             },
      {"in half an item",   List::Limit,       250, 10, 0, 900,  750, "7@-49 8@50 9@150"            },
      {"shorter than view", List::Limit,       300, 2,  0, 50,   0,   "0@0 1@100"                   },
      {"places in front",   List::Limit,       300, 10, 2, 0,    0,   "0@200 1@300 2@400"           },
      {"sprung",            List::LimitSpring, 300, 10, 0, -40,  -40, "0@39 1@139 2@239 3@339 4@439"},
      {"round, backward",   List::Circular,    300, 5,  0, -100, 400, "4@0 0@100 1@200 2@300 3@400" },
      {"round, forward",    List::Circular,    300, 5,  0, 520,  20,  "0@-19 1@80 2@180 3@280 4@380"},
      {"few in a round",    List::Circular,    300, 3,  0, 0,    0,   "0@0 1@100 2@200 0@300 1@400" },
  };
  for (auto& c : cases) {
    SCOPED_TRACE(c.what);
    ListStage stage(c.algorithm);
    auto& list = *stage.list;
    list.ViewSize = c.viewSize;
    list.ItemOffsetCount = c.offset;
    stage.Start(c.items, c.scroll);
    EXPECT_EQ(list.CurrentScrollPosition(), c.position);
    EXPECT_EQ(stage.Seen(), c.seen);
  }
}

TEST(CircularPanel, eventsOnlyForWhatChanges) {
  ListStage stage(List::Limit);
  stage.Start(10);
  std::vector<int> told;
  stage.list->OnEventUpdateData.add([&](const List::OnEventUpdateDataParam& p) { told.push_back(p.offsetIndex); });
  // Item 0 still reaches into the view at 90, so no control changes hands. At 110 it is out, and
  // its control takes item 5.
  stage.list->SetScroll(90, false);
  EXPECT_EQ(told, std::vector<int>());
  stage.list->SetScroll(110, false);
  EXPECT_EQ(told, std::vector{5});
  stage.list->Refresh();
  // The first 5 is left from the scroll before. Refresh tells all five again, in the order of
  // their places.
  EXPECT_EQ(told, (std::vector{5, 1, 2, 3, 4, 5}));
  EXPECT_TRUE(stage.list->SendEventUpdateData(2, true));
  // At a scroll of 110 item 4 begins at 290 and runs past the view's end at 300. The call tells
  // nobody, so the last entry is still 2.
  EXPECT_FALSE(stage.list->SendEventUpdateData(4, true));  // shown, but out of view
  EXPECT_EQ(told.back(), 2);

  stage.list->SetItemCount(0);
  EXPECT_EQ(stage.Seen(), "");
  // An empty list has no way to scroll, and answers 0.
  EXPECT_EQ(stage.list->NormalizedPos(), 0);
}

TEST(CircularPanel, pages) {
  struct Case {
    // The list starts at from and would glide on by the second number. It then settles on the
    // nearest page, at most one away: 0 + 60 goes to 100, 0 + 30 back to 0, and 0 + 300 still only
    // to 100.
    double from, glide, to;
  } cases[] = {
      {0,   300, 100}, // one item at most
      {0,   60,  100},
      {0,   30,  0  },
      {130, 0,   100},
      {160, 0,   200},
  };
  for (auto& c : cases) {
    SCOPED_TRACE(fmt::format("{} + {}", c.from, c.glide));
    ListStage stage(List::Limit);
    stage.list->DragAlgorithm = List::Page;
    stage.list->DragFixedScale = 0;  // the finger leaves only momentum
    stage.list->DragHoldDistance = 0;
    // The flick is 100 long, so an amount of 0.6 makes a glide of 60.
    stage.list->DragMomentumAmount = float(c.glide / 100);
    stage.Start(10, c.from);
    stage.Flick(-100);
    stage.game.run(2);
    EXPECT_EQ(stage.list->CurrentScrollPosition(), c.to);
    EXPECT_EQ(stage.list->PageIndex(), c.to / 100);
    EXPECT_FALSE(stage.list->IsMoving());
  }
}

TEST(CircularPanel, touches) {
  ListStage stage(List::LimitSpring);
  // Without momentum the position depends on the finger alone and can be worked out.
  stage.list->DragMomentumAmount = 0;
  stage.Start(10);
  std::string told;
  stage.list->OnEventDragStart.add([&](Ref<List>) { told += "start "; });
  stage.list->OnEventDragging.add([&](Ref<List>) { told += "drag "; });
  stage.list->OnEventDragEnd.add([&](Ref<List>) { told += "end "; });
  stage.list->OnEventDragSucceed.add([&](Ref<List>) { told += "moved "; });
  stage.Tap({0, 0});
  // A tap starts and ends a drag, but nothing was dragged or moved.
  EXPECT_EQ(std::exchange(told, ""), "start end ");

  stage.Press({0, 0});
  stage.Move({-100, 0});
  EXPECT_EQ(stage.Position(), 99);  // but for the pixel that it was held
  stage.Move({50, 0});
  // The finger went 150 back from 99. A list with a spring follows past its start, and returns
  // once the finger is lifted.
  EXPECT_NEAR(stage.list->CurrentScrollPosition(), -51, 1e-9);
  stage.Lift({50, 0});
  EXPECT_EQ(std::exchange(told, ""), "start drag drag end moved ");
  EXPECT_NEAR(stage.list->CurrentScrollPosition(), -51 * 0.75, 0.5);  // a quarter of the way back in each frame
  stage.game.run(2);
  EXPECT_EQ(stage.list->CurrentScrollPosition(), 0);
}

TEST(CircularPanel, aReleaseIsNeverLost) {
  for (bool isDisabled : {false, true}) {
    SCOPED_TRACE(isDisabled);
    ListStage stage(List::Limit);
    stage.list->DragMomentumAmount = 0;
    stage.Start(10);
    // Both ways of holding the list must act alike. The cast is needed because setEnabled returns
    // nothing, and both sides of the conditional have to agree.
    auto lock = [&](bool value) { isDisabled ? stage.list->setEnabled(!value) : void(stage.list->IsLock = value); };
    stage.Press({100, 0});
    stage.Move({0, 0});
    lock(true);
    stage.Move({-100, 0});
    stage.Lift({-100, 0});
    // The lift came while the list was held, and must end the press all the same. Otherwise the
    // list would take itself for pressed from then on.
    EXPECT_FALSE(stage.list->IsPressed());
    stage.Flick(-100);
    lock(false);
    // Neither the move nor the whole flick made in the meantime counts: still 100 less the held
    // pixel. The next flick adds another 99.
    EXPECT_EQ(stage.Position(), 99);
    stage.Flick(-100);
    EXPECT_EQ(stage.Position(), 198);
  }
}

TEST(CircularPanel, draggedByItsControls) {
  ListStage stage(List::Limit);
  stage.list->DragMomentumAmount = 0;
  // Leaves the control as the only thing to touch, so the list can move only through its Contents
  // component.
  stage.list->object()->get<BoxCollider>()->setEnabled(false);
  auto control = stage.AddButton("control", {0, 0, 0}, {80, 80}, stage.base);
  control->add<UIDraggableCircularPanelContents>();
  stage.Start(10);
  stage.Press({0, 0});
  stage.Move({-60, 0});
  stage.Move({-160, 0});
  stage.Lift({-160, 0});
  // The whole way of 160 counts, less the held pixel, also the part from before the list took over
  // the drag.
  EXPECT_EQ(stage.Position(), 159);
  EXPECT_FALSE(stage.list->IsPressed());
  // The control's own buttons let go, and are not clicked.
  EXPECT_EQ(Recorder::Take(),
            (Told{"control press", "control drag -60,0", "control release", "list drag -100,0", "list release"}));
}

TEST(CircularPanel, scrollBar) {
  ListStage stage(List::Limit);
  stage.list->object()->add<UIPanel>();
  auto bar = Object::create("bar", stage.root->object());
  bar->add<BoxCollider>()->boxSize = {400, 20, 1};
  bar->setLocalPosition({0, -200});
  auto scroll = bar->add<WidgetScrollBar>();
  scroll->background = Stage::AddSprite(bar, stage.atlas, "s0", {}, {400, 20});
  scroll->knob = Stage::AddSprite(bar, stage.atlas, "s1", {}, {20, 20});
  stage.list->ScrollBar = scroll;
  stage.list->ShowScrollBars = List::WhenDragging;
  std::string told;
  stage.list->OnScrollStartAndStop.add([&](bool stops) { told += stops ? "stop " : "start "; });
  stage.Start(10);
  stage.game.run(1);
  EXPECT_EQ(scroll->Alpha(), 0);

  stage.list->SetScroll(350, false);
  EXPECT_EQ(scroll->Value(), 0.5);
  EXPECT_NEAR(scroll->knob->object()->localPosition().x, 0, 1e-9);
  stage.Press({100, -200});
  // The bar reaches from -200 to 200, so 100 is 300 / 400 = 0.75 of it, and 0.75 of the 700 to
  // scroll is 525. At 150 it is 0.875, which gives 612.5.
  EXPECT_EQ(stage.list->CurrentScrollPosition(), 525);
  stage.Move({150, -200});
  stage.Lift({150, -200});
  EXPECT_NEAR(stage.list->CurrentScrollPosition(), 612.5, 1e-9);
  // Press, move and lift on the bar are one scroll, and setting the position by code tells
  // nothing.
  EXPECT_EQ(told, "start stop ");

  stage.Press({0, 0});
  stage.Move({-50, 0});
  stage.game.run(0.3);
  // The finger still holds the list, so the bar has to stay in full view.
  EXPECT_EQ(scroll->Alpha(), 1);
}

// Whatever is dragged: each control shows the data that belong to its place, and was told of them once.
TEST(CircularPanel, randomDrags) {
  for (auto algorithm : {List::Limit, List::LimitSpring, List::Circular}) {
    SCOPED_TRACE(int(algorithm));
    ListStage stage(algorithm);
    stage.list->DragAlgorithm = algorithm == List::Limit ? List::Page : List::Momentum;
    stage.list->ItemOffsetCount = algorithm == List::LimitSpring ? 2 : 0;
    stage.Start(12);
    // A fixed seed, so that a failure can be repeated.
    std::mt19937 random(7);
    bool isDown = false;
    for (int frame = 0; frame < 600; ++frame) {
      // Within 140 of the middle, so each press lands on the list, which reaches to 150.
      Vec2 finger{std::uniform_real_distribution(-140.0, 140.0)(random), 0};
      if (random() % 4 == 0) {
        isDown = !isDown;
        isDown ? stage.Press(finger) : stage.Lift(finger);
      } else if (isDown) {
        stage.Move(finger);
      } else {
        stage.game.step();
      }

      std::map<int, int> wanted;
      // The division cuts toward zero, so a list pulled less than one item past its start still
      // begins with place 0.
      int first = List::FloatToInt(stage.list->CurrentScrollPosition()) / 100;
      for (int k = 0; k < 5; ++k) {
        int data = first + k - stage.list->ItemOffsetCount;
        // The remainder of a negative number is negative in C++. Adding 12 first makes -1 into 11.
        if (algorithm == List::Circular) data = (data % 12 + 12) % 12;
        // Places before the first item or behind the last show nothing, and their controls must
        // not be in the map. The comparison below thus also finds a release that was missed.
        if (data >= 0 && data < 12) wanted[stage.list->Items()[size_t(k)].originalControlArrayIndex] = data;
      }
      ASSERT_EQ(stage.shown, wanted) << "in frame " << frame;
    }
    EXPECT_EQ(stage.repeated, 0);
    stage.list->object()->destroyNow();
    EXPECT_EQ(stage.shown.size(), 0u);  // all released
  }
}
