#include "tests/support/random_json.h"
#include "tests/support/signed_in_game.h"
#include "wallet/rewards/provide_control.h"
#include "wallet/user_wallet.h"

// Records that no server should send: the game keeps what it can use, and goes on.

namespace {

const std::vector<std::string> names = {"objectID", "cardID", "grade", "level", "profileCode",    "bgCode",
                                        "code",     "count",  "owner", "type",  "paymentCategory"};

}  // namespace

TEST(RandomInput, playerRecords) {
  SignedInGame game;
  RandomJson random(names);
  // The number of the player, the first member, stays: the server would know nobody by another.
  const Json good = Json::parse(toText(*UserControl::Me()));
  Json sent;
  game.server.on("Account", "getUserData", [&](auto&, auto&, auto& answer) { answer.result["user"] = sent; });
  int taken = 0;
  for (int i = 0; i < 60; ++i) {
    sent = good;
    auto& members = *sent.as<Json::Object>();
    for (int changes = 0; changes < 2; ++changes)
      members[size_t(1 + random.below(int(members.size()) - 1))].second = random.value();
    auto before = UserControl::Me();
    std::optional<bool> isTaken;
    UserControl::UpdatePlayerInfo([&](bool yes) { isTaken = yes; });
    ASSERT_TRUE(game.runUntil([&] { return isTaken.has_value(); })) << sent.text();
    if (!*isTaken) EXPECT_EQ(UserControl::Me(), before) << sent.text();
    taken += *isTaken;
    game.step();  // the top bar shows it, and headphones come back
    UserControl::DecreaseHeadphone(1);
  }
  EXPECT_GT(taken, 0);
  EXPECT_LT(taken, 60);
}

TEST(RandomInput, rewardLists) {
  SignedInGame game;
  RandomJson random(names);
  for (int i = 0; i < 300; ++i) {
    Json::Array list;
    for (int count = random.below(4); count >= 0; --count)
      list.push_back(Json::Object{
          {"tag",      "clearReward"                                   },
          {"item",     random.below(120) - 5                           },
          {"quantity", random.below(20)                                },
          {"context",  random.below(4) ? random.list() : random.value()}
      });
    list.push_back(Json::Object{
        {"tag",      "clearReward"                         },
        {"item",     int32_t(PaymentCategory::FREE_DIAMOND)},
        {"quantity", 7                                     }
    });
    SCOPED_TRACE(Json(list).text());
    ProvideControl::Clear();
    ProvideControl::AddRewards(ProvideControl::CreateList(fromJson<std::vector<RecentProvide>>(list)), "clearReward");
    auto sum = ProvideControl::FindProvide("clearReward");
    ASSERT_TRUE(sum);
    ASSERT_NE(sum->FreeDiamond, 0);  // the good one among them counts
  }
}
