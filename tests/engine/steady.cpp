/*
 * Builds a screen of masked, laid out rows with buttons, icons and labels, then compares the
 * number of allocations before and after a run of steps. The same screen is measured first without
 * a camera target and then with one, so the work without a picture is checked apart from the
 * drawing.
 */
#include "tests/support/allocations.h"
#include "tests/support/picture.h"
#include "tests/support/test.h"

// A full screen at rest, with and without its picture, asks for no memory.
TEST(Steady, screenOf500Elements) {
  Headless game;
  auto camera = Object::create("camera")->add<Camera>();
  auto canvas = Object::create("canvas");
  canvas->add<Canvas>()->camera = camera;
  auto column = picture("column", {}, {1000, 600}, canvas);
  column->add<Mask>();
  column->add<LayoutGroup>()->spacing = {0, 4};
  // Each row brings four objects, the row itself, a button, an icon and a text, which makes 125 *
  // 4 = 500.
  for (int i = 0; i < 125; ++i) {
    auto row = picture("row", {}, {900, 40}, column);
    row->add<CanvasGroup>()->alpha = 0.9f;
    auto button = picture("button", {-300, 0}, {100, 30}, row);
    button->add<Button>();
    button->get<Image>()->sprite = Resources::load<Sprite>("button");
    button->get<Image>()->kind = Image::Sliced;
    picture("icon", {-200, 0}, {30, 30}, row)->get<Image>()->fillAmount = 0.5f;
    auto text = Object::create("text", row, true);
    text->setSizeDelta({300, 40});
    text->add<Label>()->text = fmt::format("<b>row</b> {}", i);
  }
  for (bool drawn : {false, true}) {
    if (drawn) camera->target = Texture::target(1136, 640);
    // The first steps may allocate while layout, text and drawing are set up, also anew once there
    // is a target, so they are left out of the count.
    for (int i = 0; i < 3; ++i) game.step();
    auto before = allocations();
    for (int i = 0; i < (drawn ? 5 : 100); ++i) game.step();
    EXPECT_EQ(allocations(), before) << (drawn ? "drawn" : "collected");
  }
}
