/*
 * Measures and draws labels in a game without a window. Some tests compare only heights, widths
 * and caret places; others step the game and examine the pixels of the screen, 1136 x 640, where
 * letters count as white from a red value above 128. Labels can be measured as soon as they are
 * made, but a change shows in the picture only after a step. Where two pictures are compared
 * whole, both come from the same label.
 */
#include <fstream>

#include "engine/gl.h"
#include "engine/glyphs.h"
#include "engine/lines.h"
#include "tests/support/picture.h"
#include "tests/support/test.h"

namespace {

Ref<Label> label(std::string text, double width, double height = 400) {
  auto made = Object::create("label", {}, true);
  made->setSizeDelta({width, height});
  auto l = made->add<Label>();
  l->text = std::move(text);
  return l;
}

// How many lines the text takes.
int lines(const Label& l) {
  // Divides the height of the whole text by that of a single "x" in the same label. The text is
  // swapped for the moment and put back, which is why the constness is cast away; the labels
  // passed here are not const themselves.
  double all = l.preferredHeight();
  auto& text = const_cast<Label&>(l).text;
  auto whole = std::exchange(text, "x");
  double one = l.preferredHeight();
  text = whole;
  // Rounded, because the quotient of two heights need not be exactly whole. An empty text is as
  // high as one line and gives 1.
  return int(std::lround(all / one));
}

}  // namespace

TEST(Text, breaksWhereItsScriptAllows) {
  Headless game;
  struct Case {
    const char* what;
    std::string text;
    double width;
    int expected;
  } cases[] = {
      {"nothing",                     "",                                      100, 1},
      {"at spaces",                   "aaa bbb ccc",                           60,  3},
      {"where it says so",            "a\nb\n\nc",                             400, 4},
      {"a word longer than the line", "aaaaaaaaaaaaaaaaaaaa",                  100, 3},
      {"Korean words stay whole",     "안녕하세요 여러분",                     130, 2},
      {"Japanese between characters", "落ちてくる音符に合わせて",              96,  3},
      {"no mark begins a line",       "音音音音。",                            100, 2},
      {"Thai",                        "เพลง เริ่ม",                              60,  2},
      {"tags take no room",           "<color=#FF0000>aaa</color> <b>bbb</b>", 400, 1},
  };
  for (auto& c : cases) EXPECT_EQ(lines(*label(c.text, c.width)), c.expected) << c.what;
  // Far too narrow for the text, so only the switch keeps it on one line.
  auto unwrapped = label("aaa bbb ccc", 20);
  unwrapped->wrap = false;
  EXPECT_EQ(lines(*unwrapped), 1);
}

// Screens cut texts by adding up letters; the drawn text must not be wider than they think.
TEST(Text, isAsWideAsItsLetters) {
  Headless game;
  auto font = Resources::load<Font>("default");
  // The first sample has pairs such as AV and To, which fonts often draw closer together. The sum
  // matches only if the label does not do that.
  for (std::u32string text : {U"Full combo, AV To", U"안녕하세요", U"ラブソング「夏」", U"เพลง"}) {
    double sum = 0;
    std::string bytes;
    for (char32_t c : text) {
      sum += font->advance(c, 26);
      // Zeros fill the array, so the bytes always end in one. Past ASCII the letter is written as
      // three bytes, which is right from U+0800 to U+FFFF, where the other samples lie: U+C548
      // becomes EC 95 88.
      char utf8[5] = {};
      if (c < 0x80)
        utf8[0] = char(c);
      else
        utf8[0] = char(0xE0 | c >> 12), utf8[1] = char(0x80 | (c >> 6 & 63)), utf8[2] = char(0x80 | (c & 63));
      bytes += utf8;
    }
    auto l = label(bytes, 1000);
    l->font = font, l->fontSize = 26;
    EXPECT_EQ(l->preferredWidth(), sum) << bytes;
    l->richText = false;
    l->bold = true;  // the same widths
    EXPECT_EQ(l->preferredWidth(), sum) << bytes;
  }
}

