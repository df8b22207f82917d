#include "app/overlays/loading_indicator.h"
#include "tests/support/signed_in_game.h"
#include "wallet/mail/message_control.h"
#include "wallet/mail/screens/message_list_popup.h"

// The mailbox as the player uses it: from the top bar, by taps.

namespace {

struct Mailbox : SignedInGame {
  Mailbox() {
    openScene(SCENE_TYPE::Inventory);  // the lobby's stand-in locks the bar
    tap("TopView/moreButton");
    run(0.5);
    tap("TopView/messageButton");
    runUntil(&IsListShown);
  }
  static bool IsListShown() { return Popup::Focused().as<MessageListPopup>() && !LoadingIndicator::IsActive(); }

  // Answers what opens over the list with OK, and gives the names of these popups.
  std::vector<std::string> answerAll() {
    std::vector<std::string> names;
    for (int i = 0; i < 400 && !(IsListShown() && i > 10); ++i) {
      run(0.1);
      auto popup = Popup::Focused();
      if (!popup || popup.as<MessageListPopup>() || !popup->btnOk || !popup->btnOk.Interactable()) continue;
      run(0.3);              // it has opened
      if (!popup) continue;  // it was just closing
      names.push_back(popup->object()->name);
      tap(popup->object()->name + "/btnOk");
    }
    return names;
  }
  size_t waiting() {
    size_t count = 0;
    player([&](auto& each, auto&) { count = each.list("postBox", "messages").size(); });
    return count;
  }
};

}  // namespace

TEST(Mailbox, everythingIsReceivedAtOnce) {
  Mailbox box;
  auto before = box.waiting();
  box.tap("Popup_Message_List/btnAllReceipt");
  auto popups = box.answerAll();
  EXPECT_FALSE(popups.empty());
  EXPECT_LT(box.waiting(), before);
  EXPECT_FALSE(MessageControl::HasReceipt());
  EXPECT_EQ(box.wallet(), box.serverWallet());
}

TEST(Mailbox, aLostAnswerGivesOnce) {
  Mailbox box;
  box.server.fault("PostBox.takeAttachmentAll", "lost", 1);
  box.tap("Popup_Message_List/btnAllReceipt");
  box.answerAll();  // "try again", then the rewards
  EXPECT_FALSE(MessageControl::HasReceipt());
  EXPECT_EQ(box.wallet(), box.serverWallet());
}

TEST(Mailbox, aFullInventoryKeepsTheCards) {
  Mailbox box;
  box.player([](auto& player, auto&) { player.user["maxCardInvenCount"] = 1; });
  auto before = box.waiting();
  box.tap("Popup_Message_List/btnAllReceipt");
  box.answerAll();
  EXPECT_EQ(box.waiting(), before) << "all or nothing";
  EXPECT_TRUE(MessageControl::HasReceipt());
}
