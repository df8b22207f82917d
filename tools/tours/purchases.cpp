// A new guest buys: for real money, for the game's currencies, a membership, and recommended products until their
// points bring a card. A purchase whose answer is lost is finished by the next sign-in. What the game then says of the
// balances is what the server says.
#include "app/overlays/loading_indicator.h"
#include "app/popups/notices/purchase.h"
#include "app/system_control.h"
#include "app/texts/locale.h"
#include "server/wallet.h"
#include "store/points/screens/point_reward_card_select_popup.h"
#include "tools/tours/signed_in_walk.h"
#include "tools/tours/touch_product.h"
#include "wallet/user_wallet.h"

namespace {

using enum SCENE_TYPE;

struct PurchasesWalk : SignedInWalk {
  using SignedInWalk::SignedInWalk;

  const std::string store = "Popup_Store";
  int number = 0;
  void stop(const std::string& name) { game.stop(fmt::format("{:02} {}", ++number, name)); }

  void awaitStore() {
    await("the store", [this] {
      auto popup = Popup::Focused();
      return popup && popup->object()->name == store && !LoadingIndicator::IsActive() && popup->IsOpened() &&
             !game.dump(store + "/btnX").empty();
    });
    game.run(0.5);
  }
  void openStore(const std::string& counter) {
    tap("TopView/" + counter);
    awaitStore();
  }
  void closeStore() {
    tap(store + "/btnX");
    game.run(0.5);
  }

  void chooseCard() {  // for a full gauge
    for (auto [width, height] : {
             std::pair(1560, 720), {1024, 768},
               {1136, 640}
    }) {
      game.setScreen(width, height);
      game.run(1);
      stop("cards to choose " + std::to_string(width));
    }
    game.tap(findFirst<PointRewardDetailCellview>()->cards->children().front());
    game.run(0.5);
    stop("a card");
    tap("Popup_PointReward/btnDetail");
    stop("its details");
    tap("Popup_PointReward/btnPortraitOk");
    tap("Popup_PointReward/btnUse");
    game.run(1);
  }

  // Whatever opens over the store, with a picture of each, until the store is in front again.
  void answerAll(const std::string& what) {
    double end = Time::now() + 90;
    for (int quiet = 0, seen = 0; quiet < 10; game.run(0.1)) {
      if (Time::now() > end) throw std::runtime_error("the store doesn't come back after: " + what);
      auto popup = Popup::Focused();
      bool isStore = popup && popup->object()->name == store && !LoadingIndicator::IsActive();
      quiet = isStore && !game.dump(store + "/btnX").empty() ? quiet + 1 : 0;
      if (popup && popup->object()->name == "Popup_Message_List" && !LoadingIndicator::IsActive() &&
          !game.dump("Popup_Message_List/btnX").empty()) {
        game.run(1);  // where a membership's presents lie
        stop(what + " by mail");
        game.tap("Popup_Message_List/btnX");
        continue;
      }
      if (popup && popup->object()->name == "Popup_PointReward" && !game.dump("Popup_PointReward/cards").empty()) {
        chooseCard();
        continue;
      }
      if (!popup || isStore || !popup->btnOk || !popup->btnOk.Interactable()) continue;
      game.run(0.5);
      if (!popup || !popup->IsOpened()) continue;
      stop(fmt::format("{} {}", what, ++seen));
      game.tap(popup->object()->name + "/btnOk");
    }
  }
  void pay(int16_t product, const std::string& what) {
    buy(product);
    tap("Purchase/Pay");
    answerAll(what);
  }
  void buy(int16_t product) {  // and says yes
    touchProduct(game, product);
    tap("Popup_Store_Buy/btnOk");
  }
  void openGroup(int tabGroup) {  // of menus; shows the first one
    tap(fmt::format("{}/content/{}", store, tabGroup));
    awaitStore();
  }

