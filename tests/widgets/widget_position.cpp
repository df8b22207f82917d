#include "widgets/widget_position.h"

#include "tests/support/test.h"

TEST(WidgetPosition, screensOfAnyShape) {
  struct Case {
    int width, height;
    Vec2 touch, local;  // in pixels; in design units from the middle
    double bezelX, bezelY;
  } cases[] = {
      {1136, 640,  {568, 320},   {0, 0},                      0,   0  },
      {1136, 640,  {0, 0},       {-568, -320},                0,   0  },
      {2340, 1080, {1170, 540},  {0, 0},                      423, 0  },
      {2340, 1080, {0, 1080},    {-1170 * 640 / 1080.0, 320}, 423, 0  },
      {2272, 1500, {2272, 1500}, {568, 375},                  0,   220},
  };
  Headless game;
  for (auto& c : cases) {
    SCOPED_TRACE(fmt::format("{} x {}", c.width, c.height));
    game.setScreen(c.width, c.height);
    WidgetPosition::Setup(1136, 640);
    Vec2 local = WidgetPosition::TouchPosToWidgetLocalPos(c.touch);
    EXPECT_NEAR(local.x, c.local.x, 1e-9);
    EXPECT_NEAR(local.y, c.local.y, 1e-9);
    EXPECT_NEAR(WidgetPosition::CurrentBezelOffsetX, c.bezelX, 1e-9);
    EXPECT_NEAR(WidgetPosition::CurrentBezelOffsetY, c.bezelY, 1e-9);
  }
}

TEST(WidgetPosition, spaces) {
  Headless game;
  WidgetPosition::Setup(1136, 640);
  Vec2 local{100, 50};
  EXPECT_EQ(WidgetPosition::WidgetLocalPosToPixelPos(local), Vec2(668, 270));
  EXPECT_EQ(WidgetPosition::WidgetLocalPosToGamePos(local), Vec2(668, 370));
  EXPECT_EQ(WidgetPosition::PixelPosToWidgetLocalPos(Vec2(668, 270)), local);
  EXPECT_EQ(WidgetPosition::GamePosToWidgetLocalPos(Vec2(668, 370)), local);
  Vec2 world = WidgetPosition::ConvertWidgetLocalPosToWorldPos(local);
  EXPECT_NEAR(world.x, 100 / 320.0, 1e-9);
  EXPECT_NEAR(world.y, 50 / 320.0, 1e-9);
  Vec2 pixel = WidgetPosition::WidgetWorldPosToPixelPos(Vec3(world.x, world.y, 7));
  EXPECT_NEAR(pixel.x, 668, 1e-9);
  EXPECT_NEAR(pixel.y, 270, 1e-9);
}
