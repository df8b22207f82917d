#include "events/pass/star_pass_assist.h"
#include "events/pass/star_pass_control.h"
#include "server/star_pass.h"
#include "tests/support/server_clock.h"
#include "tests/support/signed_in_game.h"

using namespace std::chrono_literals;

namespace {

struct PassGame : SignedInGame {
  using Ended = StarPassAssist::POPUP_EVENT_TYPE;
  std::optional<Ended> ended;

  void openPass(int32_t points) {
    player([=](auto& each, auto& world) { standin::addPassPoints(world, each, 1, points); });
    ASSERT_EQ(answerOf(&StarPassControl::GetStarPassState), 1000);
    StarPassAssist::Open([this](Ended how) { ended = how; }, StarPassAssist::OPEN_TYPE::TIER_REWARD_VIEW, {}, 1);
    await("Popup_StarPass");
  }
  void readPopups() {  // until the pass is back
    ASSERT_TRUE(runUntil(
        [&] {
          auto popup = Popup::Focused();
          bool isBack = !popup || popup->object()->name == "Popup_StarPass";
          if (!isBack && popup->IsOpened() && !LoadingIndicator::IsActive()) popup->OnOk();
          return isBack && !LoadingIndicator::IsActive();
        },
        30));
    run(0.5);
  }
  static StarPassControl::DataInfo& pass() { return *StarPassControl::GetDisplayData(1); }
};

}  // namespace

TEST(StarPass, allRewardsArriveOnce) {
  PassGame game;
  game.openPass(450);
  EXPECT_EQ(game.pass().CurrentStarPassTier(), 5);
  EXPECT_TRUE(game.pass().IsStarPassReward());
  game.tapOn("Popup_StarPass/receiveAllBtn");
  game.readPopups();
  EXPECT_FALSE(game.pass().IsStarPassReward());
  EXPECT_EQ(game.wallet(), game.serverWallet());
  auto before = game.serverWallet();
  game.tapOn("Popup_StarPass/receiveAllBtn");  // there is nothing left
  game.run(1);
  EXPECT_EQ(game.serverWallet(), before);
  game.tapOn("Popup_StarPass/btnX");
  ASSERT_TRUE(game.runUntil([&] { return game.ended.has_value(); }));
  EXPECT_EQ(*game.ended, PassGame::Ended::ON_BTN_X);
}

TEST(StarPass, tiersForDiamonds) {
  PassGame game;
  game.player([](auto& each, auto&) { each.user["freeDiamond"] = 100; });
  ASSERT_TRUE(game.answerOf([](auto done) { UserControl::UpdatePlayerInfo(done); }));
  game.openPass(0);
  game.tapOn("Popup_StarPass/tierBuyBtn");
  for (int i = 0; i < 2; i++) game.tapOn("Popup_StarPassTier_Buy/BtnNext");
  game.tapOn("Popup_StarPassTier_Buy/btnBuy");
  game.tapOn("Popup_Notice_2Btn/btnOk");
  game.readPopups();
  EXPECT_EQ(game.pass().CurrentStarPassTier(), 4);  // three more
  EXPECT_EQ(UserControl::Diamond(), 10);
  EXPECT_EQ(game.wallet(), game.serverWallet());
}

// A refused state leaves what was known, and isn't asked for in every frame.
TEST(StarPass, aRefusalForgetsNothing) {
  PassGame game;
  ASSERT_EQ(game.answerOf(&StarPassControl::GetStarPassState), 1000);
  game.server.fault("StarPass.getPassStatus", "code -15002");
  EXPECT_EQ(game.answerOf(&StarPassControl::GetStarPassState), -15002);
  EXPECT_TRUE(StarPassControl::IsStarPassOpen());
  EXPECT_FALSE(StarPassAssist::IsRefreshStarPassInfo());
}

// The demo's passes: one ends, the other does, then there is none for two days.
TEST(StarPass, seasonsTurn) {
  PassGame game;
  ASSERT_EQ(game.answerOf(&StarPassControl::GetStarPassState), 1000);
  std::string seen;
  for (int i = 0; i < 4; i++) {
    seen += fmt::format("{} ", StarPassControl::GetAllDisplayDatas().size());
    auto until = StarPassControl::RefreshTime() - TimeControl::CurrentTime() + 1s;
    moveClock(game, std::chrono::duration_cast<std::chrono::milliseconds>(until));
    EXPECT_TRUE(StarPassAssist::IsRefreshStarPassInfo());
    game.answerOf(&StarPassControl::GetStarPassState);
  }
  EXPECT_EQ(seen, "2 1 0 1 ");
}
