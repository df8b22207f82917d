#include "app/scenes/screens/move_from_rotate.h"
#include "app/scenes/screens/setup_prefab.h"
#include "tests/support/test.h"

TEST(SetupPrefab, aNewCopyTakesThePlaceOfTheFormer) {
  Headless game;
  auto parent = Object::create("Parent", {}, true), star = Object::create("Star", {}, true);
  star->setLocalScale({3, 3, 3});
  SetupPrefab::Info info;
  info.parent = parent;
  info.prefab = star;
  info.Setup(1, 2);
  info.Setup(3, 4);
  info.Setup(0, 0, "Other");
  ASSERT_EQ(parent->children().size(), 2u);
  auto copy = parent->find("Star");
  EXPECT_EQ(copy->localPosition(), Vec3(3, 4, 0));
  EXPECT_EQ(copy->localScale(), Vec3(1, 1, 1));
}

TEST(MoveFromRotate, followsTheTurn) {
  Headless game;
  auto turning = Object::create("Turning", {}, true), sliding = Object::create("Sliding", {}, true);
  sliding->setAnchoredPosition({7, 30});
  auto mover = Object::create("Mover")->add<MoveFromRotate>();
  mover->targetA = turning;
  mover->targetB = sliding;
  std::pair<double, double> cases[] = {
      {0,   0     },
      {45,  -25   },
      {90,  -50   },
      {180, -50   }, // stays
      {271, 49.444},
      {315, 25    }
  };
  for (auto [angle, place] : cases) {
    turning->setLocalRotation(Quat::degrees({0, angle, 0}));
    game.step();
    EXPECT_NEAR(sliding->anchoredPosition().x, place, 0.01) << angle;
    EXPECT_EQ(sliding->anchoredPosition().y, 30);
  }
}
