/*
 * Checks which part of the texture a sprite shows, how its name, sprite and atlas depend on each
 * other, and how pivot, pixel size and fill shape its quad. The sprites come from the small atlas
 * of the stage, whose picture is 64 x 32 pixels. Where the picture matters, the game is stepped
 * and the quads are read back; uvs, pivot and pixel-perfect size are asked of the sprite directly.
 */
#include "tests/widgets/stage.h"
#include "widgets/kit/ui_filled_sprite.h"
#include "widgets/kit/widget_math.h"
#include "widgets/ui_sprite.h"

TEST(Sprite, partOfTheTexture) {
  Stage stage;
  auto panel = stage.AddPanel("panel");
  auto sprite = stage.AddSprite(panel, "s1");
  // Atlas pixels count from the top and uvs from the bottom: the top row, 8 of 32 pixels high,
  // starts at v = 1 - 8 / 32.
  EXPECT_EQ(sprite->OuterUV(), (Rect{0.25, 0.75, 0.25, 0.25}));
  // One pixel off each side: 16 x 8 at (16, 0) becomes 14 x 6 at (17, 1), and v is 1 - 7 / 32.
  sprite->OuterOffset = FromEdges(1, 1, -1, -1);
  sprite->UpdateUVs(true);
  EXPECT_EQ(sprite->OuterUV(), (Rect{17 / 64.0, 25 / 32.0, 14 / 64.0, 6 / 32.0}));

  auto inShares = MakeAtlas();
  inShares->coordinates = UIAtlas::TexCoords;
  inShares->spriteList[1].outer = {0.5, 0.25, 0.5, 0.5};
  auto other = Stage::AddSprite(panel->object(), inShares, "s1", {}, {16, 8});
  EXPECT_EQ(other->OuterUV(), (Rect{0.5, 0.25, 0.5, 0.5}));
}

TEST(Sprite, itsName) {
  Stage stage;
  auto panel = stage.AddPanel("panel");
  auto sprite = stage.AddSprite(panel, "s1");
  // Steps first, so a change made just before is in the picture. Gives the number in the sprite's
  // name, or -1 if nothing is drawn.
  auto u = [&] {
    stage.game.step();
    return Drawn().empty() ? -1 : Drawn()[0].u / 250;
  };
  EXPECT_EQ(u(), 1);
  EXPECT_FALSE(sprite->IsChanged());
  sprite->SetSpriteName("s1");
  EXPECT_FALSE(sprite->IsChanged());
  sprite->SetSpriteName("s3");
  EXPECT_TRUE(sprite->IsChanged());
  EXPECT_EQ(u(), 3);
  sprite->SetSpriteName("unknown");  // a wrong sprite is seen, none is not
  EXPECT_EQ(u(), 0);
  // The fallback to the first sprite of the atlas also replaces the unknown name.
  EXPECT_EQ(sprite->SpriteName(), "s0");

  sprite->SetSprite(stage.atlas->GetSprite("s2"));
  EXPECT_EQ(u(), 2);
  EXPECT_EQ(sprite->SpriteName(), "s2");
  EXPECT_EQ(sprite->GetSprite(), stage.atlas->GetSprite("s2"));
  sprite->SetSprite(nullptr);
  EXPECT_EQ(u(), -1);
  // A name is enough to bring the sprite back after it was set to none.
  sprite->SetSpriteName("s1");
  EXPECT_EQ(u(), 1);

  auto skin = MakeAtlas("skin");
  sprite->SetAtlasAndSpriteFast(skin, skin->GetSprite("s3"));
  EXPECT_EQ(u(), 3);
  EXPECT_EQ(sprite->GetMaterial(), skin->spriteMaterial);
  sprite->SetAtlasAndSpriteFast(nullptr, skin->GetSprite("s3"));
  EXPECT_EQ(u(), -1);
  sprite->SetAtlas(std::make_shared<UIAtlas>());  // without sprites
  EXPECT_EQ(u(), -1);
}

