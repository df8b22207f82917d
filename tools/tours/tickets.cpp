// A new guest opens the mailbox, takes the ticket for a card there, and chooses the group, then the card. The tickets
// of the store are opened by the tour.
#include "app/overlays/loading_indicator.h"
#include "carddata/tickets/select_group_assist.h"
#include "tools/tours/signed_in_walk.h"
#include "wallet/mail/message_control.h"

namespace {

struct TicketWalk : SignedInWalk {
  using SignedInWalk::SignedInWalk;

  void show(const std::string& object, const std::string& picture) {
    awaitObject(object);
    await(object, [] { return !LoadingIndicator::IsActive(); });
    game.run(0.6);
    game.stop(picture);
  }

  void useMail() {
    tap("LobbyScene/inventory");
    reach(SCENE_TYPE::Inventory);
    tap("TopView/moreButton");
    tap("TopView/messageButton");
    tap("Popup_Message_List/tabs/select");
    game.run(0.5);
    tap("Popup_Message_List/list/Container/0/btnReceipt");
    for (auto [width, height] : {
             std::pair(1560, 720), {1024, 768},
               {1136, 640}
    }) {
      game.setScreen(width, height);
      show("Popup_ChangeGroup/itemBase/0", fmt::format("groups {}", width));
    }
    tap("Popup_ChangeGroup/itemBase/0");
    show("Popup_SelectSubGroup/itemBase/0", "groups of a family");
    tap("Popup_SelectSubGroup/itemBase/0");
    show("Popup_SelectCard_Artist/itemBase/0", "one opens later");
    tap("Popup_SelectCard_Artist/btnCancel");
    tap("Popup_SelectSubGroup/btnX");
    tap("Popup_ChangeGroup/itemBase/2");
    show("Popup_SelectCard_Artist/itemBase/0", "cards");
    tap("Popup_SelectCard_Artist/itemBase/0");
    show("Popup_SelectCard_Detail/btnOk", "this card");
    tap("Popup_SelectCard_Detail/btnOk");
    show("Popup_Card_Get", "the card came");
    game.run(3);
    game.stop("the card is open");
  }

  void useBought(PaymentCategory category, const std::string& name) {
    Popup::CloseAll(true);
    game.run(0.5);
    SelectGroupAssist::Open_Store(0, 0, 12, category, {}, [](bool) {});
    tap("Popup_ChangeGroup/itemBase/2");
    if (category == PaymentCategory::SELECT_CARD)
      show("Popup_SelectCard_Artist/itemBase/0", name);
    else
      show("Popup_Ticket/btnOk", name);
  }
};

void WalkTickets(Headless& game) {
  {
    TicketWalk walk(game);
    walk.signIn();
    walk.useMail();
    walk.useBought(PaymentCategory::SELECT_CARD, "bought tickets");
    walk.useBought(PaymentCategory::SELECT_ARTIST, "for artists");
    walk.useBought(PaymentCategory::SELECT_GROUP, "for a group");
  }
  UserControl::Close();
}

Tour tour{"tickets", WalkTickets};

}  // namespace
