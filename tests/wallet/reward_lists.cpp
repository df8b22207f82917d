#include "app/popups/popup.h"
#include "tests/support/log_lines.h"
#include "tests/support/signed_in_game.h"
#include "wallet/rewards/provide_control.h"
#include "wallet/rewards/rules/card_pack_look.h"
#include "wallet/user_wallet.h"

namespace {

using enum PaymentCategory;

RecentProvide reward(std::string tag, PaymentCategory item, int32_t quantity, Json context = {}) {
  RecentProvide made;
  made.tag = std::move(tag);
  made.item = item;
  made.quantity = quantity;
  made.context = std::move(context);
  return made;
}

}  // namespace

TEST(RewardLists, looksOfPacks) {
  struct Case {
    CardPackLook look, expected;
  } cases[] = {
      {LookOfNormalPack(10), {801, "Normal10"}},
      {LookOfNormalPack(3), {1200, "Normal"}},
      {LookOfPremiumPack(LIMITED_CARD_PACK_PREMIUM_30, 30), {757, "Premium30"}},
      {LookOfPremiumPack(CARD_PACK_PREMIUM_5, 5), {803, "Premium5"}},
      {LookOfPrismPack(LIMITED_PRISM_CARD_PACK_PREMIUM, 1), {758, "LE_Prism_1"}},
      {LookOfPrismPack(CARD_PACK_PRISM, 7), {-1, ""}},
      {LookOfSpecialPack(CardGrade::S), {753, "Card_1_S"}},
      {LookOfSpecialPack(std::nullopt), {753, "Card_1"}},
  };
  for (auto& c : cases) EXPECT_EQ(c.look, c.expected) << c.expected.name;
}

TEST(RewardLists, areSortedByTagAndKind) {
  SignedInGame game;
  std::vector<RecentProvide> rewards{reward("clearReward", FREE_RHYTHM_POINT, 100),
                                     reward("burningTime", FREE_RHYTHM_POINT, 50),
                                     reward("clearReward", DIAMOND, 3),
                                     reward("clearReward", MEMBERSHIP, 1),
                                     reward("clearReward", RANDOM_BOX, 1),
                                     reward("clearReward", PaymentCategory(105), 1),
                                     reward("clearReward", CARD_PACK_NORMAL, 5),
                                     reward("clearReward", PROFILE, 1, "no list"),
                                     reward("clearReward", EVENT_SELECT_CARD, INT32_MAX)};
  auto list = ProvideControl::CreateList(rewards);
  ProvideControl::Clear();
  LogLines log;
  ProvideControl::AddRewards(list, "clearReward");
  ProvideControl::AddRewards(list, "burningTime");
  EXPECT_EQ(std::ranges::count_if(log.lines, [](auto& line) { return line.find("unknown kind") != line.npos; }), 1);
  EXPECT_EQ(ProvideControl::AddResultRhythmPoint("burningTime", "clearReward"), 50);
  auto sum = ProvideControl::FindProvide("clearReward");
  ASSERT_TRUE(sum);
  EXPECT_EQ(sum->FreeRhythmPoint, 100);
  EXPECT_EQ(sum->BurningTimeBonusRhythmPoint, 50);
  EXPECT_EQ(sum->PaidDiamond, 3);
  EXPECT_TRUE(sum->CardPack.empty() && sum->NormalCardSheet.empty() && sum->ProfileSheet.empty());
  EXPECT_EQ(sum->EventSelectCardList.size(), 100u) << "the player is asked about each";
  EXPECT_FALSE(ProvideControl::FindProvide("all"));

  ProvideControl::Clear();
  ProvideControl::AddRewards(list, "");
  EXPECT_EQ(ProvideControl::FindProvide("all")->FreeRhythmPoint, 150);
}

