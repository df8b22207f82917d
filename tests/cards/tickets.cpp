#include "app/popups/popup.h"
#include "cards/inventory_control.h"
#include "cards/tickets/select_group_assist.h"
#include "data/records/store.h"
#include "data/storage.h"
#include "tests/support/signed_in_game.h"
#include "wallet/user_items.h"

namespace {

const std::string groups = "Popup_ChangeGroup/", cards = "Popup_SelectCard_Artist/",
                  detail = "Popup_SelectCard_Detail/", ticketPopup = "Popup_Ticket/";
constexpr int32_t ofGradeR = 0;

struct TicketGame : SignedInGame {
  std::optional<bool> told;
  SelectGroupAssist::CompleteCallback listener = [this](bool isOk) {
    EXPECT_FALSE(told) << "told twice";
    told = isOk;
  };

  // Opens what came, and whatever is told after it.
  bool answer() {
    for (int i = 0; i < 100 && !told; i++) {
      run(0.3);
      auto popup = Popup::Focused();
      if (!told && popup && popup->btnOk && popup->btnOk.Interactable()) popup->OnClick(popup->btnOk.gameObject);
    }
    EXPECT_TRUE(told) << "nobody is told";
    return std::exchange(told, {}).value_or(false);
  }

  int64_t mail() {  // the one with a ticket; -1: it is gone
    int64_t id = -1;
    player([&](auto& each, auto&) {
      for (auto& message : each.list("postBox", "messages"))
        if (message["provideItem"] == Json(int64_t(PaymentCategory::SELECT_CARD)))
          id = standin::numberOf(message["objectID"]);
    });
    return id;
  }
  int64_t productOf(PaymentCategory category, int32_t code) {
    for (auto row : Storage<int16_t, SpecialStoreData>::Values())
      if (row->paymentCategory == category && row->itemDetailCode == code) return row->code;
    return -1;
  }
  void setTickets(PaymentCategory category, int64_t count, int32_t code = ofGradeR) {  // on both sides
    player([&](auto& each, auto&) {
      each.list("items", "tickets") = {
          Json::Object{{"paymentCategory", int64_t(category)}, {"code", code}, {"count", count}}
      };
    });
    UserControl::AddSelectCardCount(category, code, int32_t(count - UserControl::FindSelectCardCount(category, code)));
  }
  int64_t ticketsOnServer() {
    int64_t count = 0;
    player([&](auto& each, auto&) { count = standin::numberOf(each.list("items", "tickets")[0]["count"]); });
    return count;
  }
  void open(PaymentCategory category, int32_t code = ofGradeR) {
    SelectGroupAssist::Open_Store(productOf(category, code), code, UserControl::FindSelectCardCount(category, code),
                                  category, {}, listener);
  }
};

}  // namespace

TEST(Tickets, fromTheMailbox) {
  TicketGame game;
  int32_t before = InventoryControl::CardMapCount();
  SelectGroupAssist::Open_Message(game.mail(), false, ofGradeR, PaymentCategory::SELECT_CARD, game.listener);
  game.tapOn(groups + "itemBase/2");
  game.tapOn(cards + "btnCancel");  // back to the groups
  game.tapOn(groups + "itemBase/2");
  game.tapOn(cards + "itemBase/1");
  game.tapOn(detail + "btnCancel");  // back to the cards
  game.server.fault("PostBox.takeAttachmentSelectItem", "code -7002", 1);
  game.tapOn(cards + "itemBase/0");
  game.tapOn(detail + "btnOk");
  game.tapOn(cards + "itemBase/0");  // refused: the cards are back
  game.tapOn(detail + "btnOk");
  EXPECT_TRUE(game.answer());
  EXPECT_EQ(InventoryControl::CardMapCount(), before + 1);
  EXPECT_EQ(InventoryControl::Cards().back()->Grade(), CardGrade::R);
  EXPECT_EQ(game.mail(), -1);
}

