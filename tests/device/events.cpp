/*
 * Checks which tracking events the game's business calls produce, and in what wording. An Observed
 * hooks itself into TrackingControl and writes each event as a line of text; a test calls a Send
 * method, takes the text and compares it whole, so a missing, extra or reordered event fails too.
 * The observer is a single shared slot, so one Observed may live at a time.
 */
#include "device/ports.h"
#include "device/tracking/business_events.h"
#include "device/tracking/tracking_control.h"
#include "tests/support/log_lines.h"
#include "tests/support/test.h"

namespace {

// What arrives, one event a line: "01_economy earnDia [p1 p2] quantity=50".
struct Observed {
  std::string text;

  Observed() {
    // The lambda holds this, so an Observed must stay where it was made; a copy would not receive
    // the events.
    TrackingControl::Observer = [this](const TrackedEvent& event) {
      text += fmt::format("{} {} [{}|{}]", event.category, event.name, event.parameter1, event.parameter2);
      for (auto& value : event.values) text += fmt::format(" {}={}", value.name, value.value);
      text += "\n";
    };
  }
  // Without this the observer would go on writing to a text that is gone.
  ~Observed() { TrackingControl::Observer = {}; }
  std::string take() { return std::exchange(text, ""); }
};

// context is JSON text; the default is an empty list, for items that need no details.
RecentProvide provide(PaymentCategory item, int32_t quantity, std::string_view context = "[]") {
  return {.tag = "", .item = item, .quantity = quantity, .context = Json::parse(context)};
}

using Events = TrackingBusinessControl;

}  // namespace

TEST(TrackedEvents, rewards) {
  using enum PaymentCategory;
  Observed observed;
  Events::Provides list{provide(DIAMOND, 30), provide(FREE_DIAMOND, 20), provide(FREE_HEADPHONE, 5),
                        provide(RHYTHM_POINT, 0)};
  // Paid and free diamonds become one event: 30 + 20 give quantity=50, with the shares listed as
  // PAID_IAP and FREE_IAP. The item with quantity 0 sends nothing.
  Events::SendProvideList(&list, "normal", "IAP");
  EXPECT_EQ(observed.take(),
            "01_economy earnDia [normal|] quantity=50 PAID_IAP=30 FREE_IAP=20\n"
            "01_economy earnHP [normal|] quantity=5 FREE_IAP=5\n");
  list = {provide(FREE_DIAMOND, 3),
          provide(CARD_PACK_SPECIAL, 1, R"([{"grade":2}])"),
          provide(CARD_PACK_SPECIAL, 1, R"([{"grade":9}])"),
          provide(AD_CARD_PACK_NORMAL, 1, R"([{"grade":0}])"),
          provide(CARD_PACK_MATERIAL, 1, R"([{"cardID":7}])"),
          provide(AD_CARD_PACK_PREMIUM, 1, "[5]")};
  // The material card's event is named by this percentage and not by its ID: card 7 gives 70,
  // hence materialCard_70.
  Ports::CardControl_IntensifyPercentage = [](int32_t card) { return card * 10; };
  LogLines log;
  Events::SendProvideList_EarnAds(&list, "lobby");
  // Six items give five events, as the two special packs leave a single Card_1. The order isn't
  // that of the list: the material card comes before the normal pack. The pack with the context
  // [5] is still sent, only without a grade in its name.
  EXPECT_EQ(observed.take(),
            "01_economy Ads-earn [Dia|lobby] lobby_Dia=3\n"
            "01_economy Ads-earn [Card_1|lobby] lobby_Card_1=1\n"
            "01_economy Ads-earn [materialCard_70|lobby] lobby_materialCard_70=1\n"
            "01_economy Ads-earn [normal_cardPack_C|lobby] lobby_normal_cardPack_C=1\n"
            "01_economy Ads-earn [premium_cardPack|lobby] lobby_premium_cardPack=1\n");
  EXPECT_EQ(log.lines.size(), 1u);  // of the context that is no list of entries
  Ports::CardControl_IntensifyPercentage = nullptr;
  // A null list is allowed and sends nothing.
  Events::SendProvideList(nullptr, "", "IAP");
  Events::SendProvideList_EarnAds(nullptr, "lobby");
  EXPECT_EQ(observed.take(), "");
}

// Both ends belong to a range: 100 is still in 0~100, and 101 begins 101~300. The last range is
// open, as in 50001~, and a negative amount sends nothing.
TEST(TrackedEvents, ranges) {
  struct Case {
    void (*send)(const std::string&, int32_t);
    int32_t value;
    std::string range;  // "": nothing is sent
  } cases[] = {
      {Events::SendDiamond,     -5,      ""               },
      {Events::SendDiamond,     0,       "0~100"          },
      {Events::SendDiamond,     100,     "0~100"          },
      {Events::SendDiamond,     101,     "101~300"        },
      {Events::SendDiamond,     50001,   "50001~"         },
      {Events::SendRhythmPoint, 5000000, "2500001~5000000"},
      {Events::SendMic,         1001,    "1001~"          },
      {Events::SendQuarvCoin,   1000,    "0~1000"         },
      {Events::SendHaveCard,    700,     "601~700"        },
  };
  Observed observed;
  for (auto& c : cases) {
    c.send("have", c.value);
    auto text = observed.take();
    // Keeps what follows the parameters, such as "0~100=1". The empty text is handled first: find
    // would return npos, adding 2 wraps it to 1, and substr(1) of an empty string throws.
    EXPECT_EQ(text.empty() ? "" : text.substr(text.find("] ") + 2), c.range.empty() ? "" : c.range + "=1\n") << c.value;
  }
}

TEST(TrackedEvents, cardsAndLeagues) {
  Observed observed;
  Events::Card card{.groupLabel = "G",
                    .artistLabel = "A",
                    .themeLabel = "T",
                    .isPrism = true,
                    .grade = CardGrade::R,
                    .level = 2,
                    .sellPrice = 70};
  // One sale sends two events, the income and the card. R.2.prism is made of grade, level and the
  // prism mark.
  Events::SendCardSell(card);
  EXPECT_EQ(observed.take(),
            "01_economy earnRP [normal|] quantity=70 FREE_cardSell=70 FREE_quantity=70\n"
            "03_card sellCard [G_A_T|G] R.2.prism=1\n");
  Events::SendBuyInvenExpand({.eventCode = "1", .label = "inven20", .price = 50, .capacity = 310});
  EXPECT_EQ(observed.take(), "01_economy useDia [event|] quantity=50 inven20=50\n");
  // The second argument is the league reached: 5 is silver 03, 4 is silver 02. It is repeated as
  // the first parameter when the number rose, as the second when it fell, and in neither when it
  // stayed.
  Events::SendLeagueResult(4, 5);
  Events::SendLeagueResult(5, 4);
  Events::SendLeagueResult(4, 4);
  EXPECT_EQ(observed.take(),
            "05_league result [silver 03|] silver 03=1\n"
            "05_league result [|silver 02] silver 02=1\n"
            "05_league result [|] silver 02=1\n");
  Events::BookGroup groups[] = {
      {"X", CardGrade::NON, 1},
      {"Y", CardGrade::R,   3},
      {"Z", CardGrade::A,   3}
  };
  // A group with the grade NON is left out. R with 3 reads R3, while A with the same 3 reads just
  // A.
  Events::SendCardBook(groups);
  EXPECT_EQ(observed.take(), "06_cardbook currentRatingY [|] R3=1\n06_cardbook currentRatingZ [|] A=1\n");
}