// Korean beside Latin letters: one line, equally heavy, whatever face the label names.
TEST(Text, scriptsStandTogether) {
  Headless game;
  auto l = label("", 1000);
  l->fontSize = 200;
  constexpr int width = 1136, height = 640;
  std::vector<Color32> pixels;
  auto show = [&](std::string text) {
    l->text = std::move(text);
    game.step();
    pixels = screenPicture()->pixels();
  };
  // Pixels lie row by row, so a place is y * 1136 + x.
  auto isWhite = [&](int x, int y) { return pixels[size_t(y * width + x)].r > 128; };
  for (auto name : {"Lato-Regular", "Lato-Bold", "Lato-BlackItalic"}) {
    l->font = Resources::load<Font>(name);
    show("lㅣ");  // both are one upright stroke
    std::vector<int> widths;
    // Walks along the middle row and gathers the widths of white runs. A white pixel after a dark
    // one opens a new run at 0, and each white pixel adds one: white at 5, 6 and 7 gives 3. It
    // starts at 1 because it looks at the pixel to the left, and relies on column 0 being dark, or
    // there would be no run to add to.
    for (int x = 1, y = height / 2; x < width; ++x) {
      if (!isWhite(x, y)) continue;
      if (!isWhite(x - 1, y)) widths.push_back(0);
      ++widths.back();
    }
    ASSERT_EQ(widths.size(), 2u) << name;
    // The two strokes come from different scripts and may differ by 15 percent of the first.
    EXPECT_NEAR(widths[1], widths[0], widths[0] * 0.15) << name;

    show("H");
    // Both start at the wrong end, so the first white pixel sets them.
    int lowest = height, highest = 0;
    for (int y = 0; y < height; ++y)
      for (int x = 0; x < width; ++x)
        if (isWhite(x, y)) lowest = std::min(lowest, y), highest = y;
    // The 1 accounts for the height of the last row itself: rows 300 to 339 have their middle at
    // (300 + 339 + 1) / 2 = 320.
    EXPECT_NEAR((lowest + highest + 1) / 2.0, height / 2.0, 1) << name;
  }
}

TEST(Text, tagsThatAreNoneStayText) {
  Headless game;
  auto width = [](std::string text) { return label(std::move(text), 1000)->preferredWidth(); };
  EXPECT_EQ(width("<b>x</b>"), [] {
    auto l = label("x", 1000);
    l->bold = true;
    return l->preferredWidth();
  }());
  // A tag that is not closed, or not known, is shown as it was typed and so takes up room.
  EXPECT_GT(width("<b>x"), width("x"));
  EXPECT_GT(width("<blink>x</blink>"), width("x"));
  EXPECT_EQ(width("<size=48>x</size>"), [] {
    auto l = label("x", 1000);
    l->fontSize = 48;
    return l->preferredWidth();
  }());
}

TEST(Text, bestFitStaysInItsBox) {
  Headless game;
  auto l = label("A line too long for its box", 200, 30);
  l->bestFit = true;
  l->wrap = false;
  picture("behind", {}, {200, 30})->get<Image>()->color = {0, 0, 0, 1};
  // The black picture was made after the label, so the label has to move in front of it to be
  // seen.
  l->object()->setSiblingIndex(-1);
  game.step();
  ASSERT_FALSE(game.draws().empty());
  // Goes through a PNG file and back, so the saved screenshot is checked along with the text.
  game.screenshot(Paths::cache() / "fit.png");
  std::ifstream file(Paths::cache() / "fit.png", std::ios::binary);
  std::string png{std::istreambuf_iterator<char>(file), {}};
  auto picture = Texture::decode(std::as_bytes(std::span(png)));
  ASSERT_TRUE(picture);
  auto pixels = picture->pixels();
  int inside = 0, outside = 0;
  for (int y = 0; y < picture->height; ++y)
    for (int x = 0; x < picture->width; ++x) {
      bool white = pixels[size_t(y * picture->width + x)].r > 128;
      // The box of 200 x 30 around the screen's middle, 568 and 320, reaches 100 and 15 to each
      // side; one pixel more is allowed for soft edges.
      bool within = std::abs(x - 568) <= 101 && std::abs(y - 320) <= 16;
      (within ? inside : outside) += white;
    }
  // Makes sure that letters were drawn at all, or an empty picture would pass.
  EXPECT_GT(inside, 100);
  EXPECT_EQ(outside, 0);
}