TEST(Tickets, thatWereBought) {
  TicketGame game;
  struct Case {
    PaymentCategory category;
    int64_t held, left;
    bool isTold;
  } cases[] = {
      {PaymentCategory::SELECT_CARD,   2, 1, true },
      {PaymentCategory::SELECT_ARTIST, 7, 2, false},
      {PaymentCategory::SELECT_GROUP,  5, 0, false},
      {PaymentCategory::SELECT_GROUP,  4, 4, false}, // too few
  };
  for (auto& c : cases) {
    SCOPED_TRACE(fmt::format("{} of {}", c.held, int(c.category)));
    game.setTickets(c.category, c.held);
    int32_t before = InventoryControl::CardMapCount();
    game.open(c.category);
    game.tapOn(groups + "itemBase/2");
    if (c.category == PaymentCategory::SELECT_CARD) {
      game.tapOn(cards + "itemBase/0");
      game.tapOn(detail + "btnOk");
    } else {
      game.tapOn(ticketPopup + "btnOk");
    }
    EXPECT_EQ(game.answer(), c.isTold);
    EXPECT_EQ(game.ticketsOnServer(), c.left);
    if (c.category != PaymentCategory::SELECT_CARD) {
      EXPECT_EQ(UserControl::FindSelectCardCount(c.category, ofGradeR), c.left);
    }
    EXPECT_EQ(InventoryControl::CardMapCount() > before, c.left < c.held);
  }
}

TEST(Tickets, cardsThatOpenWhileThePlayerLooks) {
  TicketGame game;
  constexpr int32_t group = 5;
  for (auto& card : CardControl::FindToCardList(group))
    card->model->openingTime = TimeControl::CurrentTimeUnixMs() + 8000;
  game.setTickets(PaymentCategory::SELECT_CARD, 1);
  game.open(PaymentCategory::SELECT_CARD);
  game.tapOn(groups + "itemBase/2");
  game.await(cards + "itemBase/0/lockObject");
  game.tapOn(cards + "itemBase/0");
  EXPECT_EQ(game.dump(detail + "btnOk"), "") << "it is locked";
  ASSERT_TRUE(game.runUntil([&] { return game.dump(cards + "itemBase/0/lockObject").empty(); }, 10));
  game.tapOn(cards + "itemBase/0");
  game.await(detail + "btnOk");
}

TEST(Tickets, onlyBetterCardsAreEquipped) {
  constexpr int32_t ofGradeC = 4;
  TicketGame game;
  auto equipped = [] {
    constexpr int32_t group = 5;
    return InventoryControl::FindToGroupItem(group)->CardItemList[0]->ObjectID();
  };
  for (auto [code, isBetter] : {
           std::pair(ofGradeR, true), {ofGradeC, false}
  }) {
    SCOPED_TRACE(code);
    game.setTickets(PaymentCategory::SELECT_CARD, 1, code);
    game.open(PaymentCategory::SELECT_CARD, code);
    auto before = equipped();
    game.tapOn(groups + "itemBase/2");
    game.tapOn(cards + "itemBase/0");
    game.tapOn(detail + "btnOk");
    game.await("Popup_Card_Get/btnEquip");
    game.run(1.5);  // until the card has appeared
    game.tapOn("Popup_Card_Get/btnEquip");
    EXPECT_TRUE(game.answer());
    game.run(1);
    EXPECT_EQ(equipped() != before, isBetter);
  }
}

TEST(Tickets, areLostToNobody) {
  TicketGame game;
  constexpr auto category = PaymentCategory::SELECT_ARTIST;
  int32_t before = InventoryControl::CardMapCount();

  // The player has used them elsewhere.
  game.setTickets(category, 5);
  game.player([](auto& each, auto&) { each.list("items", "tickets")[0]["count"] = 1; });
  game.open(category);
  game.tapOn(groups + "itemBase/2");
  game.tapOn(ticketPopup + "btnOk");
  EXPECT_FALSE(game.answer());
  EXPECT_EQ(InventoryControl::CardMapCount(), before);

  // The card book fails: the cards are there all the same.
  game.setTickets(category, 5);
  game.server.fault("CardBook.regist", "code -9000");
  game.open(category);
  game.tapOn(groups + "itemBase/2");
  game.tapOn(ticketPopup + "btnOk");
  EXPECT_FALSE(game.answer());
  EXPECT_GT(InventoryControl::CardMapCount(), before);
  EXPECT_EQ(UserControl::FindSelectCardCount(category, ofGradeR), 0);
}
