/*
 * Checks a set of sprites looked up by number or name, and an animation that shows one of them on
 * an image. The animation fits its index to the set and writes that sprite to the image and its
 * followers. An index written straight to the field takes effect in the next frame, while
 * SetCurrentIndex acts at once. A clip can drive the same field.
 */
#include "ui/sprites.h"

#include "tests/support/allocations.h"
#include "tests/support/resource_files.h"
#include "tests/support/test.h"
#include "ui/ui_extension.h"

namespace {

Shared<Sprite> sprite(std::string name, double width = 10) {
  auto made = std::make_shared<Sprite>();
  made->name = std::move(name);
  made->texture = Texture::create(100, 100);
  made->rect = {0, 0, width, 20};
  return made;
}

struct Shown {  // a picture that shows one of three
  // Declared first, so that it exists before the objects below are made in it and dies after their
  // references.
  Headless game;
  Ref<Image> image = UIExtension::CreateUIObject<Image>("Digit", nullptr);
  Ref<SpritesComponent> set = image->object()->add<SpritesComponent>();
  Ref<SpriteAnimation> animation = image->object()->add<SpriteAnimation>();

  Shown() {
    for (auto name : {"zero", "one", "two"}) set->sprites.emplace_back(sprite(name));
    animation->target = image;
    animation->sprites = set;
  }
  std::string name() const { return image->sprite ? image->sprite->name : "nothing"; }
};

}  // namespace

TEST(SpritesComponent, byNumberAndName) {
  Headless game;
  auto set = Object::create("Badges")->add<SpritesComponent>();
  EXPECT_EQ(set->SpriteLast(), 0);
  // An empty set gives null by name as by number, and this look-up doesn't fix the names yet: gold
  // is still found once the set is filled.
  EXPECT_FALSE(set->GetSprite("gold") || set->GetSprite(0));
  auto gold = sprite("gold");
  set->sprites = {SpriteCache(gold), SpriteCache(), SpriteCache(sprite("gold")), SpriteCache(sprite("silver"))};
  EXPECT_EQ(set->SpriteLast(), 3);
  EXPECT_EQ(set->GetSprite("gold"), gold);  // of two with one name the first
  EXPECT_EQ(set->GetSprite("silver"), set->GetSprite(3));
  EXPECT_FALSE(set->GetSprite("bronze") || set->GetSprite(-1) || set->GetSprite(4));
  EXPECT_FALSE(set->GetSpriteCache(1));
  set->sprites.clear();
  EXPECT_EQ(set->GetSprite("gold"), gold);  // names are those of the first look-up
  EXPECT_FALSE(SpritesComponent::GetSprite(nullptr, "gold"));
}

TEST(SpritesComponent, writtenInALayout) {
  ResourceFiles files{
      {"textures/badges.png",  ""                                                           },
      {"layouts/Badge.layout", "Badge  SpritesComponent sprites=missing/gold;missing/silver"}
  };
  Headless game;
  auto set = Layouts::make("Badge")->get<SpritesComponent>();
  ASSERT_EQ(set->SpriteCount(), 2);
  EXPECT_EQ(set->GetSprite("silver"), set->GetSprite(1));
  EXPECT_GT(set->GetSpriteCache(1).uvRect.width, 0);
}

TEST(SpriteAnimation, picksFromItsSet) {
  Shown shown;
  // The fraction is cut towards zero before the index is fitted to three sprites: -0.9 becomes 0,
  // where rounding down would give -1 and so "two". Circular, 4.7 becomes 4 and wraps to 1;
  // otherwise it stops at 2.
  struct Case {
    float index;
    bool isCircular;
    std::string name;
  } cases[] = {
      {4.7f,  true,  "one" },
      {-1,    true,  "two" },
      {4.7f,  false, "two" },
      {-3,    false, "zero"},
      {-0.9f, true,  "zero"},
  };
  for (auto& c : cases) {
    shown.animation->currentIndex = c.index;
    shown.animation->isCircular = c.isCircular;
    shown.game.step();
    EXPECT_EQ(shown.name(), c.name) << c.index;
  }
  shown.animation->sprites = nullptr;
  EXPECT_EQ(shown.animation->CurrentSpriteIndex(), -1);
}

TEST(SpriteAnimation, changesOnlyWhenItsIndexDoes) {
  Shown shown;
  auto follower = UIExtension::CreateUIObject<RawImage>("Shadow", shown.image);
  shown.animation->followers = {nullptr, follower};
  shown.animation->isAutoNativeSize = true;
  shown.animation->SetCurrentIndex(7);  // at once, and no further than the set goes
  EXPECT_EQ(shown.name(), "two");
  EXPECT_EQ(shown.animation->CurrentIndex(), 2);
  EXPECT_EQ(follower->texture, shown.image->sprite->texture);
  EXPECT_EQ(UIExtension::GetSize(shown.image), Vec2(10, 20));

  // Cleared by hand to catch a write: index 2 is set already, so neither the setter nor the frame
  // puts the sprite back.
  shown.image->sprite = nullptr;
  shown.animation->SetCurrentIndex(2);
  shown.game.step();
  EXPECT_EQ(shown.name(), "nothing");
  shown.set->sprites[1].sprite = nullptr;
  shown.animation->SetCurrentIndex(0);
  shown.animation->SetCurrentIndex(1);  // has no picture: the last one stays
  EXPECT_EQ(shown.name(), "zero");

  // This first second uses up one-time allocations, so that the count compares frames in which
  // nothing changes.
  shown.game.run(1);
  auto before = allocations();
  shown.game.run(1);
  EXPECT_EQ(allocations(), before);
}

TEST(SpriteAnimation, followsAClipInTheSameFrame) {
  ResourceFiles files{
      {"clips/count.clip",
       "length 1  wrap Hold\nself SpriteAnimation.currentIndex step 0:1 0.5:2\ncall 0.5 SetNativeSize"}
  };
  Shown shown;
  auto sizer = shown.image->object()->add<ChangeFileComponent>();
  sizer->graphic = shown.image;
  auto player = shown.image->object()->add<Animation>();
  player->clip = Resources::load<Clip>("count");
  player->play();
  shown.game.step(0.1);
  EXPECT_EQ(shown.name(), "one");
  // At 0.6 s the clip has passed both its key and its call at 0.5, so this one step must show
  // "two" and size the image.
  shown.game.step(0.5);
  EXPECT_EQ(shown.name(), "two");
  EXPECT_EQ(UIExtension::GetSize(shown.image), Vec2(10, 20));
  // No sprite here has this size, so a native size set despite isNotSetNativeSize would show.
  UIExtension::SetSize(shown.image, {1, 1});
  sizer->isNotSetNativeSize = true;
  sizer->SetNativeSize();
  EXPECT_EQ(UIExtension::GetSize(shown.image), Vec2(1, 1));
}
