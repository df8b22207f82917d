#include "stage/loading/rules/slot_picture.h"

#include "tests/support/test.h"

// Cards of live themes are drawn finer than the place of a card in a play, and their signatures are wide.
TEST(SlotPicture, whatIsFinerLiesWholeInItsPlace) {
  constexpr Color32 red{200, 0, 0, 255}, blue{0, 0, 200, 255}, clear{0, 0, 0, 0};
  struct Case {
    const char* name;
    int width, height;
    std::vector<Color32> expected;  // in a place of 2 x 2; none: as it was
  } cases[] = {
      {"as large as its place", 2, 2, {red, blue, red, blue}},
      {"a little larger",       3, 3, {}                    },
      {"twice as fine",         4, 4, {red, blue, red, blue}},
      {"four times as fine",    8, 8, {red, blue, red, blue}},
  };
  for (auto& c : cases) {
    SCOPED_TRACE(c.name);
    SlotPicture picture{c.width, c.height, {}};
    for (int i = 0; i < c.width * c.height; ++i) picture.pixels.push_back(i % c.width < c.width / 2 ? red : blue);
    auto fitted = ForSlot(picture, 2, 2);
    EXPECT_EQ(fitted.pixels, c.expected.empty() ? picture.pixels : c.expected);
  }
  auto sign = ForSlot({8, 2, std::vector<Color32>(16, red)}, 4, 4);
  EXPECT_EQ(sign.pixels[0], clear);
  EXPECT_EQ(sign.pixels[5], red);
  EXPECT_EQ(sign.pixels[15], clear);
}
