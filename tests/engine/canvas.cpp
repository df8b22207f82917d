/*
 * Draws coloured rectangles, reads back the pixel at a place, and asks graphicAt() what a touch
 * there would reach. Most tests do both, because what is seen and what is touched must agree on
 * order, masks and distance. Colours::at() steps the game before it looks, so changes made just
 * before are in the picture; graphicAt() alone does not step.
 */
#include "engine/canvas.h"

#include "engine/gl.h"
#include "tests/support/picture.h"
#include "tests/support/test.h"

namespace {

// Pictures in three basic colours, and which of them is seen at a place, counted from the screen's middle.
struct Colours {
  Headless game;

  Ref<Object> add(std::string_view name, Vec2 middle, Vec2 size, Ref<Object> parent = {}) {
    auto made = picture(name, middle, size, parent);
    // The name chooses the colour, and a name other than red or green gives blue.
    made->get<Image>()->color = name == "red" ? Color(1, 0, 0) : name == "green" ? Color(0, 1, 0) : Color(0, 0, 1);
    return made;
  }
  Color32 at(Vec2 place) {
    game.step();
    auto seen = screenPicture();
    Vec2 pixel = screenMiddle + place;
    // Pixels lie row by row, so a place is y times the width plus x.
    return seen ? seen->pixels()[size_t(pixel.y) * size_t(seen->width) + size_t(pixel.x)] : Color32{};
  }
};

constexpr Color32 black{0, 0, 0, 255}, red{255, 0, 0, 255}, green{0, 255, 0, 255}, blue{0, 0, 255, 255};

}  // namespace

TEST(Canvas, laterSiblingsAndHigherCanvasesCoverOthers) {
  Colours c;
  auto low = c.add("red", {}, {100, 100}), high = c.add("green", {}, {100, 100});
  EXPECT_EQ(c.at({}), green);
  high->setSiblingIndex(0);
  EXPECT_EQ(c.at({}), red);
  EXPECT_EQ(graphicAt(screenMiddle)->object(), low);
  auto notice = Object::create("notices", {}, true);
  notice->add<Canvas>()->sortingOrder = 1000;
  auto shown = c.add("blue", {}, {50, 50}, notice);
  // As the first sibling the notice would be covered; its sorting order has to outweigh that.
  notice->setSiblingIndex(0);
  EXPECT_EQ(c.at({}), blue);
  EXPECT_EQ(graphicAt(screenMiddle)->object(), shown);
}

TEST(Canvas, masksCutWhatIsSeenAndTouched) {
  Colours c;
  auto window = Object::create("window", {}, true);
  window->setSizeDelta({100, 100});
  window->add<Mask>();
  // The picture reaches from -10 to 90 but the window ends at 50, so 45 is seen and 55 is cut off.
  auto inside = c.add("red", {40, 0}, {100, 100}, window);
  EXPECT_EQ(c.at({45, 0}), red);
  EXPECT_EQ(c.at({55, 0}), black);
  EXPECT_EQ(graphicAt(screenMiddle + Vec2{45, 0})->object(), inside);
  EXPECT_FALSE(graphicAt(screenMiddle + Vec2{55, 0}));
  window->setLocalRotation(Quat::degrees({0, 0, 45}));  // its corner now lies above the middle
  EXPECT_EQ(c.at({0, 60}), red);
  // The turned window is a diamond with corners 70.7 from the middle. At (40, 45) the picture
  // would still reach, but 40 + 45 is more than 70.7, so the mask has to turn with its object.
  EXPECT_EQ(c.at({40, 45}), black);
}

TEST(Canvas, groupsFadeAndCloseTheirTree) {
  Colours c;
  auto group = Object::create("group", {}, true);
  group->add<CanvasGroup>()->alpha = 0.5f;
  auto inner = Object::create("inner", group, true);
  inner->add<CanvasGroup>()->alpha = 0.5f;
  c.add("red", {}, {100, 100}, inner);
  // The alphas multiply: 0.5 * 0.5 of 255 is about 64.
  EXPECT_NEAR(c.at({}).r, 64, 2);
  EXPECT_TRUE(graphicAt(screenMiddle));
  group->get<CanvasGroup>()->touchable = false;
  // The outer group closes what lies in the inner one as well.
  EXPECT_FALSE(graphicAt(screenMiddle));
}

TEST(Canvas, whatIsMovedAwayIsNeitherDrawnNorTouched) {
  Colours c;
  auto hidden = c.add("red", {}, {100, 100});
  c.game.step();
  // Other things may be drawn too, so the test compares counts.
  size_t shown = c.game.draws().size();
  hidden->setAnchoredPosition({0, 1100000});
  c.game.step();
  EXPECT_EQ(c.game.draws().size(), shown - 1);
  EXPECT_FALSE(graphicAt(screenMiddle));
}

// A screen keeps 1136 x 640 units in view, whatever its shape.
TEST(Canvas, extendsToTheScreensShape) {
  // The smaller of the two scales wins. For 2340 x 1080 that is 1080 / 640 = 1.6875, and 2340 /
  // 1.6875 gives 1386.667 units of width; for 2048 x 1536 the width decides and the height grows
  // to 852.
  struct Case {
    int width, height;
    Rect expected;
  } cases[] = {
      {1136, 640,  {-568, -320, 1136, 640}        },
      {2340, 1080, {-693.333, -320, 1386.667, 640}},
      {2048, 1536, {-568, -426, 1136, 852}        },
  };
  Headless game;
  auto canvas = Object::create("canvas", {}, true);
  canvas->add<Canvas>();
  for (auto& c : cases) {
    game.setScreen(c.width, c.height);
    game.step();
    Rect r = canvas->rect();
    EXPECT_NEAR(r.x, c.expected.x, 0.01) << c.width;
    EXPECT_NEAR(r.y, c.expected.y, 0.01) << c.width;
    EXPECT_NEAR(r.width, c.expected.width, 0.01) << c.width;
    EXPECT_NEAR(r.height, c.expected.height, 0.01) << c.width;
    EXPECT_NEAR(canvas->position().x, 0, 1e-9);
    EXPECT_NEAR(canvas->position().y, 0, 1e-9);
  }
}
