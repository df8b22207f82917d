/*
 * Runs one table of amounts through four currencies and checks what a decrease leaves in the paid
 * and free parts, what it returns and what it announces. The currency functions work on the one
 * user that SignedIn opens, so both parts are set anew before each case. Announced collects the
 * events between two calls of heard(), which empties its record. The later tests cover the edges:
 * no user, a sum at the limit of the type, and the clock that goes with headphones.
 */
#include "wallet/rules/spending.h"

#include "tests/wallet/signed_in.h"
#include "wallet/user_wallet.h"

using namespace UserControl;

namespace {

// Pointers to the functions of one currency, so that the same cases run for each. The expected
// record of a decrease is byFree followed by byPaid, which fixes the order in which the two parts
// are set.
struct Currency {
  const char* name;
  int32_t (*total)(), (*paid)(), (*free)();
  void (*setPaid)(int32_t), (*setFree)(int32_t);
  bool (*decrease)(int32_t);
  std::string byFree, byPaid;  // announced when that part is set
};
// For headphones the two texts differ: the music battle key goes with the free part alone.
const Currency currencies[] = {
    {"diamonds",      &Diamond,     &PaidDiamond,     &FreeDiamond,     &SetPaidDiamond,     &SetFreeDiamond,     &DecreaseDiamond,
     "account.user.diamond ",                                                                                                                                      "account.user.diamond "                       },
    {"rhythm points", &RhythmPoint, &PaidRhythmPoint, &FreeRhythmPoint, &SetPaidRhythmPoint, &SetFreeRhythmPoint,
     &DecreaseRhythmPoint,                                                                                                            "account.user.rhythmpoint ", "account.user.rhythmpoint "                   },
    {"coins",         &QuarvCoin,   &PaidQuarvCoin,   &FreeQuarvCoin,   &SetPaidQuarvCoin,   &SetFreeQuarvCoin,   &DecreaseQuarvCoin,
     "account.user.quarvcoin ",                                                                                                                                    "account.user.quarvcoin "                     },
    {"headphones",    &Headphone,   &PaidHeadphone,   &FreeHeadphone,   &SetPaidHeadphone,   &SetFreeHeadphone,   &DecreaseHeadphone,
     "account.user.headphone store.user.headphone musicbattle.user.headphone ",                                                                                    "account.user.headphone store.user.headphone "},
};

}  // namespace

// With 3 paid and 10 free, an amount of 5 takes the 3 paid and then 2 free, leaving 0 and 8. An
// amount that isn't covered still empties both parts: 8 of 3+4 returns false and leaves 0 and 0.
TEST(Spending, paidPartFirst) {
  struct Case {
    int32_t paid, free, amount, paidAfter, freeAfter;
    bool isCovered;
  } cases[] = {
      {3, 10, 5, 0, 8,  true },
      {0, 2,  5, 0, 0,  false},
      {7, 0,  7, 0, 0,  true },
      {7, 4,  2, 5, 4,  true },
      {3, 4,  7, 0, 0,  true },
      {3, 4,  8, 0, 0,  false},
      {3, 10, 0, 3, 10, true },
      {0, 0,  0, 0, 0,  true },
      {0, 0,  1, 0, 0,  false},
  };
  SignedIn player;
  Announced events{EventKeys::Diamond,   EventKeys::RhythmPoint,    EventKeys::QuarvCoin,
                   EventKeys::Headphone, EventKeys::StoreHeadphone, EventKeys::MusicBattleHeadphone};
  for (auto& currency : currencies)
    for (auto& c : cases) {
      SCOPED_TRACE(fmt::format("{}: {} of {}+{}", currency.name, c.amount, c.paid, c.free));
      currency.setPaid(c.paid);
      currency.setFree(c.free);
      EXPECT_EQ(currency.total(), c.paid + c.free);
      // Throws away what the two setters announced, so that the record below holds the decrease
      // alone.
      events.heard();
      EXPECT_EQ(currency.decrease(c.amount), c.isCovered);
      EXPECT_EQ(std::pair(currency.paid(), currency.free()), std::pair(c.paidAfter, c.freeAfter));
      // Both parts are announced in each case, even for an amount of 0 or when the paid part was
      // enough.
      EXPECT_EQ(events.heard(), currency.byFree + currency.byPaid);
    }
}

// Without a user a set value is dropped without an event and the total reads 0. Spending nothing
// still succeeds, spending 1 does not.
TEST(Spending, nobodySignedIn) {
  Headless game;
  Announced events{EventKeys::Diamond};
  SetFreeDiamond(5);
  EXPECT_EQ(Diamond(), 0);
  EXPECT_TRUE(DecreaseDiamond(0));
  EXPECT_FALSE(DecreaseDiamond(1));
  EXPECT_EQ(events.heard(), "");
}

TEST(Spending, sumsStopAtTheLargest) { EXPECT_EQ(Increased(INT32_MAX, 1), INT32_MAX); }

TEST(Spending, headphoneForAPlay) {
  struct Case {
    int32_t held;
    bool restartsClock;  // only a full bar begins a new term
  } cases[] = {
      {4, false},
      {5, true },
      {6, false}
  };
  SignedIn player;
  for (auto& c : cases) {
    SetFreeHeadphone(c.held);
    // 777 is a mark: any other value afterwards shows that the clock was started anew.
    SetLastHeadphoneChargeMs(777);
    UseHeadphone(1);
    EXPECT_EQ(Headphone(), c.held - 1);
    EXPECT_EQ(LastHeadphoneChargeMs() != 777, c.restartsClock) << c.held;
  }
  SetFreeHeadphone(0);
  try {
    UseHeadphone(1);
    // Reached if nothing was thrown; otherwise the handler compares the whole message.
    ADD_FAILURE() << "a play without a headphone";
  } catch (const InvalidOperation& error) {
    EXPECT_STREQ(error.what(), "BAD LOGIC: UserControl.UseMyTicket = 0");
  }
}
