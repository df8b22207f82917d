/*
 * Checks helpers that place and size interface elements and hand sprites and colours to graphics.
 * Places are compared as the area an element covers in its parent, so the expected numbers are the
 * same for different pivots. Placing, sizing and sprite helpers are also called with null, which
 * they must accept.
 */
#include "ui/ui_extension.h"

#include "tests/support/test.h"

using namespace UIExtension;

namespace {

constexpr Vec2 pivots[] = {
    {0,   0   },
    {0.5, 0.5 },
    {1,   0.25}
};

Ref<Object> element(Vec2 pivot) {  // 100 x 40 on the screen's middle
  auto made = Object::create("Panel", {}, true);
  made->setPivot(pivot);
  made->setSizeDelta({100, 40});
  // The z of 9 is there to show that placing in the plane leaves the depth alone.
  made->setLocalPosition({0, 0, 9});
  return made;
}

Rect area(Element element) {  // in its parent
  auto rect = element->rect();
  auto at = element->localPosition();
  // rect() counts from the pivot, so adding the position gives parent coordinates: with pivot (1,
  // 0.25) at 0, 0 the lower left corner is -100, -10. Scale is not applied.
  return {at.x + rect.x, at.y + rect.y, rect.width, rect.height};
}

}  // namespace

TEST(UIExtension, putsEdgesAndCornersAtAPoint) {
  Headless game;
  using Point = void (*)(Element, Vec2);
  struct Case {
    std::string_view name;
    // SetLeftPosition and its like also have an overload for a number; this type picks the one for
    // a point.
    Point put;
    // A single edge is placed by its middle: for the top, x is 10 - 50 = -40 and y is 20 - 40 =
    // -20.
    Vec2 corner;  // lower left, for the point (10, 20)
  } cases[] = {
      {"left bottom",  SetLeftBottomPosition,  {10, 20}  },
      {"left top",     SetLeftTopPosition,     {10, -20} },
      {"right bottom", SetRightBottomPosition, {-90, 20} },
      {"right top",    SetRightTopPosition,    {-90, -20}},
      {"left",         SetLeftPosition,        {10, 0}   },
      {"right",        SetRightPosition,       {-90, 0}  },
      {"top",          SetTopPosition,         {-40, -20}},
      {"bottom",       SetBottomPosition,      {-40, 20} },
  };
  for (auto pivot : pivots) {
    for (auto& c : cases) {
      SCOPED_TRACE(fmt::format("{}, pivot {}", c.name, pivot.x));
      auto panel = element(pivot);
      c.put(panel, {10, 20});
      auto placed = area(panel);
      EXPECT_NEAR(placed.x, c.corner.x, 1e-9);
      EXPECT_NEAR(placed.y, c.corner.y, 1e-9);
      EXPECT_EQ(panel->localPosition().z, 9);
      c.put(nullptr, {});
    }
    auto panel = element(pivot);
    // A number moves the element along one axis, so the left edge must still be at 7 after the top
    // has moved.
    SetLeftPosition(panel, 7.0);
    SetTopPosition(panel, 3.0);
    EXPECT_NEAR(area(panel).xMin(), 7, 1e-9);
    EXPECT_NEAR(area(panel).yMax(), 3, 1e-9);
    SetRightPosition(panel, 7.0);
    SetBottomPosition(panel, 3.0);
    EXPECT_NEAR(area(panel).xMax(), 7, 1e-9);
    EXPECT_NEAR(area(panel).yMin(), 3, 1e-9);
  }
}

TEST(UIExtension, resizesAroundThePivot) {
  Headless game;
  auto parent = Object::create("Parent", {}, true);
  parent->setSizeDelta({400, 300});
  for (bool stretched : {false, true})
    for (auto pivot : pivots) {
      auto panel = Object::create("Panel", parent, true);
      panel->setPivot(pivot);
      // With stretched anchors the size is the parent's plus sizeDelta, so a width of 130 in a
      // parent of 400 needs a delta of -270.
      if (stretched) panel->setAnchorMin({0, 0}), panel->setAnchorMax({1, 1});
      auto before = panel->localPosition();
      SetSize(panel, {120, 50});
      SetWidth(panel, 130);
      EXPECT_EQ(GetSize(panel), Vec2(130, 50));
      EXPECT_NEAR(panel->localPosition().x, before.x, 1e-9);
      EXPECT_NEAR(panel->localPosition().y, before.y, 1e-9);
    }
  SetSize(nullptr, 1, 1);
  EXPECT_EQ(GetHeight(nullptr), 0);
}

TEST(UIExtension, centresTwoElementsSideBySide) {
  Headless game;
  auto left = element({0.5, 0.5}), right = element({0.5, 0.5});
  right->setLocalScale({0.5, 0.5, 1});
  auto row = CalculateCenterLeftRight(left, right, 10);
  // The row is 100 + 10 + 50 = 160 wide and runs from -80 to 80. posA is the right edge of the
  // left element, posB the left edge of the right one.
  EXPECT_EQ(row.posA, 20);
  EXPECT_EQ(row.posB, 30);
}

TEST(UIExtension, graphicsTakeSprites) {
  Headless game;
  auto sprite = std::make_shared<Sprite>();
  sprite->rect = {10, 20, 40, 50};
  EXPECT_EQ(GetUVRect(*sprite), (Rect{10, 20, 40, 50}));
  sprite->texture = Texture::create(100, 200);
  EXPECT_EQ(GetUVRect(*sprite), (Rect{0.1, 0.1, 0.4, 0.25}));
  // In pixels 40 - 1 - 4 = 35 of 100 and 50 - 2 - 6 = 42 of 200 are left, hence 0.35 and 0.21.
  SpriteCache entry(sprite, {1, 2, 3, 4});  // left and below 1 and 2, right and above 4 and 6
  EXPECT_EQ(entry.uvRect, (Rect{0.11, 0.11, 0.35, 0.21}));

  auto image = CreateUIObject<Image>("Image", nullptr,
                                     {
                                         {5,  6 },
                                         {70, 80}
  });
  auto raw = CreateUIObject<RawImage>("Raw", image);
  auto label = CreateUIObject<Label>("Label", image);
  EXPECT_EQ(image->object()->anchoredPosition(), Vec2(5, 6));
  EXPECT_EQ(GetSize(image), Vec2(70, 80));
  EXPECT_EQ(GetSize(raw), Vec2());
  EXPECT_TRUE(TrySetSprite(image, entry) && TrySetSprite(raw, entry));
  EXPECT_FALSE(TrySetSprite(label, entry) || TrySetSprite(nullptr, entry));
  EXPECT_FALSE(TrySetSprite(image, {}) || TrySetSprite(raw, {}));  // they keep what they show
  EXPECT_EQ(image->sprite, sprite);
  EXPECT_EQ(raw->texture, sprite->texture);
  EXPECT_EQ(raw->uvRect, entry.uvRect);

  image->color = {0.1f, 0.2f, 0.3f, 0.5f};
  SetAlpha(image, 0.25f);
  SetRedBlue(image, 1, 0);
  EXPECT_EQ(image->color, Color(1, 0.2f, 0, 0.25f));
  // The alpha, left out here, becomes 1 and doesn't stay at 0.25.
  SetRGB(image, 0, 0, 0);
  EXPECT_EQ(image->color, Color(0, 0, 0, 1));
}
