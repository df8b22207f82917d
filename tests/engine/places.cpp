/*
 * Checks where objects end up: rectangles laid out by anchors in a parent or on the screen, and
 * objects that are turned, scaled or moved to another parent. The helper placed makes an object
 * from a Layout, and the tests compare what it reports with numbers worked out by hand, then often
 * write values back to see that nothing is lost. Positions are held to 1e-9, so the engine has to
 * calculate them in doubles.
 */
#include "tests/support/test.h"

namespace {

// Anchors are fractions of the parent and span a part of it. The size is added to that span and
// may be negative, and at is the way from the anchors to the pivot.
struct Layout {
  Vec2 anchorMin, anchorMax, pivot, size, at;
};
Ref<Object> placed(std::string_view name, Ref<Object> parent, const Layout& l) {
  auto object = Object::create(name, parent, true);
  object->setAnchorMin(l.anchorMin);
  object->setAnchorMax(l.anchorMax);
  object->setPivot(l.pivot);
  object->setSizeDelta(l.size);
  object->setAnchoredPosition(l.at);
  return object;
}

// Measures the length of the difference, not each coordinate. Angles that went through a
// quaternion need a larger allowance than the default.
void expectNear(Vec3 a, Vec3 b, double most = 1e-9) {
  EXPECT_LE(length(a - b), most) << a.x << " " << a.y << " " << a.z;
}

constexpr Vec2 middle{0.5, 0.5};

}  // namespace

TEST(Places, rectangles) {
  Headless game;
  auto parent = placed("parent",
                       {
  },
                       {middle, middle, {0, 0}, {400, 200}, {10, 20}});
  // With margins, the anchors span 400 x 100, and a size of {-40, -10} leaves 360 x 90. The pivot
  // is at 0.25 * 400 + 2 = 102 and 0 + 5 = 5, with a quarter of the width, 90, to its left. The
  // offsets run from the anchors' corners to those of the rectangle: 102 - 90 = 12 on the left, 12
  // + 360 - 400 = -28 on the right.
  struct Case {
    std::string_view name;
    Layout layout;
    Vec3 local;  // the pivot, from the parent's pivot: its lower left corner
    Rect rect;
    Vec2 offsetMin, offsetMax;
  } cases[] = {
      {"in the middle",
       {middle, middle, middle, {100, 50}, {0, 0}},
       {200, 100},
       {-50, -25, 100, 50},
       {-50, -25},
       {50, 25}                                                                                                     },
      {"upper right",
       {{1, 1}, {1, 1}, {1, 1}, {100, 50}, {-5, -6}},
       {395, 194},
       {-100, -50, 100, 50},
       {-105, -56},
       {-5, -6}                                                                                                     },
      {"stretched",     {{0, 0}, {1, 1}, middle, {0, 0}, {0, 0}}, {200, 100}, {-200, -100, 400, 200}, {0, 0}, {0, 0}},
      {"with margins",
       {{0, 0}, {1, 0.5}, {0.25, 0}, {-40, -10}, {2, 5}},
       {102, 5},
       {-90, 0, 360, 90},
       {12, 5},
       {-28, -5}                                                                                                    },
  };
  for (auto& c : cases) {
    auto child = placed(c.name, parent, c.layout);
    expectNear(child->localPosition(), c.local);
    expectNear(child->position(), c.local + Vec3(10, 20));
    EXPECT_EQ(child->rect(), c.rect) << c.name;
    EXPECT_EQ(child->offsetMin(), c.offsetMin) << c.name;
    EXPECT_EQ(child->offsetMax(), c.offsetMax) << c.name;

    // Written back through any of its values, it comes out the same.
    auto other = placed("other", parent, {c.layout.anchorMin, c.layout.anchorMax, c.layout.pivot, {}, {}});
    // It has the same anchors and pivot but neither size nor place; the two offsets must bring
    // back both.
    other->setOffsetMin(c.offsetMin);
    other->setOffsetMax(c.offsetMax);
    EXPECT_EQ(other->rect(), c.rect) << c.name;
    expectNear(other->localPosition(), c.local);
    // Moved away first, so that the next line has something to put right.
    other->setLocalPosition({1, 2, 3});
    other->setPosition(child->position());
    expectNear(Vec3(other->anchoredPosition()), Vec3(c.layout.at));
  }
}

