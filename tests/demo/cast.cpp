#include "tools/demo/cast.h"

#include "tests/support/test.h"
#include "tools/demo/names.h"

TEST(DemoCast, everyTitleHasItsScene) {
  demo::World world({});
  std::set<std::string> titles;
  for (int i = 0; i < 2000; i++) titles.insert(demo::inventTitle(world).english);
  EXPECT_EQ(titles.size(), 132u);
  for (auto& title : titles) EXPECT_NO_THROW(demo::Scene{title});
  EXPECT_THROW(demo::Scene{"Blue Nothing"}, std::invalid_argument);
}

TEST(DemoCast, aFaceReturnsWithOtherHair) {
  constexpr int heroine = 1, later = heroine + 24;
  const demo::Area hair{250, 200, 20, 20}, cheek{330, 540, 12, 12};
  auto colorAt = [](int artist, demo::Area area) { return demo::colorOf(demo::singerIn(artist, area)); };
  EXPECT_NE(colorAt(heroine, hair), colorAt(later, hair));
  EXPECT_EQ(colorAt(heroine, cheek), colorAt(later, cheek));
}
