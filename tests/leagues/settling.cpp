#include "leagues/weekly/league_control.h"
#include "leagues/weekly/league_reward_assist.h"
#include "store/products/special_store_control.h"
#include "tests/support/server_clock.h"
#include "tests/support/signed_in_game.h"
#include "wallet/user_items.h"

// The end of a league's week, against the server.

namespace {

struct League : SignedInGame {
  // The player's best song of this week, in a class of his own choice.
  void play(int64_t score, int64_t leagueClass = 3) {
    player([=](auto& each, auto& world) {
      auto& state = each.state["weeklyLeague"];
      state["class"] = leagueClass;
      state["scores"] = Json::Array{};
      if (score > 0)
        state["scores"] = Json::Array{
            Json::Object{{"code", 1}, {"score", score}, {"updatedAt", world.now()}}
        };
    });
  }
  void giveTickets(int64_t count) {
    player([=](auto& each, auto&) {
      each.list("items", "tickets")
          .push_back(Json::Object{
              {"paymentCategory", int64_t(PaymentCategory::JUMPUP_TICKET)},
              {"code",            0                                      },
              {"count",           count                                  }
      });
    });
    UserControl::AddJumpUpTicketCount(int32_t(count));
  }
  void endWeek(int64_t weeks = 1) { moveClock(*this, std::chrono::hours(7 * 24 * weeks)); }

  // Opens the flow and answers every popup with OK, but for those that are declined. In the store the player buys a
  // ticket. Gives the popups' names.
  std::string settle(std::string_view declined = "") {
    std::string popups;
    int told = 0;
    bool isReward = false;
    LeagueRewardAssist::Open([&](bool is) { isReward = is, told++; });
    runUntil(
        [&] {
          auto popup = Popup::Focused();
          if (!popup || !popup->IsOpened() || LoadingIndicator::IsActive()) return told > 0;
          auto name = popup->object()->name;
          bool isStore = name == "Popup_Store";
          if (!isStore && (!popup->btnOk || !popup->btnOk.Interactable())) return false;
          popups += name.substr(name.find('_') + 1) + " ";
          if (isStore) {
            for (auto& offer : SpecialStoreControl::DisplayList())
              EXPECT_EQ(offer->PaymentCat(), PaymentCategory::JUMPUP_TICKET);
            giveTickets(1);
          }
          isStore || name == declined ? popup->OnX() : popup->OnOk();
          return false;
        },
        60);
    EXPECT_EQ(told, 1);
    return popups + (isReward ? "reward" : "none");
  }
};

}  // namespace

TEST(LeagueWeek, popupsOfItsEnd) {
  constexpr int64_t first = 90'000'000;
  struct Case {
    int64_t score, leagueClass, tickets;
    std::string_view declined;
    std::string popups;
    int32_t now;
  } const cases[] = {
      {first, 3,  1, "",                    "League_Ranking League_JumpUp League_JumpUp_Use League_Result Reward reward", 5 },
      {first, 3,  1, "Popup_League_JumpUp", "League_Ranking League_JumpUp League_Result Reward reward",                   4 },
      {first, 3,  0, "Popup_Notice_2Btn",
       "League_Ranking League_JumpUp League_JumpUp_Use Notice_2Btn League_Result Reward reward",                          4 },
      {first, 3,  0, "",
       "League_Ranking League_JumpUp League_JumpUp_Use Notice_2Btn Store League_JumpUp_Use League_Result Reward reward",  5 },
      {first, 14, 0, "",                    "League_Ranking Reward reward",                                               14},
      {0,     3,  0, "",                    "League_Ranking League_Result reward",                                        2 },
      {0,     0,  0, "",                    "League_Ranking reward",                                                      0 },
  };
  for (auto& c : cases) {
    League game;
    game.play(c.score, c.leagueClass);
    if (c.tickets) game.giveTickets(c.tickets);
    game.endWeek();
    EXPECT_EQ(game.settle(c.declined), c.popups);
    EXPECT_EQ(int32_t(LeagueControl::LeagueClass()), c.now);
    EXPECT_EQ(game.wallet(), game.serverWallet());
    EXPECT_FALSE(LeagueControl::IsReward(TimeControl::CurrentTime()));
    EXPECT_EQ(LeagueControl::MyRanking()->Score, 0);
    EXPECT_EQ(game.settle(), "none");  // nothing is offered twice
  }
}

