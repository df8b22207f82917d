#pragma once
#include "app/popups/popup.h"
#include "cards/book/card_book_control.h"
#include "cards/inventory_control.h"
#include "server/cards.h"
#include "tests/support/signed_in_game.h"
#include "tests/wallet/signed_in.h"

// A new player of the demo world, whose cards are known by their codes.
struct PlayerWithCards : SignedInGame {
  using Cards = InventoryControl::CardItems;

  // The first card of that code that isn't in a deck; null: there is none.
  static Shared<CardItem> card(int32_t code) {
    for (auto& [id, card] : InventoryControl::CardMap())
      if (card->CardID() == code && !card->IsEquip()) return card;
    return nullptr;
  }
  static Cards cards(std::initializer_list<int32_t> codes) {
    Cards list;
    for (int32_t code : codes) list.push_back(card(code));
    return list;
  }

  // A card that the server has given.
  Shared<CardItem> grant(int32_t code, int64_t grade) {
    Card record;
    player([&](auto& each, auto& world) {
      auto card = standin::makeCard(world, code, grade);
      each.list("cards", "all").push_back(card);
      record = fromJson<Card>(card);
    });
    return InventoryControl::AddCardList({std::make_shared<CardItem>(record)})[0];
  }
  int32_t enterInBook(const Cards& cards, bool ignoreGradeup = false) {
    return answerOf([=](auto done) { CardBookControl::RegistWithCardItemMap(cards, done, ignoreGradeup); });
  }

  // Taps "try again" when the connection was lost.
  bool waitFor(const std::function<bool()>& isDone) {
    for (int i = 0; i < 200 && !isDone(); ++i) {
      run(0.1);
      auto popup = Popup::Focused();
      if (!popup || !popup->btnOk.Interactable()) continue;
      run(0.5);  // it has opened
      if (popup) tap(popup->object()->name + "/btnOk");
    }
    return isDone();
  }

  // All cards with what can change, as the game and as the server have them: equal after every scenario.
  static std::string inventory() {
    std::vector<Card> records;
    for (auto& [id, card] : InventoryControl::CardMap()) records.push_back(*card->Raw);
    return textOf(records);
  }
  std::string serverInventory() {
    std::vector<Card> records;
    player([&](auto& each, auto&) { records = fromJson<std::vector<Card>>(Json(each.list("cards", "all"))); });
    return textOf(records);
  }

  // Grades and codes of a deck, and its bonus. Decks that are made anew say the same.
  static std::string deck(int32_t group) {
    auto deck = InventoryControl::FindToGroupItem(group);
    std::string text;
    for (auto& card : deck->CardItemList)
      text += card ? fmt::format("{}{} ", "CBASR"[size_t(card->Grade())], card -> CardID()) : "- ";
    return text + fmt::format("{} {} {} {}+{}", deck->GradeCode, deck->ThemeCode, deck->ThemeLevel,
                              deck->GradeBonusValue, deck->ThemeMemberCountBonusValue);
  }

 private:
  static std::string textOf(std::vector<Card> cards) {
    std::ranges::sort(cards, {}, &Card::objectID);
    std::string text;
    for (auto& card : cards)
      text += fmt::format("{}: {} {}{} {}/{}{}{}\n", card.objectID, card.cardID, int(card.grade), card.level,
                          card.score, card.energy, card.isEquip ? " equipped" : "", card.isLock ? " locked" : "");
    return text;
  }
};
