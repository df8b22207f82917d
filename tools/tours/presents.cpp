// A new guest reads the odds of card packs, looks at what they may bring, and sends a pack to another player: after a
// wrong name, with a message that he goes back to once.
#include "server/wallet.h"
#include "store/gifts/store_send_assist.h"
#include "store/packs/card_pack_preview_assist.h"
#include "store/store_control.h"
#include "tools/tours/signed_in_walk.h"
#include "wallet/user_wallet.h"

namespace {

struct PresentsWalk : SignedInWalk {
  using SignedInWalk::SignedInWalk;

  void onAllScreens(const std::string& name) {
    for (auto [width, height] : {
             std::pair(1560, 720), {1024, 768},
               {1136, 640}
    }) {
      game.setScreen(width, height);
      game.run(1.5);
      game.stop(fmt::format("{} {}", name, width));
    }
  }

  void readOdds() {
    tap("TopView/diamondButton");
    tap("Popup_Store/ways/odds", 60);
    game.run(3);
    onAllScreens("odds");
    game.back();
    tap("Popup_Store/btnX");
    await("the end of the store", [] { return Popup::OpenCount() == 0; });
  }

  void lookInside(int32_t kind) {
    auto pack = CardStoreControl::Find(1);
    bool isDone = false;
    CardPackPreviewAssist::Open({}, kind, pack->Description(), [&](bool) { isDone = true; });
    awaitObject("Popup_CardPack_Preview/btnOk");
    game.run(2);
    onAllScreens(fmt::format("cards {}", kind));
    tap("Popup_CardPack_Preview/menuBase/2");
    game.run(2);
    game.stop(fmt::format("cards {} of a group", kind));
    game.drag({568, 200}, {568, 400});
    game.run(2);
    game.stop(fmt::format("cards {} further down", kind));
    tap("Popup_CardPack_Preview/RightButton");
    tap("Popup_CardPack_Preview/btnX");
    await("the end of the preview", [&] { return isDone; });
  }

  void write(const std::string& nickname, const std::string& message) {
    fill("Popup_Store_Send/nickname", nickname);
    fill("Popup_Store_Send/message", message);
    tap("Popup_Store_Send/btnOk");
  }
  void sendPack() {
    server.run([](standin::World& world) { world.players.add().nickname = "Joon"; });
    auto pack = CardStoreControl::Find(2);
    bool isDone = false;
    StoreSendAssist::Open({.itemType = StoreSendAssist::TYPE::CardPack,
                           .productPath = pack->ProductImagePath(),
                           .iconPath = pack->IconPath(),
                           .code = pack->Code(),
                           .price = pack->Price(),
                           .packIndex = pack->Index(),
                           .quantity = pack->Quantity(),
                           .eventCode = pack->EventCode(),
                           .analyticsData = pack->AnalyticsData()},
                          [&](bool) { isDone = true; });
    awaitObject("Popup_Store_Send/btnOk");
    onAllScreens("present");
    write("Nobody", "Happy birthday!");
    awaitObject("Popup_Notice_1Btn/btnOk");
    game.stop("unknown name");
    tap("Popup_Notice_1Btn/btnOk");
    write("Joon", "Happy birthday! Play something loud today");
    awaitObject("Popup_Store_Send/receiver");
    onAllScreens("present to confirm");
    tap("Popup_Store_Send/btnOk");
    awaitObject("Popup_Store_Send/resultText");
    onAllScreens("present sent");
    tap("Popup_Store_Send/btnOk");
    await("the end of the present", [&] { return isDone; });
  }
};

Tour tour{"presents", [](Headless& game) {
            PresentsWalk walk(game);
            walk.signIn();
            walk.readOdds();
            walk.lookInside(0);
            walk.lookInside(21);
            walk.sendPack();
          }};

}  // namespace
