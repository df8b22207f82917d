#include "wallet/currencies.h"

#include "store/store_control.h"
#include "tests/support/signed_in_game.h"

namespace {

using Cash = PaymentCash;
using enum PaymentCash::TYPE;

}  // namespace

TEST(PaymentCash, ofEachCategory) {
  const std::map<int, Cash::TYPE> currencies{
      {4,  Diamond    },
      {9,  Diamond    },
      {5,  RhythmPoint},
      {10, RhythmPoint},
      {6,  Headphone  },
      {11, Headphone  },
      {12, QuarvCoin  },
      {13, QuarvCoin  }
  };
  for (int code = -1; code <= 106; ++code) {
    auto category = PaymentCategory(code);
    auto found = currencies.find(code);
    auto expected = found == currencies.end() ? NONE : found->second;
    EXPECT_EQ(Cash::GetPaymentCashType(category), expected) << code;
    if (expected == Headphone) expected = NONE;  // from here on it counts as none
    EXPECT_EQ(Cash::GetCashType(category), expected) << code;
    EXPECT_EQ(StoreControl::GetCashType(category), expected == NONE ? Diamond : expected) << code;
  }
}

TEST(PaymentCash, whatThePlayerHas) {
  SignedInGame game;
  UserControl::SetPaidDiamond(1000);
  UserControl::SetFreeDiamond(234);
  struct Case {
    Cash::TYPE type;
    int32_t price;
    bool isEnough;
  } cases[] = {
      {Diamond,   1234,   true },
      {Diamond,   1235,   false},
      {QuarvCoin, 99'999, false},
      {Headphone, 99'999, true }, // isn't paid from a balance
      {Mic,       99'999, true },
  };
  for (auto& c : cases) EXPECT_EQ(Cash::CashCountCheck(c.type, c.price), c.isEnough) << int(c.type) << " " << c.price;

  EXPECT_EQ(Cash::GetPayShortageMsg(Diamond, true, false), "Diamonds: 1,234");
  EXPECT_EQ(Cash::GetPayShortageMsg(Diamond, true, true), "Diamonds: <color=#FFB0C0>1,234</color>");
  for (bool withBalance : {false, true}) {
    EXPECT_EQ(Cash::GetPayShortageMsg(Headphone, withBalance, true), "");
    EXPECT_EQ(Cash::GetPayShortageMsg(NONE, withBalance, true), LocaleControl::GetString(40103611));
  }
  EXPECT_FALSE(Cash::GetCashExtraResourcePath(Diamond, Cash::Cash_Size_Type::SIZE_34x34));
  EXPECT_EQ(Cash::GetCashExtraResource(ArenaCoin, Cash::Cash_Size_Type::SIZE_30x30), 611);
  EXPECT_EQ(Cash::GetCashExtraResource(Diamond, Cash::Cash_Size_Type(6)), Cash::NoExtraResource);
}
