#include "events/hub/collect_event_assist.h"
#include "events/hub/collect_event_control.h"
#include "tests/support/signed_in_game.h"

namespace {

struct CollectingGame : SignedInGame {
  void open(int64_t tickets) {
    player([&](auto& each, auto&) { each.state["collect"]["1"]["tickets"] = tickets; });
    ASSERT_EQ(answerOf(&CollectEventControl::GetCollectEventInfo), 1000);
    CollectEventAssist::Open([this] { isClosed = true; });
    await("Popup_Collect_Event/general");
  }
  void openBox(const std::string& button, bool isAsked) {
    tapOn("Popup_Collect_Event/" + button);
    if (isAsked) tapOn("Popup_Notice_2Btn/btnOk");
    if (button != "general") tapOn("Popup_CollectEvent_Open/btnTouch");
    runUntil(
        [] {
          auto popup = Popup::Focused();
          if (popup && popup->object()->name == "Popup_Collect_Event") return !LoadingIndicator::IsActive();
          if (popup && popup->IsOpened() && popup->btnOk && !LoadingIndicator::IsActive()) popup->OnOk();
          return false;
        },
        30);
    run(1);
  }
  bool isClosed = false;
};

}  // namespace

TEST(CollectEvent, boxesOpenForTicketsDiamondsAndTime) {
  CollectingGame game;
  game.open(20);
  game.openBox("general", true);
  EXPECT_EQ(CollectEventControl::TicketCount(), 15);
  game.openBox("free", false);
  EXPECT_FALSE(CollectEventControl::GetPremiumBoxOpenAvailable()) << "it waits some hours now";
  game.openBox("tickets", true);
  EXPECT_EQ(CollectEventControl::TicketCount(), 0);
  game.openBox("diamonds", true);
  EXPECT_EQ(CollectEventControl::PremiumBoxOpenCount(), 3);
  EXPECT_EQ(game.wallet(), game.serverWallet());

  game.tapOn("Popup_Collect_Event/general");
  game.await("Popup_Notice_1Btn");  // too few tickets
  game.tapOn("Popup_Notice_1Btn/btnOk");
  game.tapOn("Popup_Collect_Event/btnX");
  game.run(1);
  EXPECT_TRUE(game.isClosed);
}