  void showPanel() {
    for (auto [width, height] : {
             std::pair(1560, 720), {1024, 768},
               {1136, 640}
    }) {
      game.setScreen(width, height);
      game.run(1);
      openStore("diamondButton");
      stop("store " + std::to_string(width));
      buy(1);
      awaitObject("Purchase/Pay");
      stop("payment " + std::to_string(width));
      tap("Purchase/Cancel");
      answerAll("cancelled " + std::to_string(width));
      closeStore();
    }
  }

  void compare(const std::string& when) {
    std::string server;
    this->server.run([&](standin::World& world) {
      auto& player = *world.players.find(UserControl::ObjectID());
      for (auto field : {"diamond", "freeDiamond", "rhythmPoint", "freeRhythmPoint", "quarvCoin", "freeQuarvCoin"})
        server += fmt::format("{} ", standin::numberOf(player.user[field]));
    });
    auto here = fmt::format("{} {} {} {} {} {} ", UserControl::PaidDiamond(), UserControl::FreeDiamond(),
                            UserControl::PaidRhythmPoint(), UserControl::FreeRhythmPoint(),
                            UserControl::PaidQuarvCoin(), UserControl::FreeQuarvCoin());
    if (here != server) throw std::runtime_error(fmt::format("{}: the game has {}, the server {}", when, here, server));
  }

  void buyDiamonds() {
    showPanel();
    LocaleControl::SetLanguageCode(Language::koKR);
    openStore("diamondButton");
    buy(1);
    awaitObject("Purchase/Pay");
    stop("payment in Korean");
    tap("Purchase/Cancel");
    answerAll("cancelled in Korean");
    closeStore();
    LocaleControl::SetLanguageCode(Language::enUS);

    openStore("diamondButton");
    pay(1, "diamonds");
    closeStore();
    stop("new balance");
    compare("after diamonds");
  }
  void buyForDiamonds() {
    openStore("rhythmPointButton");
    stop("rhythm points");
    buy(1);
    answerAll("rhythm points");
    buy(3);
    answerAll("more rhythm points");
    buy(3);
    answerAll("too dear");
    compare("after rhythm points");
  }

  void loseAnAnswer() {
    closeStore();
    openStore("diamondButton");
    server.fault("Store.buyDiamondCheck", "lost");
    buy(2);
    tap("Purchase/Pay");
    await("the notice", [this] {
      auto popup = Popup::Focused();
      return popup && popup->object()->name != store && popup->btnOk && popup->btnOk.Interactable();
    });
    game.run(0.5);
    stop("no answer");
    game.tap(Popup::Focused()->object()->name + "/btnOk");  // the game starts all over
    reach(Lobby, 120);
    game.run(2);
    for (int popups = 0; Popup::OpenCount() && popups < 10; popups++) {
      game.back();
      game.run(0.7);
    }
    tap("LobbyScene/inventory");
    reach(Inventory);
    stop("after the next sign-in");
    compare("after a lost answer");
  }
};

Tour purchases{"purchases", [](Headless& game) {
                 PurchasesWalk walk(game);
                 walk.signIn();
                 walk.tap("LobbyScene/inventory");
                 walk.reach(Inventory);
                 walk.buyDiamonds();
                 walk.buyForDiamonds();
                 walk.openGroup(StoreMenuControl::Recommand1);
                 walk.pay(13, "membership");
                 ViewControl::OpenMembershipPopup();  // as the lobby does
                 walk.awaitObject("Popup_Info_Membership");
                 game.run(0.5);
                 walk.stop("memberships");
                 walk.tap("Popup_Info_Membership/btnX");
                 for (auto what : {"points", "full gauge"}) walk.pay(15, what);
                 walk.compare("after recommended products");
                 walk.loseAnAnswer();
                 walk.expectFilledPorts({"ZVP", "StoreControl", "StoreAssist", "CardPackYear", "RecommendStore"});
               }};

}  // namespace
