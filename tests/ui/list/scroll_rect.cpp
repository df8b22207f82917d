/*
 * Checks a scroll view that limits where its content may go and reports drags and the end of a
 * flight, the drift after a finger lets go. MakeScroll gives it content 1000 high in a view of
 * 200, so there is room to move. A listener on the same object tells an owner of drags without
 * taking them from the scroll view.
 */
#include "ui/list/scroll_rect.h"

#include "tests/support/picture.h"

namespace {

class Owner : public Component, public ScrollerDragDelegate {
 public:
  int begun = 0;
  void OnBeginDrag(const PointerEvent&) override { ++begun; }
  FIELDS(Owner, Component)
};
COMPONENT(Owner)

Ref<ScrollRectExt> MakeScroll() {
  auto scroll = picture("Scroll", {}, {200, 200})->add<ScrollRectExt>();
  scroll->content = Object::create("Content", scroll->object(), true);
  scroll->content->setSizeDelta({200, 1000});
  return scroll;
}

}  // namespace

TEST(ScrollRectExt, keepsTheContentWithin) {
  Headless game;
  auto scroll = MakeScroll();
  // The lower limit has the last word where the two cross: with 90 and 50, a wanted 70 ends at 90.
  // A limit whose flag is off is ignored, as in the first row.
  struct Case {
    bool useMin, useMax;
    double least, most, wanted, placed;
  } cases[] = {
      {false, false, 0,   0,  70,  70 },
      {false, true,  0,   50, 70,  50 },
      {true,  false, 90,  0,  70,  90 },
      {true,  true,  -10, 50, -70, -10},
      {true,  true,  90,  50, 70,  90 }, // both can't be kept
  };
  for (auto& c : cases) {
    scroll->useMinClamped = c.useMin;
    scroll->useMaxClamped = c.useMax;
    scroll->minClampedPosition = {0, c.least};
    scroll->maxClampedPosition = {0, c.most};
    scroll->placeContent({0, c.wanted});
    EXPECT_EQ(scroll->content->anchoredPosition(), Vec2(0, c.placed));
  }
}

TEST(ScrollRectExt, tellsOfDragsAndOfTheEndOfFlights) {
  Headless game;
  auto scroll = MakeScroll();
  int begun = 0;
  std::vector<float> ends;
  scroll->OnBeginDragHandler = [&] { ++begun; };
  scroll->OnEndVelocityHandler = [&](float place) { ends.push_back(place); };
  game.step();
  game.drag(screenMiddle, screenMiddle + Vec2{0, 90}, 0.1);
  EXPECT_EQ(begun, 1);
  EXPECT_TRUE(ends.empty());
  game.run(6);
  ASSERT_EQ(ends.size(), 1u);
  EXPECT_NEAR(ends[0], scroll->normalized().y, 0.01);

  // Ending a drag allows for one more report. It comes once the speed is below 1.5 in either
  // direction, so -1.5 and 1.5 do not set it off and -1.49 does.
  scroll->endDrag({});
  for (double speed : {-1.5, 1.5, -1.49}) {
    EXPECT_EQ(ends.size(), 1u);
    scroll->velocity = {0, speed};
    scroll->placeContent({0, 0});
  }
  EXPECT_EQ(ends.size(), 2u);
  scroll->placeContent({0, 0});
  EXPECT_EQ(ends.size(), 2u);
}

TEST(ScrollRectListener, tellsItsOwnerOfADrag) {
  Headless game;
  auto scroll = MakeScroll();
  auto listener = scroll->object()->add<ScrollRectListener>();
  auto owner = Object::create("Owner")->add<Owner>();
  game.step();
  // No owner is set during the first drag, which must pass without an error.
  game.drag(screenMiddle, screenMiddle + Vec2{0, 90});
  listener->scrollDelegate = owner.get();
  game.drag(screenMiddle, screenMiddle + Vec2{0, 90});
  EXPECT_EQ(owner->begun, 1);
  EXPECT_GT(scroll->velocity.y, 0);  // it leaves the drag to the scroll view
  EXPECT_TRUE(game.errors().empty());
}
