/*
 * Checks a flash laid over a tapped button, and a button whose text and pictures are refreshed
 * together. The flash follows the time since the tap: it fades in, holds its alpha and is gone
 * after fadeOutTime. Refresh takes its values in one call and passes over a null box.
 */
#include "ui/widgets/buttons.h"

#include "foundation/task_manager.h"
#include "tests/support/picture.h"

TEST(ButtonClickEffect, flashes) {
  Headless game;
  Object::create("Tasks")->add<CoroutineTaskManager>();
  auto object = picture("Button", {}, {100, 40});
  // Inactive until the fields are set, so that the effect wakes with its image and times in place.
  object->setActive(false);
  object->add<Button>();
  auto effect = object->add<ButtonClickEffect>();
  effect->effectImage = picture("Flash", {}, {100, 40}, object)->get<Image>();
  // The flash lies over the button and would otherwise take the tap.
  effect->effectImage->touchable = false;
  effect->alphaValue = 0.8f;
  effect->fadeInTime = 0.1f;
  // A moment counted from the tap, not a length: at 0.45 s the flash is still at 0.8, and at 0.65
  // s it is gone.
  effect->fadeOutTime = 0.6f;
  object->setActive(true);
  auto alpha = [&] { return effect->effectImage->drawnTint().a; };
  EXPECT_EQ(alpha(), 0);
  game.step();

  game.tap(object);
  game.run(0.05);
  EXPECT_GT(alpha(), 0);
  game.run(0.4);
  EXPECT_EQ(alpha(), 0.8f);
  game.run(0.2);
  EXPECT_EQ(alpha(), 0);

  // The second tap shares its clock with the first one.
  game.tap(object);
  game.run(0.1);
  game.tap(object);
  game.run(0.25);
  EXPECT_EQ(alpha(), 0.8f);
  // Both taps push the one clock, so 0.35 s counts as 0.7 and passes 0.6; a single flash would
  // still be bright.
  game.run(0.1);
  EXPECT_EQ(alpha(), 0);

  game.tap(object);
  object->destroy();
  game.run(1);
  EXPECT_TRUE(game.errors().empty());
}

TEST(ButtonEvent, refreshes) {
  Headless game;
  auto sprite = [] { return std::make_shared<Sprite>(); };
  auto event = picture("Event", {}, {100, 40})->add<ButtonEvent>();
  event->object()->add<Button>();
  auto text = Object::create("Text", event->object(), true)->add<Label>();
  event->button = ButtonCache(event->object());
  event->boxs = {picture("Box", {}, {10, 10})->get<Image>(), nullptr};
  event->effectTop = picture("Top", {}, {10, 10})->get<Image>();
  event->sparkle = picture("Sparkle", {}, {10, 10})->get<Image>();
  event->effectSprites = event->object()->add<SpritesComponent>();
  event->effectSprites->sprites = {SpriteCache(sprite()), SpriteCache(sprite())};
  for (bool isRatingup : {true, false}) {
    // New in each round, so that a sprite left from the round before can't pass.
    auto box = sprite();
    event->Refresh("Up", box, isRatingup);
    EXPECT_EQ(text->text, "Up");
    EXPECT_EQ(event->boxs[0]->sprite, box);
    EXPECT_EQ(event->sparkle->object()->activeSelf(), isRatingup);
    // The flag serves as the index: true picks sprite 1, false sprite 0.
    EXPECT_EQ(event->effectTop->sprite, event->effectSprites->GetSprite(isRatingup));
  }
}
