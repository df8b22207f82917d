/*
 * Checks that an icon keeps its right edge 10 units to the left of centred letters when the text
 * changes.
 */
#include "ui/widgets/beside_text.h"

#include "tests/support/picture.h"

TEST(BesideText, standsBeforeTheLetters) {
  Headless game;
  auto button = picture("button", {}, {400, 60}), icon = picture("icon", {}, {30, 30}, button);
  auto text = Object::create("text", button, true)->add<Label>();
  text->object()->setSizeDelta({300, 60});
  icon->add<BesideText>()->text = text;
  for (auto word : {"Go", "Choose a song", "This is so long that it fills all of its rectangle and more lines"}) {
    text->text = word;
    game.step();
    // Letters count for at most the label's width of 300; then the icon's right edge is at -160
    // and its middle at -175.
    double letters = std::min(text->preferredWidth(), 300.0);
    EXPECT_NEAR(icon->anchoredPosition().x + 15, -letters / 2 - 10, 0.01) << word;
  }
}
