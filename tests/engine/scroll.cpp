/*
 * Drives a scroll view with fingers, wheel and scroll bar in a game without a window and checks
 * where its content comes to rest. Nearly everything goes through one fixture, which builds a view
 * of 300 x 200, counts its moves and sends touches relative to the middle of the screen. The
 * content's vertical place is how far it has been scrolled, from 0 at its top to its height less
 * 200 at its end. Tests set properties of the view first, then feed input and step the game, since
 * input takes effect in steps.
 */
#include "engine/core.h"
#include "tests/support/allocations.h"
#include "tests/support/picture.h"

namespace {

// A view of 300 x 200 with a content that hangs at its top.
struct List {
  // Declared first, so the game exists before the objects are made in it and is destroyed after
  // the references to them.
  Headless game;
  Ref<ScrollView> view;
  Ref<Object> content;
  int moves = 0;

  explicit List(double height, double width = 300) {
    auto window = picture("view", {0, 0}, {300, 200});
    window->add<Mask>();
    content = picture("content", {0, 0}, {width, height}, window);
    // Anchors and pivot lie at the upper left corner, so a place of {0, 0} shows the content's
    // beginning, and y grows as the content moves up.
    content->setAnchorMin({0, 1});
    content->setAnchorMax({0, 1});
    content->setPivot({0, 1});
    content->setAnchoredPosition({0, 0});
    view = window->add<ScrollView>();
    view->content = content;
    // The view settles in this step, before moves are counted.
    game.step();
    view->moved.add([this](Vec2) { ++moves; });
  }
  Vec2 place() const { return content->anchoredPosition(); }
  void touch(TouchPhase phase, Vec2 from) {
    game.touch(0, phase, screenMiddle + from);
    game.step();
  }
};

TEST(ScrollView, whereContentComesToRest) {
  // The first move, of 21 units, only begins the drag; the content follows from there. In the
  // first case that is 60 - (-39) = 99. Content of 230 in a view of 200 can go up by 30 at most,
  // and content of 50 has nowhere to go, so it rests at 0.
  struct Case {
    std::string_view what;
    double height;
    bool inertia, elastic;
    double from, begins, to;  // places of the finger; the drag begins at the second
    double rest;              // how far up the content comes to rest
  } cases[] = {
      {"follows one to one from where the drag begins", 1000, false, true,  -60, -39, 60,  99},
      {"is pulled back from beyond its top",            1000, false, true,  0,   -21, -80, 0 },
      {"is pulled back from beyond its end",            230,  false, true,  -90, -69, 90,  30},
      {"stops at its end without elasticity",           230,  true,  false, -90, -69, 90,  30},
      {"smaller than the view, it returns",             50,   true,  true,  -90, -69, 90,  0 },
  };
  for (auto& c : cases) {
    List list(c.height);
    list.view->inertia = c.inertia;
    list.view->elastic = c.elastic;
    list.touch(TouchPhase::Began, {0, c.from});
    list.touch(TouchPhase::Moved, {0, c.begins});
    list.touch(TouchPhase::Moved, {0, c.to});
    list.touch(TouchPhase::Ended, {0, c.to});
    // Long enough for an elastic list to be pulled back and for any throw to die down.
    list.game.run(3);
    EXPECT_NEAR(list.place().y, c.rest, 0.01) << c.what;
  }
}

TEST(ScrollView, flight) {
  // The slowing is the share of its velocity that a list keeps over a second, so after t seconds
  // it has gone velocity * (1 - slowing^t) / -ln(slowing). With 0.135 and 1000 that is about 432
  // after one second and 499 in the end. With 9000 it would be about 4494, but the content ends at
  // 4000 - 200 = 3800.
  struct Case {
    double slowing, velocity, seconds, expected;
  } cases[] = {
      {0.135, 1000, 1,  (1 - 0.135) * 1000 / -std::log(0.135)},
      {1,     300,  1,  300                                  }, // doesn't slow down
      {0,     300,  1,  0                                    },
      {0.135, 1000, 20, 1000 / -std::log(0.135)              },
      {0.135, 9000, 20, 3800                                 }, // the end of the content
  };
  for (auto& c : cases) {
    List list(4000);
    list.view->slowing = c.slowing;
    list.view->velocity = {0, c.velocity};
    list.game.run(c.seconds);
    EXPECT_NEAR(list.place().y, c.expected, 1) << c.slowing << " " << c.velocity;
  }

  // Screens change it on the way.
  List list(4000);
  list.view->slowing = 1;
  list.view->velocity = {0, 600};
  list.game.run(1);
  EXPECT_NEAR(list.place().y, 600, 1);
  // With 0 nothing of the velocity is left, so the list stands where it was after its first
  // second.
  list.view->slowing = 0;
  list.game.run(1);
  EXPECT_NEAR(list.place().y, 600, 1);
  EXPECT_EQ(list.view->velocity, Vec2());
}

TEST(ScrollView, flungByAFinger) {
  List list(4000);
  // 180 units in a tenth of a second, an average of 1800 a second, leave the velocity well above
  // the limit checked below.
  list.game.drag(screenMiddle + Vec2{0, -90}, screenMiddle + Vec2{0, 90}, 0.1);
  double released = list.place().y;
  EXPECT_GT(list.view->velocity.y, 500);
  list.game.run(0.3);
  EXPECT_GT(list.place().y, released + 100);

  list.touch(TouchPhase::Began, {0, 0});  // stops it
  double stopped = list.place().y;
  list.game.run(0.3);
  // Compared exactly: a finger on the list holds it, and it must not creep.
  EXPECT_EQ(list.place().y, stopped);
  list.touch(TouchPhase::Ended, {0, 0});

  // A finger that rests before it lifts throws nothing.
  list.touch(TouchPhase::Began, {0, -90});
  list.touch(TouchPhase::Moved, {0, -60});
  list.touch(TouchPhase::Moved, {0, 90});
  // The finger stays down without moving, which gives the velocity of the quick move time to fade
  // before the finger lifts.
  list.game.run(1);
  list.touch(TouchPhase::Ended, {0, 90});
  double rested = list.place().y;
  list.game.run(1);
  EXPECT_NEAR(list.place().y, rested, 2);
}

TEST(ScrollView, normalizedAndBars) {
  // A content of 500 x 600 leaves 200 to scroll sideways and 400 upwards.
  List list(600, 500);
  list.view->horizontal = true;
  auto bar = picture("bar", {160, 0}, {10, 200})->add<ScrollBar>();
  bar->handle = picture("handle", {0, 0}, {0, 0}, bar->object());
  // The view is off while it gets its bar, so it is enabled with the bar already in place.
  list.view->setEnabled(false);
  list.view->verticalBar = bar;
  list.view->setEnabled(true);
  list.game.step();
  list.moves = 0;

  EXPECT_EQ(list.view->normalized(), (Vec2{0, 1}));
  // In normalized places 1 is the right end across but the top upwards. So x goes to -200 and y to
  // (1 - 0.25) * 400 = 300, and both together count as one move.
  list.view->setNormalized({1, 0.25});
  EXPECT_EQ(list.place(), (Vec2{-200, 300}));
  EXPECT_EQ(list.moves, 1);
  // A third of the content is in view, 200 of 600, and the handle takes the same third of the
  // bar's 200.
  EXPECT_NEAR(bar->size, 1.0 / 3, 1e-6);
  EXPECT_NEAR(bar->value(), 0.25, 1e-6);
  EXPECT_NEAR(bar->handle->rect().height, 200.0 / 3, 1e-4);

  // The finger takes the handle by its middle, from a quarter of its way to the top.
  double middle = -100 + 200.0 / 6 + 0.25 * 400.0 / 3;
  // The handle can travel 200 - 66.7 = 133.3, and the finger goes up by that much, from -33.3 to
  // 100. Starting a quarter of the way up, the handle would pass the top, so the list stops at its
  // beginning.
  list.game.drag(screenMiddle + Vec2{160, middle}, screenMiddle + Vec2{160, 100});
  EXPECT_NEAR(list.place().y, 0, 1e-6);

  list.content->setSizeDelta({300, 100});
  list.game.step();
  EXPECT_FALSE(bar->handle->activeSelf());  // everything is in view
}

TEST(ScrollView, dragsGoToTheListThatScrollsThatWay) {
  List list(1000);
  // 400 above the middle of a content 1000 high is 100 below its top, which puts the shelf in the
  // middle of the view, under the finger. Its goods are twice its width and begin at their left
  // end.
  auto shelf = picture("shelf", {0, 400}, {300, 100}, list.content)->add<ScrollView>();
  shelf->content = picture("goods", {150, 0}, {600, 100}, shelf->object());
  shelf->horizontal = true, shelf->vertical = shelf->inertia = list.view->inertia = false;
  list.game.step();
  // This drag goes mainly upwards, so it belongs to the outer list although it begins on the
  // shelf.
  list.game.drag(screenMiddle + Vec2{0, 0}, screenMiddle + Vec2{10, 60});
  EXPECT_GT(list.place().y, 0);
  EXPECT_EQ(shelf->content->anchoredPosition().x, 150);
  double before = list.place().y;
  // It starts higher because the shelf has moved up with the list. Going mainly sideways, it moves
  // only the goods.
  list.game.drag(screenMiddle + Vec2{0, 60}, screenMiddle + Vec2{-90, 50});
  EXPECT_EQ(list.place().y, before);
  EXPECT_LT(shelf->content->anchoredPosition().x, 150);
}

class Clamped : public ScrollView {  // as screens build on it
 public:
  int begins = 0, ends = 0, stills = 0;
  void beginDrag(const PointerEvent& e) override { Super::beginDrag(e), ++begins; }
  void endDrag(const PointerEvent& e) override { Super::endDrag(e), ++ends; }
  // Drags and flights both place the content through here, so one limit of 50 holds for both.
  // After each ended drag the first placement with a velocity below 1.5 is counted once. That
  // count is reached only if the view keeps calling this until the throw has faded, even while the
  // limit holds the content still.
  void placeContent(Vec2 to) override {
    if (ends > stills && std::abs(velocity.y) < 1.5) ++stills;
    Super::placeContent({to.x, std::min(to.y, 50.0)});
  }
  FIELDS(Clamped, ScrollView)
};
COMPONENT(Clamped)

TEST(ScrollView, stepsForSubclasses) {
  List list(1000);
  // The plain view is switched off so that only the subclass answers the finger on this object.
  list.view->setEnabled(false);
  auto view = list.view->object()->add<Clamped>();
  view->content = list.content;
  list.game.step();
  // One quick and one slow drag, both of which would carry the content far beyond 50 without the
  // limit.
  for (double seconds : {0.1, 1.0}) {
    list.game.drag(screenMiddle + Vec2{0, -90}, screenMiddle + Vec2{0, 90}, seconds);
    EXPECT_EQ(list.place().y, 50);
    list.game.run(5);
  }
  EXPECT_EQ(view->begins, 2);
  EXPECT_EQ(view->ends, 2);
  EXPECT_EQ(view->stills, 2);
}

// At a desk the wheel does it, for the list at the pointer.
TEST(ScrollView, theWheel) {
  List list(4000);
  // Turns the wheel by single notches, a step after each, lets the list come to rest, and returns
  // how far it went. Negative notches move the content up, towards its end.
  auto rest = [&](int notches, Vec2 at = screenMiddle) {
    double before = list.place().y;
    for (int i = 0; i < std::abs(notches); ++i) {
      Core::feedWheel(at, {0, notches < 0 ? -1.0 : 1.0});
      list.game.step();
    }
    list.game.run(5);
    return list.place().y - before;
  };
  EXPECT_NEAR(rest(-1), 120, 2);
  EXPECT_NEAR(rest(-5), 600, 10) << "turned quickly";
  EXPECT_EQ(rest(-1, {5, 5}), 0) << "beside the list";
  // More notches than it took to get here, so the list has to stop at its top.
  rest(20);
  EXPECT_NEAR(list.place().y, 0, 0.01);
}

// A list that recycles its cells puts the content back by a page while it is dragged.
TEST(ScrollView, contentMovedDuringADrag) {
  List list(4000);
  list.touch(TouchPhase::Began, {0, -90});
  list.touch(TouchPhase::Moved, {0, -60});
  list.touch(TouchPhase::Moved, {0, -50});
  // The drag began at -60, so a finger at -50 has moved the content by 10.
  EXPECT_EQ(list.place().y, 10);
  list.content->setAnchoredPosition({0, 1010});
  list.touch(TouchPhase::Moved, {0, -30});
  // The 20 units of this move are added to the place set in between, 1010. A view that reckoned
  // from where the drag began would throw the content back to 30.
  EXPECT_EQ(list.place().y, 1030);
  list.view->placeContent({});  // it is filled anew, and begins at its top
  list.touch(TouchPhase::Moved, {0, -20});
  EXPECT_EQ(list.place().y, 10);
}

TEST(ScrollView, flungListAllocatesNothing) {
  List list(500 * 40);
  // The rows are 40 apart and placed from the content's middle: the first at 10000 - 20 = 9980,
  // the last at -9980.
  for (int i = 0; i < 500; ++i)
    picture(std::to_string(i), {0, 9980.0 - 40 * i}, {280, 36}, list.content)->add<Button>();
  list.game.drag(screenMiddle + Vec2{0, -90}, screenMiddle + Vec2{0, 90}, 0.1);
  // The flight gets under way before allocations are counted.
  list.game.run(0.1);
  auto before = allocations();
  for (int i = 0; i < 100; ++i) list.game.step();
  EXPECT_EQ(allocations(), before);
  // Shows that the list did move; standing still, it would prove nothing about a flight.
  EXPECT_GT(list.moves, 50);
}

}  // namespace
