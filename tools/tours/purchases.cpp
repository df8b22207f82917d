// A new guest buys: for real money, for the game's currencies, a membership, and recommended products until their
// points bring a card. A purchase whose answer is lost is finished by the next sign-in. What the game then says of the
// balances is what the server says.
#include "app/popups/notices/purchase.h"
#include "app/system_control.h"
#include "server/wallet.h"
#include "store/points/screens/point_reward_card_select_popup.h"
#include "tools/tours/store_walk.h"
#include "wallet/user_wallet.h"

namespace {

using enum SCENE_TYPE;

struct PurchasesWalk : StoreWalk {
  using StoreWalk::StoreWalk;

  void chooseCard() {  // for a full gauge
    onAllScreens([this](auto& width) { stop("cards to choose " + width); });
    game.tap(findFirst<ThemeCardsView>()->cards->children().front());
    game.run(0.5);
    stop("a card");
    tap("Popup_PointReward/btnDetail");
    stop("its details");
    tap("Popup_PointReward/btnPortraitOk");
    tap("Popup_PointReward/btnUse");
    game.run(1);
  }

  bool answers(const Popup& popup, const std::string& what) override {
    auto& name = popup.object()->name;
    if (name == "Popup_Message_List" && !game.dump("Popup_Message_List/btnX").empty()) {
      game.run(1);  // where a membership's presents lie
      stop(what + " by mail");
      game.tap("Popup_Message_List/btnX");
      return true;
    }
    if (name != "Popup_PointReward" || game.dump("Popup_PointReward/cards").empty()) return false;
    chooseCard();
    return true;
  }

  void showPanel() {
    onAllScreens([this](auto& width) {
      openStore("diamondButton");
      stop("store " + width);
      buy(1);
      awaitObject("Purchase/Pay");
      stop("payment " + width);
      tap("Purchase/Cancel");
      answerAll("cancelled " + width);
      leaveStore();
    });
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
    inKorean([this] {
      openStore("diamondButton");
      buy(1);
      awaitObject("Purchase/Pay");
      stop("payment in Korean");
      tap("Purchase/Cancel");
      answerAll("cancelled in Korean");
      leaveStore();
    });

    openStore("diamondButton");
    pay(1, "diamonds");
    leaveStore();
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
    leaveStore();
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
                 walk.pay(15, "membership");
                 ViewControl::OpenMembershipPopup();  // as the lobby does
                 walk.awaitObject("Popup_Info_Membership");
                 game.run(0.5);
                 walk.stop("memberships");
                 walk.tap("Popup_Info_Membership/btnX");
                 walk.openMenu(101);
                 for (auto what : {"points", "full gauge"}) walk.pay(17, what);
                 walk.compare("after recommended products");
                 walk.loseAnAnswer();
                 walk.expectFilledPorts({"ZVP", "StoreControl", "StoreAssist", "CardPackYear", "RecommendStore"});
               }};

}  // namespace
