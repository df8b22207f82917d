/*
 * Steps a headless game by chosen frame times and checks what a spring, a real-time counter and a
 * color tween have reached after them.
 */
#include "tests/support/test.h"
#include "widgets/controls/tween_color.h"
#include "widgets/kit/ignore_time_scale.h"
#include "widgets/kit/spring_motion.h"

TEST(SpringMotion, endsAtItsTarget) {
  Headless game;
  auto object = Object::create("object");
  Time::setScale(0);  // as in the pause menu
  auto spring = SpringMotion::Start(object, {100, 0, 5}, 10);
  game.step(0.1);
  // Strength 10 times 0.1 seconds is 1, so 1 - 1/e of the way is done, about 63.2.
  EXPECT_NEAR(object->localPosition().x, 100 * (1 - std::exp(-1)), 1e-3);
  game.run(2);
  EXPECT_EQ(object->localPosition(), Vec3(100, 0, 5));
  EXPECT_FALSE(spring->enabled());
}

TEST(IgnoreTimeScale, wholeMilliseconds) {
  Headless game;
  auto counter = Object::create("object")->add<IgnoreTimeScale>();
  std::vector<double> counted;
  for (double frame : {0.0166, 0.0166, 0.0166, 0.0004, 0.0004}) {
    game.step(frame);
    counted.push_back(std::round(counter->UpdateRealTimeDelta() * 1000));
  }
  // Fractions are carried over: 16.6 gives 16, then 0.6 + 16.6 gives 17, 0.2 + 0.4 gives 0 and 0.6
  // + 0.4 gives 1.
  EXPECT_EQ(counted, (std::vector<double>{0, 16, 17, 0, 1}));
  counter->setEnabled(false);
  game.step(5);
  counter->setEnabled(true);
  EXPECT_EQ(counter->UpdateRealTimeDelta(), 0);
}

TEST(TweenColor, ofALight) {
  Headless game;
  auto light = Object::create("light")->add<Light>();
  auto tween = TweenColor::Begin(light->object(), 0.5, {0, 0, 0});
  game.step(0.25);
  EXPECT_EQ(light->color, (Color{0.5, 0.5, 0.5}));
  game.step(0.25);
  EXPECT_FALSE(light->enabled());  // dark
  EXPECT_FALSE(tween->enabled());
  // Without a duration the color is there at once, before any step.
  TweenColor::Begin(light->object(), 0, {1, 0, 0});
  EXPECT_EQ(light->color, (Color{1, 0, 0}));
  EXPECT_TRUE(light->enabled());
  EXPECT_FALSE(tween->enabled());
}
