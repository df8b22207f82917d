#include "stage/loading/rules/deck_in_play.h"

#include "cards/inventory_control.h"
#include "stage/loading/rules/special_notes.h"
#include "tests/stage/loading.h"

// Which cards and notes a play gets.

namespace {

std::string textOf(const IngameCards& cards) {
  std::string text;
  for (auto& card : cards)
    text += !card ? "- "
                  : fmt::format("{}{} ", card->cardType == IngameCard::CardType::Card ? "card" : "theme", card->Score);
  return text;
}
std::string spritesOf(const std::vector<CardPicture>& pictures) {
  std::string text;
  for (auto& picture : pictures) text += picture.sprite + " ";
  return text;
}

}  // namespace

TEST(DeckInPlay, gapsLiveThemesAndHiddenMembers) {
  LoadingGame game;
  auto deck = InventoryControl::FindToGroupItem(1);  // five artists
  ASSERT_TRUE(deck);
  deck->CardItemList.assign(5, nullptr);
  deck->LiveThemeItemList.assign(5, nullptr);
  for (size_t member : {0, 3}) {
    auto card = CardControl::Map().begin()->second;
    deck->CardItemList[member] = std::make_shared<CardItem>(card, CardGrade::S, int16_t(1));
    deck->CardItemList[member]->Raw->score = int16_t(10 + member);
  }
  auto row = std::make_shared<LiveThemeCardData>();
  row->liveThemeImageSmall = "http://x/a.png?v=1";
  auto theme = std::make_shared<LiveThemeControl::ThemeCardItem>();
  theme->LiveThemeCard = std::make_shared<LiveThemeCardDataControl::Data>(row);
  deck->LiveThemeItemList[2] = deck->LiveThemeItemList[3] = theme;

  EXPECT_EQ(textOf(CardsOf(*deck, DeckUse::Play)), "card10 - theme0 theme13 - ");
  EXPECT_EQ(textOf(CardsOf(*deck, DeckUse::Rehearsal)), "card10 card13 ") << "no gaps, no live themes";
  EXPECT_EQ(spritesOf(PicturesOf(*deck, DeckUse::Play)), "c00 g00 c01 c02 c03 g03 c04 ");

  auto hidden = std::make_shared<ArtistTypeData>();
  hidden->code = 99;
  hidden->viewType = ArtistViewType::UNEXPOSE;
  Storage<int16_t, ArtistTypeData>::Add(hidden->code, hidden);
  ArtistTypeControl::Open();
  auto& type = deck->Group->ArtistList()[1]->model->artistType;
  auto before = std::exchange(type, hidden->code);
  EXPECT_EQ(textOf(CardsOf(*deck, DeckUse::Play)), "card10 theme0 theme13 - ");
  EXPECT_EQ(spritesOf(PicturesOf(*deck, DeckUse::Play)), "c00 g00 c01 c02 g02 c03 ");
  type = before;
}

TEST(SpecialNotes, soManyByChance) {
  for (auto [count, marked] : {
           std::pair{-1, 0},
           {0,  0},
           {3,  3},
           {8,  8},
           {20, 8}
  }) {
    std::vector<Note> notes(8);
    std::vector<Note*> list;
    for (auto& note : notes) list.push_back(&note);
    SetSpecialNote(list, Note::SPECIAL_TYPE::CollectEvent, count);
    EXPECT_EQ(std::ranges::count(notes, Note::SPECIAL_TYPE::CollectEvent, &Note::SpecialType), marked);
  }
}
