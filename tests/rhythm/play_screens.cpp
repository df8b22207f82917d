#include "rhythm/screens/fever_image_position.h"
#include "rhythm/screens/ingame_background.h"
#include "tests/support/test.h"

// What the play screen does on screens of other shapes.

TEST(PlayScreens, picturesFillEveryScreen) {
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

TEST(PlayScreens, theFeverRisesWithTheTopBarOfATallScreen) {
  for (auto [height, expected] : {
           std::pair{640, 0.0  },
           {852, 106.0}
  }) {
    Headless game;
    game.setScreen(1136, height);
    auto bar = Object::create("bar"), low = Object::create("low"), image = Object::create("image", low);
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
