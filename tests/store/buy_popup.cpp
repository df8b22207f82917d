/*
 * Checks the question before a purchase: what the player lacks, which product it shows, which
 * buttons answer, and how it leads to the details and back. PayShortage() is compared as plain
 * text, while the popups are opened in a running game and driven by taps. Callbacks write into a
 * string, so that a missing, doubled or misplaced answer shows in one comparison. The last test
 * follows a popup that counts down to a moment of the server's clock.
 */
#include "app/popups/notices/purchase.h"
#include "app/texts/locale.h"
#include "net/time_control.h"
#include "store/screens/remain_time_popup.h"
#include "store/store_buy_popup.h"
#include "tests/store/store_visit.h"

namespace {

// The paid parts are set to 0, so the sum the player can spend is exactly the free amount given
// here.
void setBalance(int32_t diamonds, int32_t points) {
  UserControl::SetFreeDiamond(diamonds);
  UserControl::SetPaidDiamond(0);
  UserControl::SetFreeRhythmPoint(points);
  UserControl::SetPaidRhythmPoint(0);
}

}  // namespace

TEST(StoreBuyPopup, whatThePlayerLacks) {
  SignedInGame game;
  using Cash = PaymentCash::TYPE;
  setBalance(499, 999);
  // The rows sit on the edge: 499 diamonds pay a price of 499 but not one of 500. In the third row
  // the diamonds suffice and one rhythm point is missing, so both balances are listed and just the
  // second is marked. NONE and Headphone are never reported as short, whatever the price.
  struct Case {
    Cash first;
    int32_t price;
    std::optional<Cash> second;
    int32_t secondPrice;
    int32_t message;  // 0: enough
    std::string balance;
  } cases[] = {
      {Cash::Diamond,   500, {},                1,    60403001, "Diamonds: <short>499"                    },
      {Cash::Diamond,   499, {},                1,    0,        "Diamonds: 499"                           },
      {Cash::Diamond,   499, Cash::RhythmPoint, 1000, 40103611, "Diamonds: 499\nRhythm points: <short>999"},
      {Cash::NONE,      500, {},                1,    0,        ""                                        },
      {Cash::Headphone, 500, {},                1,    0,        ""                                        },
  };
  // The localized text marks a short balance with something before its placeholder. Taking the
  // part up to '{' keeps the test free of the exact markup.
  auto shortMark = T(40103613).substr(0, T(40103613).find('{'));
  for (auto& c : cases) {
    auto shortage = StoreBuyPopup::PayShortage(c.first, c.price, c.second, c.secondPrice);
    auto shown = shortage.PayShortageTxt;
    // Goes on until the mark is gone. This ends because "<short>" doesn't contain the mark itself.
    for (size_t at; (at = shown.find(shortMark)) != shown.npos;) shown.replace(at, shortMark.size(), "<short>");
    // 8 is the length of "</color>".
    for (size_t at; (at = shown.find("</color>")) != shown.npos;) shown.erase(at, 8);
    EXPECT_EQ(shown, c.balance);
    EXPECT_EQ(shortage.IsPayShortage, c.message != 0);
    EXPECT_EQ(shortage.Message, c.message ? T(c.message) : "");
    EXPECT_EQ(shortage.BtnOkTxt, c.message ? T(21600000) : "");
  }
}

