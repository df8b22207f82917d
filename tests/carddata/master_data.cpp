#include "carddata/master/card_control.h"
#include "carddata/master/select_card_control.h"
#include "net/time_control.h"
#include "tests/support/demo_tables.h"
#include "tests/support/test.h"

// The tables of cards, as the demo's world fills them.

namespace {

struct MasterData : testing::Test {
  Headless game;
  standin::Server server{{.content = DemoTables::folder()}};
  DemoTables tables{server};
};

}  // namespace

TEST_F(MasterData, cardsKnowWhatTheyBelongTo) {
  auto card = CardControl::Find(802001);
  ASSERT_TRUE(card && card->Theme && card->Group && card->ThemeType);
  EXPECT_EQ(card->Theme->Code(), 802);
  EXPECT_EQ(card->Group->Code(), 1);
  EXPECT_FALSE(card->IsMaterial() || card->IsPrism());
  auto material = CardControl::Find(3);
  ASSERT_TRUE(material);
  EXPECT_TRUE(material->IsMaterial());
  EXPECT_FALSE(CardControl::Find(-1));
  for (auto& each : CardControl::FindToCardList(1)) EXPECT_EQ(each->Group->Code(), 1);
  for (auto& each : CardControl::FindThemeToCardList(802)) EXPECT_EQ(each->Theme->Code(), 802);
}

TEST_F(MasterData, framesHaveAFileForEachSize) {
  auto type = ThemeTypeControl::Find(1);
  ASSERT_TRUE(type);
  std::set<std::string> files, addresses;
  using enum ThemeTypeControl::TYPE;
  for (auto size : {Large, Small, Collection, Zoom})
    for (int grade = 0; grade < 5; ++grade) {
      auto path = type->GetGradeImagePath(CardGrade(grade), size);
      ASSERT_TRUE(path);
      files.insert(path->FilePath());
      addresses.insert(path->Url());
    }
  EXPECT_EQ(files.size(), 20);
  EXPECT_EQ(addresses.size(), 20);
  EXPECT_FALSE(type->GetGradeImagePath(CardGrade::NON, Large));
}

TEST_F(MasterData, ticketsByGradeAndPeriod) {
  constexpr std::pair<int32_t, CardGrade> grades[] = {
      {0,  CardGrade::R},
      {7,  CardGrade::C},
      {13, CardGrade::B},
      {1,  CardGrade::S},
      {2,  CardGrade::A},
      {3,  CardGrade::B},
      {4,  CardGrade::C}
  };
  for (auto& [code, grade] : grades) {
    auto ticket = SelectCardControl::Find(PaymentCategory::SELECT_CARD, code);
    ASSERT_TRUE(ticket) << code;
    EXPECT_EQ(ticket->Grade(), int16_t(grade));
    EXPECT_FALSE(ticket->CardList.empty());
  }
}
