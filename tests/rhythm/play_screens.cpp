/*
 * Builds parts of the screen in headless games of several sizes and checks where they end up. The
 * background and fever tests set up inactive objects, fill in the fields and read the result right
 * after activation. The lane and spark tests send touches in screen pixels and run frames so that
 * the game can take them in.
 */
#include "rhythm/screens/fever_image_position.h"
#include "rhythm/screens/ingame_background.h"
#include "tests/app/started_game.h"
#include "tests/rhythm/scripted_play.h"
#include "ui/widgets/backgrounds.h"

// What the play screen does on screens of other shapes.

TEST(PlayScreens, picturesFillEveryScreen) {
  // The song's picture is a square as wide as the screen. The other one covers the screen: 1704 in
  // width needs 1704 * 9 / 16 = 958.5 in height, and 852 in height needs 852 * 16 / 9 = 1514.7 in
  // width.
  struct Case {
    int width, height;
    Vec3 song, gameOver;
  } cases[] = {
      {1136, 640, {1136, 1136, 1}, {1136, 640, 0}  },
      {1704, 640, {1704, 1704, 1}, {1704, 958.5, 0}},
      {1136, 852, {1136, 1136, 1}, {1514.7, 852, 0}},
  };
  for (auto& c : cases) {
    Headless game;
    game.setScreen(c.width, c.height);
    auto sizeOf = [](IngameBackground::ScreenType type) {
      auto holder = Object::create("holder"), picture = Object::create("picture", holder);
      holder->setActive(false);
      auto background = holder->add<IngameBackground>();
      background->background = {picture};
      background->screentype = type;
      holder->setActive(true);
      return picture->localScale();
    };
    EXPECT_EQ(sizeOf(IngameBackground::Background), c.song) << c.width;
    EXPECT_LT(length(sizeOf(IngameBackground::GameOver) - c.gameOver), 0.1) << c.width;
  }
}

TEST(PlayScreens, aSongsPictureKeepsItsShape) {
  // The square is as wide as the screen. At 1136 by 852 a 64 by 32 picture must be 1704 wide to be
  // 852 high, so the square shows 1136 / 1704 = 2/3 of its width, from 1/6 on, and 1136 / 852 =
  // 4/3 of its height, from -1/6 on.
  struct Case {
    int width, height;  // of the screen
    Vec2 picture;
    Rect expected;  // the part of it that the square shows; the screen cuts off what lies beyond its edges
  } cases[] = {
      {1136, 568, {64, 64}, {0, 0, 1, 1}                         },
      {1136, 568, {64, 32}, {0, -0.5, 1, 2}                      },
      {1136, 852, {64, 32}, {1 / 6.0, -1 / 6.0, 2 / 3.0, 4 / 3.0}},
      {1136, 568, {32, 64}, {0, 0.25, 1, 0.5}                    },
  };
  for (auto& c : cases) {
    Headless game;
    game.setScreen(c.width, c.height);
    auto widget = Object::create("picture")->add<UITexture>();
    widget->SetMainTexture(Texture::create(int(c.picture.x), int(c.picture.y)));
    IngameBackground::Fit(*widget);
    Rect shown = widget->uvRect;
    EXPECT_LT(length(Vec2{shown.x, shown.y} - Vec2{c.expected.x, c.expected.y}), 1e-6) << c.picture.x << c.height;
    EXPECT_LT(length(Vec2{shown.width, shown.height} - Vec2{c.expected.width, c.expected.height}), 1e-6);
  }
}

TEST(PlayScreens, theFeverRisesWithTheTopBarOfATallScreen) {
  for (auto [height, expected] : {
           std::pair{640, 0.0  },
           {852, 106.0}
  }) {
    Headless game;
    game.setScreen(1136, height);
    auto bar = Object::create("bar"), low = Object::create("low"), image = Object::create("image", low);
    // The bar stands at half the screen's height. At 852 that is 426, which is 106 above its 320
    // on a screen of 640, and the image rises by the same 106.
    bar->setLocalPosition({0, height / 2.0});
    low->setLocalPosition({0, -320});
    image->setActive(false);
    auto fever = image->add<FeverImagePosition>();
    fever->anchor = bar;
    fever->parent = low;
    image->setActive(true);
    EXPECT_EQ(image->localPosition().y, expected);
  }
}

TEST(PlayScreens, lanesReachTheEdgesOfTheScreen) {
  struct Case {
    int width, height;
    Vec2 finger;
    int32_t lane;
  } cases[] = {
      {2340, 1080, {3, 200},    0 },
      {2340, 1080, {2336, 200}, 12},
      {2048, 1536, {1100, 3},   8 },
  };
  for (auto& c : cases) {
    ScriptedPlay play(chartOfTaps(8, 0.5), {.isOnScreen = true});
    play.Start();
    play.game.setScreen(c.width, c.height);  // also in the middle of a play
    // The layout gets some frames to follow the new size before a finger is put down in its
    // pixels.
    play.game.run(0.1);
    play.game.touch(0, TouchPhase::Began, c.finger);
    play.game.run(0.05);
    EXPECT_TRUE(play.view->Tracks.TouchTrackInfo[size_t(c.lane)].IsHeld()) << c.width << ", " << c.finger.x;
  }
}

struct TouchedGame : StartedGame {};

TEST_F(TouchedGame, sparksFlyOnEveryScreenButThePlay) {
  auto sparks = TouchScreen::Instance()->system;
  for (Vec2 place : {
           Vec2{100, 600},
           {900, 50 }
  }) {
    game.touch(0, TouchPhase::Began, place);
    game.run(0.2);
    game.touch(0, TouchPhase::Ended, place);
    EXPECT_GT(sparks->count(), 0);
    EXPECT_LT(length(TouchScreen::Instance()->cam->toScreen(sparks->object()->position()) - place), 0.5);
    // The sparks must have died down, or the second place would start with those of the first.
    game.run(1);
    EXPECT_EQ(sparks->count(), 0);
  }
  auto play = Object::create("play")->add<IngameView>();
  // A step lets the game notice the view; after destroyNow the sparks must be back without one.
  game.step();
  EXPECT_FALSE(sparks->object()->activeInHierarchy());
  play->object()->destroyNow();
  EXPECT_TRUE(sparks->object()->activeInHierarchy());
}