// Every kind of product: its own cell alone, no name when the player is short, and OK beside the present.
TEST(StoreBuyPopup, showsOneProduct) {
  SignedInGame game;
  using enum StoreBuyType;
  struct Case {
    StoreBuyType type;
    // A pointer to the popup's member, so that one loop can check the cell that belongs to the
    // type.
    Ref<StoreItem> StoreBuyPopup::* cell;
  } cases[] = {
      {Diamond,     &StoreBuyPopup::diamondStoreItem    },
      {RhythmPoint, &StoreBuyPopup::rhythmPointStoreItem},
      {Headphone,   &StoreBuyPopup::headphoneStoreItem  },
      {CardPack,    &StoreBuyPopup::cardPackStoreItem   },
      {InvenExpand, &StoreBuyPopup::invenExpandStoreItem},
      {Recommend,   &StoreBuyPopup::recommendStoreItem  },
      {Special,     &StoreBuyPopup::specialStoreItem    },
  };
  // 7 types, short or not, as a present or not: 28 popups.
  for (auto& c : cases)
    for (bool isShort : {false, true})
      for (bool isGift : {false, true}) {
        SCOPED_TRACE(fmt::format("{} {} {}", int(c.type), isShort, isGift));
        std::string told;
        auto opened = ViewControl::OpenStoreBuyPopup(
            c.type, nullptr, nullptr, 0, true, 62702001,
            [&](StoreBuyPopupParams& p) {
              p.price = "1,400";
              p.isGift = isGift;
              // emplace() makes the data and sets the flag alone; the texts stay empty, as the
              // test only looks at what is shown.
              if (isShort) p.payShortageData.emplace().IsPayShortage = true;
              p.giftClickedCallback = [&](auto&&) { told += "gift "; };
              p.detailClickedCallback = [&](auto&&) { told += "details "; };
            },
            [&](auto&&, const PopupResult& result) { told += result.isOk ? "ok " : "x "; });
        game.run(0.3);
        // Must have no effect: the popup still has to be there below, and told may contain "ok "
        // just once.
        game.tap("Popup_Store_Buy/btnOk");  // the second touch of a double one on the product
        game.run(0.3);
        auto popup = opened.as<StoreBuyPopup>();
        ASSERT_TRUE(popup);
        auto cell = (*popup).*c.cell;
        // Any other product's cell that is still under the popup differs from the expected one and
        // fails here.
        for (auto& other : popup->object()->allInChildren<StoreItem>()) EXPECT_EQ(other, cell);
        ASSERT_TRUE(cell->object()->activeInHierarchy());
        EXPECT_EQ(cell->textPrice->text, "1,400");
        EXPECT_EQ(cell->infoText_Title->text, isShort ? "" : T(62702001));
        EXPECT_EQ(popup->payShortageText->object()->activeSelf(), isShort);
        // With a present OK moves aside by 132 to make room; without one it stays in the middle.
        EXPECT_EQ(popup->btnOk.gameObject->anchoredPosition().x, isGift ? 132 : 0);

        std::string expected;
        // Before OK, which closes the popup and its buttons with it.
        if (isGift) game.tap("Popup_Store_Buy/btnGift"), expected += "gift ";
        // These two kinds have a button for details in their cell; the others must not be asked
        // for one.
        if (c.type == Recommend || c.type == Special) game.tap(cell->object()->find("detail")), expected += "details ";
        game.tap("Popup_Store_Buy/btnOk");
        game.run(0.3);
        EXPECT_EQ(told, expected + "ok ");
      }
}

// In the store and before the purchase: with a picture, or as a text.
TEST(StoreBuyPopup, moreAboutTheProduct) {
  struct Case {
    StorePopup::TYPE tab;
    std::string details;
  } cases[] = {
      {StorePopup::TYPE::Recommend, "Popup_Store_Detail"},
      {StorePopup::TYPE::Special,   "Popup_Notice_1Btn" },
  };
  StoreVisit game;
  auto isInFront = [](const std::string& name) { return Popup::Focused() && Popup::Focused()->object()->name == name; };
  for (auto& c : cases) {
    game.enter(c.tab);
    // The order matters: the second round leaves the question open, and btnX after the loop closes
    // it.
    for (bool isAsked : {false, true}) {
      SCOPED_TRACE(fmt::format("{} {}", c.details, isAsked));
      // Two ways lead to the details: a touch on the product opens the question, which has a
      // button for them, while lookAt() goes there straight from the store.
      if (isAsked) {
        game.touch(1);
        ASSERT_TRUE(game.runUntil([&] { return isInFront("Popup_Store_Buy"); }));
        game.run(0.5);
        game.tap("Popup_Store_Buy/detail");
      } else {
        game.lookAt(1);
      }
      ASSERT_TRUE(game.runUntil([&] { return isInFront(c.details); }));
      game.run(0.5);
      EXPECT_FALSE(Popup::Focused()->GetMessageString().empty());
      game.tap(c.details + "/btnOk");
      game.run(0.3);
      if (isAsked) game.tap("Popup_Store_Buy/btnOk");  // as before: he sees the question anew
      game.run(0.2);
      // The details return to where they were opened. In the second round this also shows that the
      // early tap on OK bought nothing.
      EXPECT_TRUE(isInFront(isAsked ? "Popup_Store_Buy" : "Popup_Store"));
    }
    game.tap("Popup_Store_Buy/btnX");
    game.run(0.5);
    game.expectRest();
    game.leave();
  }
}

TEST(RemainTimePopup, runsDown) {
  using namespace std::chrono_literals;
  SignedInGame game;
  auto params = std::make_shared<RemainTimePopup::Param>();
  params->btnOkText = "OK";
  // More than a day, to show that the hours run on past 24 instead of turning into days.
  params->EndTime = TimeControl::CurrentTime() + 26h + 3min + 5s;
  auto popup = ViewControl::OpenPopup("System/Popup_RemainTime_Notice_1Btn", params).as<RemainTimePopup>();
  game.run(0.5);
  // After half a second 26:03:04.5 is left, and the fraction is cut off.
  EXPECT_EQ(popup->remainTime->text, "26:03:04");
  game.run(2);
  auto later = popup->remainTime->text;  // changes with the server's seconds
  EXPECT_TRUE(later == "26:03:02" || later == "26:03:03") << later;
  popup->Close();
  game.run(0.5);

  // The same parameters again, now with an end that is past: the time must be hidden and not run
  // below zero.
  params->EndTime = TimeControl::CurrentTime() - 1s;
  popup = ViewControl::OpenPopup("System/Popup_RemainTime_Notice_1Btn", params).as<RemainTimePopup>();
  game.run(0.5);
  EXPECT_FALSE(popup->timeBase->activeSelf());
}