TEST(Sprite, pivotLeavesThePaddingOutside) {
  Stage stage;
  auto sprite = stage.AddSprite(stage.AddPanel("panel"), "padded");  // left 0.25, right 0.1, above 0.5
  // Left, middle and right, then top, middle and bottom; the middle is the mean of the two ends.
  // The pivots count row by row, so pivot 5 takes x[2] and y[1], the right edge at half height.
  constexpr std::array x{0.25, (-1 - 0.1 + 0.25) / 2, -1.1}, y{-0.5, (1 - 0.5) / 2, 1.0};
  for (int pivot = 0; pivot < 9; ++pivot) {
    sprite->pivot = UIWidget::Pivot(pivot);
    EXPECT_EQ(sprite->PivotOffset(), (Vec2{x[size_t(pivot % 3)], y[size_t(pivot / 3)]})) << pivot;
  }
}

TEST(Sprite, pixelPerfect) {
  Stage stage;
  auto panel = stage.AddPanel("panel");
  struct Case {
    const char* sprite;
    UIWidget::Pivot pivot;
    double pixelSize;
    Vec3 place, expectedPlace;
    Vec2 expectedSize;
  } cases[] = {
      {"s0",     UIWidget::Center,  1,      {10.4, 10.6, 0.2}, {10, 11, 0},   {16, 8}}, // even sides
      {"s0",     UIWidget::Center,  0.875,  {10.4, 10.6},      {10, 10.5, 0}, {14, 7}}, // odd height
      {"s0",     UIWidget::TopLeft, 0.875,  {10.4, 10.6},      {10, 11, 0},   {14, 7}},
      {"padded", UIWidget::Center,  0.8125, {10.4, 10.6},      {10, 10.5, 0}, {13, 6}}, // 18 x 9 with its padding
  };
  for (auto& c : cases) {
    stage.atlas->pixelSize = c.pixelSize;
    // The size of 3 x 3 fits none of the cases, so the expected one must come from the atlas.
    auto sprite = stage.AddSprite(panel, c.sprite, c.place, {3, 3});
    sprite->pivot = c.pivot;
    sprite->MakePixelPerfect();
    Vec3 size = sprite->object()->localScale();
    EXPECT_EQ((Vec2{size.x, size.y}), c.expectedSize) << c.sprite;
    // An odd side puts its center on half a pixel so that the edges fall on whole ones. The
    // padding counts too: "padded" is 13 wide, but 18 with its padding, and so x is 10 and not
    // 10.5.
    EXPECT_EQ(sprite->object()->localPosition(), c.expectedPlace) << c.sprite;
  }
}

TEST(FilledSprite, showsAShare) {
  Stage stage;
  auto panel = stage.AddPanel("panel");
  auto object = Object::create("timer", panel->object());
  object->setLocalScale({100, 40, 1});
  auto sprite = object->add<UIFilledSprite>();
  sprite->SetAtlas(stage.atlas);
  struct Case {
    float amount;
    bool vertical;
    std::vector<std::array<int, 4>> boxes;
  } cases[] = {
      {1,     true,  {{-50, -20, 50, 20}} },
      {0.25f, true,  {{-50, -20, 50, -10}}},
      {0.25f, false, {{-50, -20, -25, 20}}},
      {0,     false, {}                   },
      {2,     true,  {{-50, -20, 50, 20}} },
  };
  // The fill grows from the bottom or from the left: a quarter of 40 ends at -10, a quarter of 100
  // at -25. An amount of 2 shows no more than 1, and 0 leaves no visible quad.
  for (auto& c : cases) {
    sprite->fillAmount = c.amount;
    sprite->vertical = c.vertical;
    stage.game.run(0.04);
    std::vector<std::array<int, 4>> boxes;
    for (auto& q : Drawn()) boxes.push_back({q.left, q.bottom, q.right, q.top});
    EXPECT_EQ(boxes, c.boxes) << c.amount;
  }
}
