#include "app/texts/loading_tips.h"

#include "data/records/text.h"
#include "data/storage.h"
#include "tests/support/test.h"

TEST(LoadingTips, noneTwiceBeforeAllWereShown) {
  Headless game;
  std::vector<Shared<LocaleData>> texts;
  for (int32_t i = 0; i < 16; ++i) {
    auto text = texts.emplace_back(std::make_shared<LocaleData>());
    text->code32 = 170103001 + i;
    text->enUS = text->koKR = std::to_string(i);
  }
  Storage<int32_t, LocaleData>::Open(texts, [](auto& text) { return text.code32; });
  auto different = [](int calls, auto next) {
    std::set<std::string> seen;
    for (int i = 0; i < calls; ++i) seen.insert(next());
    return seen.size();
  };
  using namespace ViewControl;
  for (int round = 0; round < 3; ++round) EXPECT_EQ(different(16, [] { return GetLoadingTip(); }), 16u);
  for (int round = 0; round < 3; ++round) EXPECT_EQ(different(3, [] { return GetLoadingTip(3); }), 3u);
  EXPECT_EQ(different(16, [] { return GetLoadingTip(20); }), 16u);
  EXPECT_EQ(GetLoadingTip(0), "");

  EXPECT_EQ(LoadingTipTerm(), 5);
  EXPECT_EQ(SelectMemberLoadingTipTerm(), 3);
  SetLoadingTipTerm(7);
  EXPECT_EQ(LoadingTipTerm(), 7);
  Storage<int32_t, LocaleData>::Close();
}
