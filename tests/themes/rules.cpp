#include "tests/support/test.h"
#include "themes/rules/new_marks.h"
#include "themes/rules/page_places.h"
#include "themes/rules/preview_places.h"

TEST(NewLiveThemeCards, theFirstUnseenOne) {
  using Codes = std::vector<int16_t>;
  struct Case {
    Codes owned, seen, marked;
  } cases[] = {
      {{4, 7},    {},     {4, 7}}, // a device that knows nothing yet
      {{4, 7},    {4, 7}, {}    },
      {{9, 4, 8}, {4},    {9}   }, // two came from another device
      {{},        {4},    {}    },
  };
  for (auto& c : cases) EXPECT_EQ(NewLiveThemeCards(c.owned, c.seen), c.marked);
}

TEST(PagePlaces, cardsFillThePage) {
  constexpr Vec2 page{480, 386}, card{132, 187};
  for (size_t count = 0; count <= 14; ++count) {
    auto [scale, places] = PlacesOnPage(count, page, card);
    ASSERT_EQ(places.size(), count);
    for (size_t i = 0; i < count; ++i) {
      EXPECT_LE(std::abs(places[i].x) + card.x * scale / 2, page.x / 2 + 0.01) << count;
      EXPECT_LE(std::abs(places[i].y) + card.y * scale / 2, page.y / 2 + 0.01) << count;
      for (size_t k = 0; k < i; ++k)
        EXPECT_TRUE(std::abs(places[i].x - places[k].x) >= card.x * scale ||
                    std::abs(places[i].y - places[k].y) >= card.y * scale)
            << count << ": " << k << " lies on " << i;
    }
    if (count > 0) EXPECT_GE(card.x * scale, 44) << count << " can't be touched";
  }
}

// By how many cards there are: where the first and the last one stand.
TEST(PreviewPlaces, ofDecks) {
  struct Case {
    int32_t count;
    bool hasSummary;
    Vec2 first, last;
  } cases[] = {
      {1,  false, {0, 0},        {0, 0}       },
      {2,  false, {-42.5, -50},  {42.5, -50}  },
      {3,  false, {-85, -50},    {85, -50}    },
      {3,  true,  {-95, -50},    {95, -50}    },
      {4,  true,  {-143.5, -50}, {143.5, -50} },
      {5,  false, {-170, -50},   {170, -50}   },
      {6,  true,  {-212.5, 0},   {212.5, 0}   },
      {7,  false, {-127.5, 0},   {85, -116}   },
      {8,  false, {-127.5, 0},   {127.5, -116}},
      {9,  false, {-170, 0},     {127.5, -116}},
      {10, false, {-170, 0},     {170, -116}  },
      {11, false, {-212.5, 0},   {170, -116}  },
      {12, false, {-212.5, 0},   {212.5, -116}},
      {13, false, {-257.5, 0},   {210, -116}  },
      {14, false, {-257.5, 0},   {252.5, -116}},
  };
  for (auto& c : cases) {
    auto at = [&](int32_t card) { return PreviewPlace(card, c.count, c.hasSummary, {85, -116}); };
    EXPECT_EQ(at(0), c.first) << c.count;
    EXPECT_EQ(at(c.count - 1), c.last) << c.count;
  }
}
