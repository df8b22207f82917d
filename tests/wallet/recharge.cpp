#include "wallet/rules/recharge.h"

#include <random>

#include "net/time_control.h"
#include "tests/support/allocations.h"
#include "tests/support/signed_in_game.h"
#include "wallet/user_wallet.h"

using namespace std::literals;

namespace {

constexpr int64_t minute = 60'000, now = 1'000'000'000;
constexpr RechargeRule rule{5 * minute, 5};

}  // namespace

TEST(Recharge, oneHeadphoneATerm) {
  struct Case {
    const char* name;
    Headphones held;
    int64_t absent;  // since the last one came
    Headphones expected;
    int64_t lastAgo;  // afterwards
  } cases[] = {
      {"part of a term stays",  {1, 1}, 12 * minute,         {1, 3}, 2 * minute    },
      {"not due",               {0, 2}, 5 * minute - 1,      {0, 2}, 5 * minute - 1},
      {"just due",              {0, 2}, 5 * minute,          {0, 3}, 0             },
      {"a long absence",        {1, 1}, 40 * minute,         {1, 4}, 0             },
      {"exactly up to the top", {0, 3}, 10 * minute + 1,     {0, 5}, 0             },
      {"at the top",            {0, 5}, 40 * minute,         {0, 5}, 40 * minute   },
      {"above it",              {4, 2}, 40 * minute,         {4, 2}, 40 * minute   },
      {"years",                 {0, 0}, 20'000'000 * minute, {0, 5}, 0             },
      {"the clock went back",   {0, 2}, -3 * minute,         {0, 2}, -3 * minute   },
  };
  for (auto& c : cases) {
    c.held.lastCharge = now - c.absent;
    c.expected.lastCharge = now - c.lastAgo;
    EXPECT_EQ(Recharged(c.held, rule, now), c.expected) << c.name;
  }
}

// Two wallets that are counted apart: in the game, and on the server.
TEST(Recharge, serverCountsTheSame) {
  Headless game;
  standin::Server server;
  std::mt19937 random(1);
  server.run([&](standin::World& world) {
    auto& player = world.players.add();
    for (int i = 0; i < 1000; ++i) {
      Headphones held{int32_t(random() % 4), int32_t(random() % 5), world.now() - int64_t(random() % (40 * minute))};
      player.user["headphone"] = held.paid;
      player.user["freeHeadphone"] = held.free;
      player.user["lastHeadphoneCharge"] = held.lastCharge;
      standin::recharge(world, player);
      auto expected = Recharged(held, rule, world.now());
      ASSERT_EQ(standin::numberOf(player.user["freeHeadphone"]), expected.free);
      ASSERT_EQ(standin::numberOf(player.user["lastHeadphoneCharge"]), expected.lastCharge);
    }
  });
}

TEST(Recharge, whilePlaying) {
  SignedInGame game;
  auto leave = [&](int32_t headphones, int64_t absent) {
    UserControl::SetFreeHeadphone(headphones);
    UserControl::SetLastHeadphoneChargeMs(TimeControl::CurrentTimeMs() - absent);
  };
  leave(2, 12 * minute);
  game.step();
  EXPECT_EQ(UserControl::Headphone(), 4);
  game.step();
  EXPECT_NEAR(double(UserControl::HeadphoneRemainingTime() / 1ms), 3 * minute, 100);

  // Nothing that happens in each frame takes memory, however many look.
  int64_t before = allocations();
  for (int i = 0; i < 100; ++i) UserControl::UpdateHeadphone(false);
  EXPECT_EQ(allocations() - before, 0);

  game.openScene(SCENE_TYPE::Ingame);
  leave(2, 12 * minute);
  game.run(1);
  EXPECT_EQ(UserControl::Headphone(), 2);
  UserControl::UpdateHeadphone(true);  // the pause popup asks
  EXPECT_EQ(UserControl::Headphone(), 4);
}