// Packs with a picture are opened one by one; the cards of the others lie on one sheet.
TEST(RewardLists, cardsArePacksOrSheets) {
  SignedInGame game;
  auto cards = [](int first, int cardID, int count) {
    Json::Array list;
    for (int i = 0; i < count; ++i)
      list.push_back(Json::Object{
          {"objectID", first + i},
          {"cardID",   cardID   },
          {"grade",    3        }
      });
    return Json(list);
  };
  auto list = ProvideControl::CreateList(
      {reward("", CARD_PACK_NORMAL, 1, cards(1, 1, 1)),  // has a picture
       reward("", CARD_PACK_NORMAL, 1, cards(2, 1, 1)), reward("", CARD_PACK_PRISM, 7, cards(10, 1, 7)),  // has none
       reward("", CARD_PACK_PRISM_5, 7, cards(20, 1, 7)), reward("", CARD_PACK_SPECIAL, 2, cards(30, 1, 2)),
       reward("", CARD_PACK_1_R, 1, cards(40, 1, 1)), reward("", CARD_PACK_MATERIAL, 2, cards(50, 5, 2)),
       reward("", CARD_PACK_MATERIAL, 3, cards(60, 5, 3)), reward("", CARD_PACK_MATERIAL, 1, cards(70, 6, 1))});
  ProvideControl::Clear();
  ProvideControl::AddRewards(list, "");
  auto sum = ProvideControl::FindProvide("all");
  ASSERT_TRUE(sum);
  EXPECT_EQ(sum->CardPack.size(), 2u);
  ASSERT_EQ(sum->PremiumCardSheet.size(), 1u);
  EXPECT_EQ(sum->PremiumCardSheet[0].CardItems.size(), 14u);
  EXPECT_EQ(sum->PremiumCardSheet[0].PaymentCat, CARD_PACK_PRISM) << "as the first";
  ASSERT_EQ(sum->SpecialCardSheet.size(), 1u);
  EXPECT_EQ(sum->SpecialCardSheet[0].CardItems.size(), 3u);
  EXPECT_EQ(sum->SpecialCardSheet[0].CardRawProductName, "Card_1_S");
  EXPECT_EQ(sum->GetAllCardItems().size(), 19u);
  EXPECT_EQ(sum->MaterialCardSheet.size(), 2u) << "one for each kind of card";
  EXPECT_EQ(sum->MaterialCardInfoSheet[5].count, 5);
  EXPECT_EQ(sum->MaterialCard, 1);
}

// Diamonds in place of something are this player's, also when nobody has shown them yet.
TEST(RewardLists, nothingIsLeftForTheNextPlayer) {
  SignedInGame game;
  ProvideControl::AddDuplicateProfileCodes({1});
  ProvideControl::AddRewards(ProvideControl::CreateList({reward("duplicateItemReward", FREE_DIAMOND, 10)}), "");
  ASSERT_EQ(ProvideControl::DuplicateRewardQuantity(), 10);
  game.signIn();
  EXPECT_EQ(ProvideControl::DuplicateRewardQuantity(), 0);
  EXPECT_TRUE(ProvideControl::DuplicateRewardString().empty());
}

// What the player had already is shown, and its diamonds come at the end of all popups.
TEST(RewardLists, duplicatesBecomeDiamonds) {
  SignedInGame game;
  int32_t before = UserControl::Diamond();
  ProvideControl::Clear();
  ProvideControl::AddDuplicateProfileCodes({1});
  ProvideControl::AddRewards(
      ProvideControl::CreateList({reward("x", FREE_DIAMOND, 5), reward("duplicateItemReward", FREE_DIAMOND, 10)}), "");
  int closed = 0;
  ProvideControl::Open({.btnOkText = "OK"}, [&](bool isUsed) { closed += isUsed ? 100 : 1; }, "");
  std::vector<int32_t> balances;
  game.runUntil([&] {
    if (auto popup = Popup::Focused(); popup && popup->btnOk && popup->btnOk.Interactable()) {
      balances.push_back(UserControl::Diamond() - before);
      popup->OnOk();
    }
    return closed > 0;
  });
  EXPECT_EQ(closed, 1);
  EXPECT_EQ(UserControl::Diamond(), before + 15);
  EXPECT_EQ(balances.back(), 5) << "while the last popup tells of the duplicates";
}
