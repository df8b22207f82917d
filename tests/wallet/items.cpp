#include "net/time_control.h"
#include "tests/support/signed_in_game.h"
#include "tests/wallet/signed_in.h"
#include "wallet/rewards/providable_item_control.h"
#include "wallet/user_items.h"

using namespace UserControl;
using enum PaymentCategory;

TEST(Items, tickets) {
  SignedIn player;
  AddSelectCardCount(SELECT_CARD, 7, 2);
  AddSelectCardCount(SELECT_CARD, 7, -3);  // never below none
  AddSelectCardCount(SELECT_GROUP, 7, 5);
  AddSelectCardCount(SELECT_GROUP, 7, 1);
  AddSelectCardCount(DIAMOND, 7, 1);
  EXPECT_EQ(FindSelectCardCount(SELECT_CARD, 7), 0);
  EXPECT_EQ(FindSelectCardCount(SELECT_GROUP, 7), 6);
  EXPECT_EQ(FindSelectCardCount(SELECT_ARTIST, 7), 0);
  EXPECT_EQ(FindSelectCardCount(DIAMOND, 7), 0);

  AddJumpUpTicketCount(5, 1);  // the player holds those of code 0
  EXPECT_EQ(FindJumpUpTicketCount(), 0);
  AddJumpUpTicketCount(0, 2);
  AddJumpUpTicketCount(-1);
  EXPECT_EQ(FindJumpUpTicketCount(), 1);

  SignedIn::signIn({});
  EXPECT_EQ(FindSelectCardCount(SELECT_GROUP, 7) + FindJumpUpTicketCount(), 0);
}

TEST(Items, memberships) {
  SignedInGame game;
  auto add = [](const char* code, const char* product, const char* total) {
    AddMembershipReward({.code = code, .product = product, .totalCount = total, .lastUpdate = 0});
  };
  add("31", "1", "30");  // over
  add("1", "2", "30");
  add("30", "3", "30");  // its last day is today
  EXPECT_EQ(GetMembershipRewardCount(), 2);
  EXPECT_EQ(GetMembershipReward(1)->product, "3");
  EXPECT_FALSE(GetMembershipReward(2));
  EXPECT_FALSE(FindMembershipReward(1));
  EXPECT_EQ(FindMembershipReward(2)->code, "1");
  EXPECT_TRUE(IsRemainMembership());

  Announced events{EventKeys::Membership};
  ClearMembershipReward();
  add("30", "3", "30");
  EXPECT_TRUE(IsRemainMembership());
  Item().membershipReward[0].setTime = TimeControl::CurrentTime() - std::chrono::days(1);
  EXPECT_FALSE(IsRemainMembership());
  EXPECT_EQ(events.heard(), "account.user.membership ");
  EXPECT_TRUE(Item().membershipReward.empty());
}

TEST(ProvidableItem, currencies) {
  using CashType = PaymentCash::TYPE;
  struct Case {
    int32_t code;
    CashType type;
    PaymentCategory category;
  } cases[] = {
      {1,   CashType::Diamond,     DIAMOND          },
      {2,   CashType::Diamond,     FREE_DIAMOND     },
      {3,   CashType::RhythmPoint, RHYTHM_POINT     },
      {4,   CashType::RhythmPoint, FREE_RHYTHM_POINT},
      {5,   CashType::Headphone,   HEADPHONE        },
      {6,   CashType::Headphone,   FREE_HEADPHONE   },
      {12,  CashType::QuarvCoin,   QUARVCOIN        }, // these two from the key vault
      {13,  CashType::QuarvCoin,   FREE_QUARVCOIN   },
      {15,  CashType::Mic,         NONE             },
      {18,  CashType::ArenaCoin,   NONE             },
      {19,  CashType::NONE,        NONE             },
      {0,   CashType::NONE,        NONE             },
      {-91, CashType::NONE,        NONE             },
      {99,  CashType::NONE,        NONE             },
  };
  for (auto& c : cases) {
    EXPECT_EQ(ProvidableItemControl::ProvidableCash::GetProvidableCashType(c.code), c.type) << c.code;
    EXPECT_EQ(ProvidableItemControl::ProvidableCash::GetChangePaymentType(c.code), c.category) << c.code;
  }
}
