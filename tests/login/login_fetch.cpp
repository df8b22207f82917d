// All that the lobby needs, asked for after each sign-in.
#include "device/tracking/tracking_control.h"
#include "login/account_link.h"
#include "tests/login/account_game.h"

TEST(LoginFetch, inItsOrder) {
  AccountGame game;
  ASSERT_EQ(game.create("Ari"), 1000);
  auto before = game.server.log().size();
  std::optional<std::optional<ProvideList>> rewards;
  LoginControl::LoginAuto([&](int32_t result, const auto& list) {
    EXPECT_EQ(result, 1000);
    rewards = list;
  });
  ASSERT_TRUE(game.runUntil([&] { return rewards.has_value(); }));
  EXPECT_FALSE(rewards->has_value());  // none came

  // Those with a * depend on what there is just now.
  constexpr std::string_view steps[] = {"CardInventory.getCardList",
                                        "LiveThemeBook.getList",
                                        "Game.getStageStatus",
                                        "CardBook.getList",
                                        "LeagueWeekly.getRank",
                                        "StarLeague.getRank",
                                        "Store.getPurchaseEvent",
                                        "*CardBook.regist",
                                        "Store.getBuyCount",
                                        "Store.getConsumableItemCount",
                                        "Account.getBuyProfileImage",
                                        "*Promotion.getCollectEventInfo",
                                        "Mission.getEventMissionList",
                                        "Mission.getMissionList",
                                        "*StarPass.getPassStatus",
                                        "*StarPass.getMissionList",
                                        "Store.getStoreCardPackPoint",
                                        "*Store.getMyStoreInfo",
                                        "*Store.getMyArtistPack",
                                        "Account.getMyInfo",
                                        "Account.getUserMusicContentsStatus",
                                        "*Mission.getContentMissionList"};
  std::vector<std::string> asked, expected;
  auto log = game.server.log();
  for (size_t i = before; i < log.size(); ++i) {
    EXPECT_FALSE(log[i].overlaps) << log[i].what;
    auto isStep = [&](auto step) { return step.substr(step.starts_with('*')) == log[i].what; };
    if (std::ranges::any_of(steps, isStep)) asked.push_back(log[i].what);
  }
  for (auto step : steps) {
    std::string command(step.substr(step.starts_with('*')));
    if (command == step || std::ranges::count(asked, command)) expected.push_back(command);
  }
  EXPECT_EQ(asked, expected);
}

// Whatever fails, the guest stays on this device.
TEST(LoginFetch, aStepFails) {
  AccountGame game;
  ASSERT_EQ(game.create("Ari"), 1000);
  auto account = LoginControl::AccountCode();
  struct Case {
    const char* command;
    int32_t answer;
  } cases[] = {
      {"CardInventory.getCardList",          -1000},
      {"LiveThemeBook.getList",              -1000},
      {"Game.getStageStatus",                -1000},
      {"CardBook.getList",                   -1000},
      {"LeagueWeekly.getRank",               -1000},
      {"StarLeague.getRank",                 -1000},
      {"Store.getPurchaseEvent",             1000 },
      {"Store.getBuyCount",                  1000 },
      {"Store.getConsumableItemCount",       1000 },
      {"Account.getBuyProfileImage",         1000 },
      {"Mission.getEventMissionList",        -1000},
      {"Mission.getMissionList",             -1000},
      {"Store.getStoreCardPackPoint",        1000 },
      {"Account.getMyInfo",                  -1000},
      {"Account.getUserMusicContentsStatus", -1000},
  };
  for (auto& c : cases) {
    game.server.fault(c.command, "code -9000");
    EXPECT_EQ(game.signIn(), c.answer) << c.command;
    EXPECT_EQ(LoginControl::AccountCode(), account) << c.command;
  }
  EXPECT_EQ(game.signIn(), 1000);
}

// How players sign in is reported once they have chosen it, not when the game does it by itself.
TEST(LoginFetch, reportsTheChoice) {
  AccountGame game;
  std::string reports;
  TrackingControl::Observer = [&](const TrackedEvent& event) {
    if (event.category == "08_connecting") reports += event.name + " " + event.parameter1 + ", ";
  };
  LoginControl::isTitleLogin = true;
  ASSERT_EQ(game.create("Ari"), 1000);
  ASSERT_EQ(game.signIn(), 1000);
  EXPECT_EQ(std::exchange(reports, ""), "SelectLoginType guest, ");
  LoginControl::SetIsCreatedNow(false);  // at the next start
  ASSERT_EQ(game.signIn(), 1000);
  EXPECT_EQ(reports, "");

  LoginControl::isChangeLogin = true;
  EXPECT_EQ(game.answerOf([](auto done) { LoginControl::ConnectSNS(SNSPlatformType::GOOGLE, "ari", "ari", done); }),
            1000);
  EXPECT_EQ(reports, "ChangeLoginType guest_google, ");
  EXPECT_FALSE(LoginControl::isChangeLogin);
  LoginControl::isTitleLogin = false;
  TrackingControl::Observer = nullptr;
}
