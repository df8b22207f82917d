#include "cards/sample_card_rotate.h"
#include "tests/support/test.h"

namespace {

struct SpinningCard {
  Headless game;
  Ref<SampleCardRotate> card;

  SpinningCard() {
    auto object = Object::create("card");
    object->setActive(false);
    card = object->add<SampleCardRotate>();
    card->rotateTarget = Object::create("turns", object);
    card->mainImage = Object::create("picture", card->rotateTarget, true)->add<RawImage>();
    card->frontTexture = Texture::create(2, 1);
    card->backTexture = Texture::create(2, 1);
    card->backTexture->setPixels(std::array{
        Color32{255, 0, 0,   255},
        Color32{0,   0, 255, 255}
    });
    Input::multiTouch = true;
    object->setActive(true);
    game.step();
  }
  double yaw() { return std::remainder(card->rotateTarget->localRotation().degrees().y, 360); }
  void turnTo(double degrees) {
    card->rotateTarget->setLocalRotation(Quat::degrees({0, degrees, 0}));
    game.step();
  }
  void drag(Vec2 by) {
    game.touch(0, TouchPhase::Began, {500, 300});
    game.step();
    game.touch(0, TouchPhase::Moved, {500 + by.x, 300 + by.y});
    game.step(0.1);
  }
};

}  // namespace

TEST(SpinningCard, followsTheFinger) {
  SpinningCard stage;
  stage.drag({0, 40});
  EXPECT_EQ(stage.yaw(), 0);
  stage.game.touch(0, TouchPhase::Moved, {512, 340});
  stage.game.step(0.1);
  EXPECT_NEAR(stage.yaw(), -144 * 0.05 * 0.1, 1e-6);
  stage.game.step(0.1);
  EXPECT_NEAR(stage.yaw(), -144 * 0.05 * 0.1, 1e-6) << "it stops with the finger";
}

TEST(SpinningCard, goesOnAndSlowsDown) {
  SpinningCard stage;
  stage.card->isEscalating = true;
  stage.drag({-40, 0});
  double before = stage.yaw();
  EXPECT_GT(before, 0);
  stage.game.touch(0, TouchPhase::Ended, {460, 300});
  stage.game.run(5);
  double after = stage.yaw();
  EXPECT_NE(after, before);
  stage.game.run(1);
  EXPECT_EQ(stage.yaw(), after);
}

TEST(SpinningCard, showsItsBack) {
  SpinningCard stage;
  for (auto [yaw, isFront] : {
           std::pair{0.,   true },
           {90.,  true },
           {91.,  false},
           {180., false},
           {269., false},
           {270., true }
  }) {
    stage.turnTo(yaw);
    EXPECT_EQ(stage.card->IsFront(), isFront) << yaw;
  }
  stage.turnTo(180);
  EXPECT_EQ(stage.card->mainImage->texture->pixel(0, 0), (Color32{0, 0, 255, 255})) << "mirrored";
  EXPECT_FALSE(Input::multiTouch);
  stage.card->object()->setActive(false);
  EXPECT_TRUE(Input::multiTouch);
}