TEST(LeagueWeek, whatGoesWrongEndsTheFlow) {
  struct Case {
    const char *command, *fault;
    std::string popups;
  } const cases[] = {
      {"LeagueWeekly.getReward", "code -7002",  "none"                                            },
      {"LeagueWeekly.getReward", "code -11002", "none"                                            },
      {"LeagueWeekly.getReward", "code -11003", "Notice_1Btn none"                                },
      {"LeagueWeekly.getReward", "lost",
       "Exception_2Btn League_Ranking League_JumpUp League_JumpUp_Use League_Result Reward reward"},
      {"LeagueWeekly.jumpUp",    "lost",
       "League_Ranking League_JumpUp League_JumpUp_Use Exception_2Btn League_Result Reward reward"},
      {"LeagueWeekly.jumpUp",    "code -7002",
       "League_Ranking League_JumpUp League_JumpUp_Use League_Result Reward reward"               },
      {"LeagueWeekly.getRank",   "code -7002",
       "League_Ranking League_JumpUp League_JumpUp_Use League_Result Reward reward"               },
  };
  for (auto& c : cases) {
    League game;
    game.play(90'000'000);
    game.giveTickets(2);
    game.endWeek();
    game.server.fault(c.command, c.fault);
    EXPECT_EQ(game.settle(), c.popups) << c.command << " " << c.fault;
    EXPECT_EQ(game.wallet(), game.serverWallet());
    EXPECT_TRUE(UserControl::Me()->leaderCard) << c.command;
  }
}

TEST(LeagueWeek, aWeekWaitsForItsPlayer) {
  League game;
  game.play(90'000'000);
  game.endWeek(3);
  EXPECT_EQ(game.settle(), "none");  // too late for the reward
  EXPECT_FALSE(LeagueControl::IsReward(TimeControl::CurrentTime()));
}

TEST(LeagueWeek, giftsOfThoseWhoWentPast) {
  League game;
  auto gifts = [&] {
    std::optional<size_t> count;
    LeagueControl::TakeLeagueGiftAll([&](int32_t result, auto list) {
      EXPECT_EQ(result, 1000);
      for (auto& gift : list) EXPECT_FALSE(gift.Nickname.empty());
      count = list.size();
    });
    game.runUntil([&] {  // a lost answer is asked for again
      if (auto popup = Popup::Focused(); popup && popup->IsOpened() && popup->btnOk) popup->OnOk();
      return count.has_value();
    });
    EXPECT_EQ(game.wallet(), game.serverWallet());
    return count.value_or(999);
  };
  EXPECT_EQ(gifts(), 0u);  // who stood above from the beginning gives nothing
  game.play(90'000'000);
  game.player([](auto& each, auto&) { each.list("weeklyLeague", "ahead").clear(); });
  EXPECT_EQ(gifts(), 0u);
  game.play(1);
  auto rivals = size_t(std::ranges::count_if(LeagueControl::RankingList(),
                                             [](auto& row) { return row->User->ObjectID() != -1 && !row->IsMe(); }));
  game.server.fault("LeagueWeekly.takeLeagueGiftAll", "lost");
  EXPECT_EQ(gifts(), rivals);
  EXPECT_EQ(gifts(), 0u);

  game.player([](auto& each, auto&) { each.list("weeklyLeague", "ahead").clear(); });
  game.endWeek();
  game.settle();
  EXPECT_EQ(gifts(), rivals) << "they wait for him over the week's end";
}