TEST(Text, bestFitShrinksBeforeItTearsAWord) {
  Headless game;
  for (bool fits : {false, true}) {
    auto l = label("Benachrichtigungen", 190, 80);
    l->fontSize = 28;
    l->bestFit = fits;
    // The word has 18 letters, so these are the places before its first and after its last. They
    // are equally high only if the word stays on one line, which it does when the label may
    // shrink.
    EXPECT_EQ(caretPlace(*l, 0).y == caretPlace(*l, 18).y, fits);
  }
}

TEST(Text, bestFitStopsWhereLettersCanStillBeRead) {
  Headless game;
  auto l = label("A line far too long for its box", 40, 20);
  l->wrap = false;
  auto shownAt = [&](double size, bool bestFit, double smallest) {
    l->fontSize = size, l->bestFit = bestFit, l->smallest = smallest;
    game.step();
    return screenPicture()->pixels();
  };
  // The box is far too small, so fitting goes down to the smallest size and stops, and the picture
  // equals one drawn at that size without fitting.
  EXPECT_EQ(shownAt(24, true, 16), shownAt(16, false, 16));
  EXPECT_EQ(shownAt(24, true, 20), shownAt(20, false, 16));
  // A size already below the smallest is left alone and not raised to it.
  EXPECT_EQ(shownAt(12, true, 16), shownAt(12, false, 16));
}

// As soon as it stands still, a text in an object that has grown looks like a larger one.
TEST(Text, isSharpInLargeObjects) {
  Headless game;
  auto l = label("W", 400, 100);  // letters stand whole units apart, so more of them would be wider
  l->align = Label::UpperLeft;
  auto shownAt = [&](double size, double scale) {
    l->fontSize = size;
    // The box shrinks as the scale grows, 200 x 50 at a scale of 2, so it covers the same 400 x
    // 100 on the screen and the letters start at the same corner.
    l->object()->setSizeDelta({400 / scale, 100 / scale});
    l->object()->setLocalScale({scale, scale, 1});
    game.run(0.1);
    return screenPicture()->pixels();
  };
  auto large = shownAt(36, 1);
  // 18 at twice the scale must match 36 pixel for pixel, which enlarged small letters would not.
  EXPECT_TRUE(shownAt(18, 2) == large);
  // Guards the comparison: a text that is really smaller has to look different.
  EXPECT_FALSE(shownAt(18, 1) == large);
}

// Letters come and go on shared pages. A text whose page was given to others in the meantime looks as it did before.
TEST(Text, survivesTheReuseOfItsPage) {
  Headless game;
  auto text = label("Combo 콤보", 300);
  text->outline = {1, 0, 0};
  game.step();
  auto before = screenPicture()->pixels();
  // The page's edition changes when its room is given to other letters, which the loop below waits
  // for.
  auto edition = Glyphs::edition(0);

  // A hidden text no longer needs its letters, so their page may be reused.
  text->object()->setActive(false);
  auto others = label("", 1136, 640);
  others->fontSize = 180;
  // Shows 15 new Korean syllables a step in large type until the page is given away. It gives up
  // after 2000 syllables, or 134 rounds.
  for (char32_t first = 0xAC00; Glyphs::edition(0) == edition && first < 0xAC00 + 2000; first += 15) {
    others->text.clear();
    for (char32_t c = first; c < first + 15; ++c)
      others->text += {char(0xE0 | c >> 12), char(0x80 | (c >> 6 & 63)), char(0x80 | (c & 63))};
    game.step();
  }
  // Tells whether the loop ended because the page was reused; without that the last comparison
  // would prove nothing.
  EXPECT_NE(Glyphs::edition(0), edition);

  others->object()->setActive(false);
  text->object()->setActive(true);
  // The text comes back with the same words and has to fetch its letters anew.
  game.step();
  EXPECT_EQ(screenPicture()->pixels(), before);
}