TEST(Places, followTheParentAndTheScreen) {
  Headless game;
  auto all = placed("all",
                    {
  },
                    {{0, 0}, {1, 1}, middle, {}, {}});
  auto corner = placed("corner", all,
                       {
                           {1, 1},
                           {1, 1},
                           {1, 1},
                           {10, 10},
                           {}
  });
  // The smaller ratio to 1136 x 640 decides: 2000 x 1000 gives 1.76 and 1.5625, so the canvas is
  // 1000 / 1.5625 = 640 high and 1280 wide. For 1136 x 1280 it is 1, the canvas is 1280 high, and
  // fitting it into the camera's 640 units halves it.
  struct Case {
    int width, height;
    Vec2 size;     // of the canvas: the reference and what the screen has beyond it
    double scale;  // a camera always sees 640 units
  } cases[] = {
      {1136, 640,  {1136, 640},  1  },
      {2272, 1280, {1136, 640},  1  },
      {2000, 1000, {1280, 640},  1  },
      {1136, 1280, {1136, 1280}, 0.5}
  };
  for (auto& c : cases) {
    // There is no frame after this; the new size must count at once.
    game.setScreen(c.width, c.height);
    EXPECT_EQ(all->rect(), (Rect{-c.size.x / 2, -c.size.y / 2, c.size.x, c.size.y}));
    expectNear(corner->position(), {c.size.x / 2 * c.scale, c.size.y / 2 * c.scale});
  }
  EXPECT_EQ(corner->rect(), (Rect{-10, -10, 10, 10}));
  all->setSizeDelta({-100, 0});
  // The last screen still holds, with its scale of 0.5. The corner follows its narrower parent
  // without being touched itself.
  expectNear(corner->position(), {(1136 - 100) / 2 * 0.5, 320});
}

TEST(Places, turnedAndScaled) {
  Headless game;
  auto parent = Object::create("parent");
  parent->setLocalPosition({10, 0});
  parent->setLocalRotation(Quat::degrees({0, 0, 90}));
  parent->setLocalScale({2, 2, 0});
  auto child = Object::create("child", parent);
  child->setLocalPosition({3, 0});
  // Scaled first, then turned, then moved: 3 * 2 = 6 to the right becomes 6 up, beside the
  // parent's 10.
  expectNear(child->position(), {10, 6});
  // The parent's depth is scaled by 0, which has no inverse; the way back must still work for the
  // other two axes.
  expectNear(parent->toLocal().point({10, 6}), {3, 0});  // though nothing has a depth here

  auto other = Object::create("other");
  // With true the object stays where it is in the world, so it takes over the turn and scale it
  // had from its parent.
  child->setParent(other, true);
  expectNear(child->localPosition(), {10, 6});
  expectNear(child->localScale(), {2, 2, 0});
  expectNear(child->localRotation().degrees(), {0, 0, 90}, 1e-6);
  child->setParent(parent);
  // {10, 6} doubled is {20, 12}, turned it is {-12, 20}, and the parent's 10 makes that {-2, 20}.
  expectNear(child->position(), {-2, 20});  // its own values stay, and mean something else
}

TEST(Places, degrees) {
  // Many triples describe the same turn; the ones here must come back unchanged, with angles from
  // 0 up to 360.
  for (Vec3 turn :
       {Vec3(0, 0, 0), Vec3(0, 0, 200), Vec3(30, 0, 0), Vec3(330, 270, 10), Vec3(0, 180, 0), Vec3(10, 20, 30)})
    expectNear(Quat::degrees(turn).degrees(), turn, 1e-6);
  expectNear(Quat::degrees({0, 0, -90}).degrees(), {0, 0, 270}, 1e-6);
  // Here turns about y and z can't be told apart, and the whole turn is given to y. Precision
  // suffers near this point, hence the wider allowance.
  expectNear(Quat::degrees({90, 20, 0}).degrees(), {90, 20, 0}, 1e-3);  // straight down
  expectNear(Quat::degrees({0, 90, 0}) * Vec3(1, 0, 0), {0, 0, -1});
}

TEST(Places, hiddenFarAwayAndBack) {
  Headless game;
  auto parent = placed("parent",
                       {
  },
                       {{0.1, 0.3}, {0.1, 0.3}, middle, {333.3, 77.7}, {1.1, 2.2}});
  auto view = placed("view", parent,
                     {
                         {0.3,    0.7   },
                         {0.3,    0.7   },
                         {0.1,    0.9   },
                         {10,     10    },
                         {12.345, 67.891}
  });
  auto start = view->anchoredPosition();
  // Near 1.1 million a float can only step by 0.125, so the fractions of this layout would be lost
  // on the first trip. Each move also passes through the anchors, where a small error could add up
  // over 2000 moves.
  for (int i = 0; i < 1000; ++i)
    for (double by : {1'100'000, -1'100'000}) view->setLocalPosition(view->localPosition() + Vec3(0, by));
  EXPECT_NEAR(view->anchoredPosition().y, start.y, 1e-9);
  EXPECT_NEAR(view->anchoredPosition().x, start.x, 1e-9);
}
