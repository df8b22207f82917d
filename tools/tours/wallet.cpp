// A new guest signs in at the title, opens the mailbox from the top bar, reads, takes, deletes and takes all that lies
// there. What the game then says of the balances is what the server says.
#include "server/wallet.h"

#include "app/overlays/loading_indicator.h"
#include "tools/tours/signed_in_walk.h"
#include "wallet/mail/message_control.h"
#include "wallet/mail/screens/message_list_popup.h"
#include "wallet/user_wallet.h"

namespace {

using enum SCENE_TYPE;

// The steps build on one another: openBar signs in and brings up the top bar, the mailbox steps
// start from that bar and close the list behind them, and compare needs the signed-in user.
struct WalletWalk : SignedInWalk {
  using SignedInWalk::SignedInWalk;

  // The list may have the focus while a request is still running, so the loading indicator must be
  // gone, too.
  static bool isListShown() { return Popup::Focused().as<MessageListPopup>() && !LoadingIndicator::IsActive(); }

  void openBar() {
    signIn();
    tap("LobbyScene/inventory");
    reach(Inventory);
    game.stop("top bar");
  }

  // Answers all that opens over the list, with a picture of each kind.
  void answerPopups() {
    // Ends after ten looks in a row, about a second, with nothing but the list on top. Any other
    // popup or a loading indicator sets the count back to 0. After 60 seconds the loop stops
    // without an error.
    double end = Time::now() + 60;
    for (int quiet = 0; quiet < 10 && Time::now() < end;) {
      game.run(0.1);
      auto popup = Popup::Focused();
      quiet = isListShown() ? quiet + 1 : 0;
      // A popup without a usable OK button is waited out, not tapped.
      if (!popup || popup.as<MessageListPopup>() || !popup->btnOk || !popup->btnOk.Interactable()) continue;
      // Time to finish opening. The popup may also close by itself meanwhile, hence the second
      // test.
      game.run(0.4);
      if (!popup || !popup->IsOpened()) continue;
      game.stop("reward " + std::to_string(++rewards));
      game.tap(popup->object()->name + "/btnOk");
    }
  }
  // Numbers the pictures, so that none takes the name of another.
  int rewards = 0;

  void openMailbox() {
    tap("TopView/moreButton");
    tap("TopView/messageButton");
    await("the mailbox", &isListShown);
    game.run(0.5);
  }
  // The size is set while the mailbox is closed, and the list is closed again after its picture,
  // so each size gets a newly opened one.
  void showMailbox() {
    for (auto [width, height] : {
             std::pair(1560, 720), {1024, 768},
               {1136, 640}
    }) {
      game.setScreen(width, height);
      game.run(1.5);
      openMailbox();
      game.stop("mailbox " + std::to_string(width));
      tap("Popup_Message_List/btnX");
      game.run(0.5);
    }
  }
  void readMail() {
    openMailbox();
    tap("Popup_Message_List/list/Container/0/btnDetail");
    game.run(1);
    game.stop("message");
    tap("Popup_Message_Contents/btnX");
    // Without this wait the next tap could meet the closing message or a loading indicator instead
    // of the list.
    await("the mailbox again", &isListShown);
    tap("Popup_Message_List/btnAllReceipt");
    answerPopups();
    game.stop("after all was received");
    tap("Popup_Message_List/tabs/select");
    game.stop("choices");
    tap("Popup_Message_List/btnX");
    game.run(0.5);
    game.stop("new balances");
  }

  void compare() {
    int64_t diamonds = 0, points = 0;
    // The server holds two fields for each currency, the game one sum: 100 in diamond and 30 in
    // freeDiamond must show as 130. The player is looked up without a test, so the sign-in has to
    // come first.
    server.run([&](standin::World& world) {
      auto& user = world.players.find(UserControl::ObjectID())->user;
      diamonds = standin::numberOf(user["diamond"]) + standin::numberOf(user["freeDiamond"]);
      points = standin::numberOf(user["rhythmPoint"]) + standin::numberOf(user["freeRhythmPoint"]);
    });
    // Printed before the comparison, so that the numbers can be read after a failure as well.
    fmt::print("  diamonds {} ({} on the server), rhythm points {} ({})\n", UserControl::Diamond(), diamonds,
               UserControl::RhythmPoint(), points);
    if (UserControl::Diamond() != diamonds || UserControl::RhythmPoint() != points)
      throw std::runtime_error("the game and the server disagree about the balances");
  }
};

// The inner braces destroy the walk before UserControl is closed, so whatever the walk does at its
// end still finds the user's data open.
void WalkWallet(Headless& game) {
  {
    WalletWalk walk(game);
    walk.openBar();
    walk.showMailbox();  // on other screens, too
    walk.readMail();
    walk.compare();
    walk.expectFilledPorts({"UserControl_", "MessageAssist_", "MessageControl_", "ProvideControl_"});
  }
  UserControl::Close();
}

Tour tour{"wallet", WalkWallet};

}  // namespace
