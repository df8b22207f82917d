#include "app/texts/title_order.h"

#include <random>

#include "tests/support/test.h"

TEST(TitleOrder, theSameOnEveryMachine) {
  const char* inOrder[] = {"\"...\"",    "🎵",       "1000 Nights", "7th Sky",  "Äther", "aurora", "\"Blue\" Whale",
                           "blue whale", "Ｃｉｔｙ", "Straße",      "Strasse2", "zebra", "あめ",   "ア-ト",
                           "ｱｰﾄ2",       "가을",     "나비",        "하늘",     "上海"};
  std::vector<std::string> shuffled(std::begin(inOrder), std::end(inOrder));
  std::ranges::shuffle(shuffled, std::mt19937(1));
  std::ranges::sort(shuffled, CompareTitles);
  for (size_t i = 0; i < shuffled.size(); i++) EXPECT_EQ(shuffled[i], inOrder[i]) << i;
}
