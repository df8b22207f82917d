#include "tests/support/test.h"
#include "themes/canvas/live_theme_canvas_control.h"

namespace {

using CardDirection = AddTorque::CardDirection;

struct Viewed : Headless {
  Ref<LiveThemeCanvasControl> control = [] {
    Layouts::make("LiveTheme/Canvas", Object::create("Game"));
    return LiveThemeCanvasControl::Instance();
  }();
  Ref<LiveThemeCanvas> canvas = control->liveThemeCanvas;

  Viewed() {
    control->InitMedia();
    control->ShowLiveThemeCanvas();
    step();
  }
  double swipe(Vec2 way) {  // how fast the card turns after one movement of the finger
    touch(1, TouchPhase::Began, {500, 300});
    step();
    EXPECT_EQ(control->Torque->Speed(), 0) << "a touch stops it";
    touch(1, TouchPhase::Moved, Vec2(500, 300) + way);
    step();
    double speed = control->Torque->Speed();
    touch(1, TouchPhase::Ended, Vec2(500, 300) + way);
    step();
    return speed;
  }
};

double turned(const Object& object) {  // degrees, as the player sees it
  Vec3 across = object.rotation() * Vec3(1, 0, 0);
  return std::round(std::atan2(across.y, across.x) * 180 / std::numbers::pi);
}

}  // namespace

TEST(LiveThemeCanvas, howItStands) {
  using enum Orientation;
  struct Case {
    const char* name;
    int width, height;
    Orientation orientation;
    bool isUpright;
    double card, view, fieldOfView;
  } cases[] = {
      {"as usual",         1136, 640, LandscapeLeft,  false, 0,   0,    25            },
      {"upright",          1136, 640, LandscapeLeft,  true,  90,  -180, 25 + 2 / 1.775},
      {"the other way up", 1136, 640, LandscapeRight, true,  -90, 0,    25 + 2 / 1.775},
      {"very wide",        1600, 640, LandscapeLeft,  true,  90,  -180, 25            },
      {"small",            960,  640, LandscapeLeft,  true,  90,  -180, 25 + 2 / 1.5  },
  };
  Viewed game;
  auto view = Object::create("view");
  for (auto& c : cases) {
    SCOPED_TRACE(c.name);
    game.setScreen(c.width, c.height, {}, c.orientation);
    game.step();
    if (c.isUpright) game.control->SetPortraitRotateCard(view);
    EXPECT_EQ(turned(*game.canvas->body->object()), c.card);
    EXPECT_EQ(std::abs(turned(*view)), std::abs(c.view));
    EXPECT_DOUBLE_EQ(game.canvas->camera->fieldOfView, c.fieldOfView);
    game.control->SetLandscapeCard();
    EXPECT_EQ(turned(*game.canvas->body->object()), 0);
    view->setLocalRotation({});
  }
}

TEST(LiveThemeCanvas, aFingerSpinsTheCard) {
  Viewed game;
  double once = game.swipe({20, 0});
  ASSERT_NE(once, 0);
  EXPECT_NEAR(game.swipe({-20, 0}) / once, -1, 1e-6);
  EXPECT_NEAR(game.swipe({40, 0}) / once, 4, 1e-6);
  EXPECT_EQ(game.swipe({0, 40}), 0) << "across its axis";
  EXPECT_LE(std::abs(game.swipe({400, 0})), 25);
  game.run(3);
  EXPECT_EQ(game.control->Torque->Speed(), 0);

  game.control->SetPortraitRotateCard({});
  EXPECT_EQ(game.swipe({40, 0}), 0);
  double up = game.swipe({0, 20});
  game.setScreen(1136, 640, {}, Orientation::LandscapeRight);
  EXPECT_LT(game.swipe({0, 20}) * up, 0);
  game.run(3);
  AddTorque::isAvailableRotate = false;
  EXPECT_EQ(game.swipe({0, 20}), 0) << "another card is coming";
  AddTorque::isAvailableRotate = true;
}

TEST(LiveThemeCanvas, theCardStaysInThePictureWhileItSpins) {
  Viewed game;
  for (auto [width, height] : {
           std::pair(1560, 720), {1024, 768},
             {1136, 640}
  })
    for (bool isUpright : {false, true}) {
      SCOPED_TRACE(fmt::format("{} x {}, upright {}", width, height, isUpright));
      game.setScreen(width, height);
      isUpright ? game.control->SetPortraitRotateCard({}) : game.control->SetLandscapeCard();
      game.swipe(isUpright ? Vec2(0, 60) : Vec2(60, 0));
      Rect screen{0, 0, double(width), double(height)};
      for (int i = 0; i < 60; ++i, game.step())
        for (Vec3 corner : {Vec3(-0.35, 0.5, 0), Vec3(0.35, 0.5, 0), Vec3(-0.35, -0.5, 0), Vec3(0.35, -0.5, 0)}) {
          Vec2 seen = game.canvas->camera->toScreen(game.canvas->body->object()->toWorld().point(corner));
          ASSERT_TRUE(screen.contains(seen)) << "after " << i << " frames " << seen.x << ", " << seen.y;
        }
    }
}

TEST(LiveThemeCanvas, aurasInTheirColours) {
  Viewed game;
  auto shown = [&] {
    std::string text;
    for (auto& aura : game.canvas->auras) text += aura->object()->activeSelf() ? "x" : "-";
    return text;
  };
  game.control->RefreshAura(1, {1, 2, 3, 4});
  EXPECT_EQ(shown(), "-x");
  EXPECT_EQ(Color32(game.canvas->auras[1]->object()->getInChildren<ParticleSystem>()->startColor),
            (Color32{1, 2, 3, 4}));
  game.control->HideAura();
  game.control->RefreshAura(-1, {});
  game.control->RefreshAura(2, {});  // there is none
  EXPECT_EQ(shown(), "--");
}
