#include "tests/support/signed_in_game.h"

TEST(Player, signsIn) {
  SignedInGame game;
  EXPECT_EQ(game.wallet(),
            "diamonds 0+300, rhythm points 0+5000, coins 0+10, headphones 0+5, changers 0 0, room 200 0");
  EXPECT_EQ(game.wallet(), game.serverWallet());
}
