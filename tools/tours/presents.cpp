// A new guest reads the odds of card packs, looks at what they may bring, and sends a pack to another player: after a
// wrong name, with a message that he goes back to once.
#include "tools/tours/store_walk.h"

namespace {

struct PresentsWalk : StoreWalk {
  using StoreWalk::StoreWalk;

  void onAllScreens(const std::string& name) {
    for (auto [width, height] : {
             std::pair(1560, 720), {1024, 768},
               {1136, 640}
    }) {
      game.setScreen(width, height);
      game.run(1.5);
      stop(fmt::format("{} {}", name, width));
    }
  }

  void readOdds() {
    tap("Popup_Store/ways/odds", 60);
    game.run(3);
    onAllScreens("odds");
    game.back();
    awaitStore();
  }

  void lookInside(int16_t pack) {
    touchProduct(game, pack, "picture/detail");
    awaitObject("Popup_CardPack_Preview/btnOk");
    game.run(2);
    onAllScreens(fmt::format("cards {}", pack));
    tap("Popup_CardPack_Preview/menuBase/2");
    game.run(2);
    stop(fmt::format("cards {} of a group", pack));
    game.drag({568, 200}, {568, 400});
    game.run(2);
    stop(fmt::format("cards {} further down", pack));
    tap("Popup_CardPack_Preview/RightButton");
    tap("Popup_CardPack_Preview/btnX");
    awaitStore();
  }

  void write(const std::string& nickname, const std::string& message) {
    fill("Popup_Store_Send/nickname", nickname);
    fill("Popup_Store_Send/message", message);
    tap("Popup_Store_Send/btnOk");
  }
  void sendPack() {
    server.run([](standin::World& world) { world.players.add().nickname = "Joon"; });
    touchProduct(game, 2);
    tap("Popup_Store_Buy/btnGift");
    awaitObject("Popup_Store_Send/btnOk");
    onAllScreens("present");
    write("Nobody", "Happy birthday!");
    awaitObject("Popup_Notice_1Btn/btnOk");
    stop("unknown name");
    tap("Popup_Notice_1Btn/btnOk");
    write("Joon", "Happy birthday! Play something loud today");
    awaitObject("Popup_Store_Send/receiver");
    onAllScreens("present to confirm");
    tap("Popup_Store_Send/btnOk");
    awaitObject("Popup_Store_Send/resultText");
    onAllScreens("present sent");
    tap("Popup_Store_Send/btnOk");
    awaitStore();
  }
};

Tour tour{"presents", [](Headless& game) {
            PresentsWalk walk(game);
            walk.signIn();
            walk.openStore("diamondButton");
            walk.readOdds();
            walk.openGroup(2);
            walk.lookInside(1);
            walk.lookInside(8);  // of one year
            walk.sendPack();
          }};

}  // namespace
