// A new guest in the special stores. He buys artist packs, uses one and sees its autograph, visits his personal store,
// and decorates his lobby. Each by taps.
#include "app/texts/locale.h"
#include "server/player.h"
#include "specialstores/packs/artist_pack_data_control.h"
#include "specialstores/shop/my_store_info_control.h"
#include "tools/tours/store_walk.h"
#include "wallet/user_wallet.h"

namespace {

struct SpecialStoresWalk : StoreWalk {
  using StoreWalk::StoreWalk;

  void makeRich() {  // on both sides
    server.run([](standin::World& world) {
      auto& player = *world.players.find(UserControl::ObjectID());
      player.user["freeDiamond"] = 9000;
      player.user["freeRhythmPoint"] = 900'000;
    });
    UserControl::SetFreeDiamond(9000);
    UserControl::SetFreeRhythmPoint(900'000);
  }
  void everywhere(const std::string& what) {
    onAllScreens([&](auto& width) { stop(what + " " + width); });
  }
  // Answers what opens, until the store is in front; `instead` is touched where it is seen.
  void use(const std::string& instead, const std::string& what) {
    instead_ = instead;
    answerAll(what);
    instead_.clear();
  }
  bool answers(const Popup& popup, const std::string& what) override {
    if (popup.object()->name == "Popup_MyShop_Open") {
      game.run(0.6);
      if (!what.empty()) stop(what + ", closed");
      game.tap("Popup_MyShop_Open/btnOk");
      game.run(0.5);
      if (!what.empty()) stop(what + ", opening");
      game.run(1);
      return true;
    }
    if (instead_.empty()) return false;
    auto path = popup.object()->name + "/" + instead_;
    if (game.dump(path).empty()) return false;
    game.run(0.6);
    game.tap(path);
    return true;
  }

  void buyPack() {
    openStore("diamondButton");
    openGroup(8);
    everywhere("artist packs");
    tap(store + "/0/left/detail");
    awaitObject("Popup_Store_Detail/btnOk");
    game.run(1);
    stop("a pack");
    tap("Popup_Store_Detail/btnOk");
    awaitStore();
    tap(store + "/0/right/btnBuy");
    awaitObject("Popup_Store_Buy/btnOk");
    game.run(0.6);
    stop("the question");
    use("btnUse", "a pack for diamonds");
    stop("the pack in use");
    if (UserControl::ArtistPackCode() != 2) throw std::runtime_error("the pack isn't in use");
  }
  void visitShop() {
    openGroup(6);
    everywhere("personal store");
    auto& goods = MyStoreInfoControl::DisplayData()->info->storeList;
    int seen = 0;
    for (size_t place = 0; place < goods.size(); place++) {
      bool isBox = goods[place].goodsType == 2;
      if (seen == 2 && !isBox) continue;
      seen++;
      tap(fmt::format("{}/goods/{}/storebutton", store, place));
      awaitObject("Popup_Store_Buy/btnOk");
      answerAll(isBox ? "a box" : "goods");
    }
    stop("after the goods");
    tap(store + "/goods/paidButton");
    answerAll("new goods");
    stop("after new goods");
  }

  // --- Offers

  void lookAtOffers() {  // they lie over the lobby when he comes
    tap("LobbyScene/inventory");
    reach(SCENE_TYPE::Inventory);
    game.back();
    awaitObject("Popup_PopupListStore/todayCheckBox", 60);
    game.run(1);
    everywhere("offers");
    tap("Popup_PopupListStore/0/detail");
    awaitObject("Popup_Notice_1Btn/btnOk");
    stop("more about an offer");
    tap("Popup_Notice_1Btn/btnOk");
    tap("Popup_PopupListStore/0/buy");
    awaitObject("Popup_Store_Buy/btnOk");
    game.run(0.6);
    stop("an offer");
    tap("Popup_Store_Buy/btnOk");
    tap("Purchase/Pay");
    while (game.dump("Popup_PopupListStore/todayCheckBox").empty() || LoadingIndicator::IsActive() ||
           Popup::Focused()->object()->name != "Popup_PopupListStore") {
      closePopup();
      game.run(0.3);
    }
    game.run(0.5);
    stop("after an offer");
    tap("Popup_PopupListStore/todayCheckBox");
    reachHub();
  }

  // --- Backgrounds

  void buyBackground() {
    openStore("diamondButton");
    openGroup(7);
    everywhere("backgrounds in the store");
    tap(store + "/backgrounds/Container/0/left");
    awaitObject("Popup_MyLobby_StoreDetailInfo/action");
    game.run(1);
    stop("a background");
    tap("Popup_MyLobby_StoreDetailInfo/action");
    awaitObject("Popup_Store_Buy/btnOk");
    game.run(0.6);
    stop("the question about it");
    tap("Popup_Store_Buy/btnOk");
    tap("Popup_Reward/btnOk");
    game.run(0.6);
    stop("it is bought");
    tap("Popup_MyLobby_StoreDetailInfo/action");
    game.run(1);
    stop("it is in the slideshow");
    tap("Popup_MyLobby_StoreDetailInfo/btnX");
    awaitStore();
    stop("the store after a background");
    leaveStore();
  }
  void visitBackgrounds() {
    tap("LobbyScene/right/arrow");
    game.run(0.5);
    tap("LobbyScene/backgrounds");
    awaitObject("Popup_MyLobby_Store/tabs");
    game.run(1);
    everywhere("backgrounds");
    tap("Popup_MyLobby_Store/tabs/1");
    game.run(0.5);
    stop("limited backgrounds");
    tap("Popup_MyLobby_Store/slotView/Container/0/left");
    awaitObject("Popup_MyLobby_StoreDetailInfo/action");
    game.run(1);
    stop("a limited background");
    tap("Popup_MyLobby_StoreDetailInfo/btnX");
    tap("Popup_MyLobby_Store/btnX");
    game.run(1);
  }

 private:
  std::string instead_;
};

void Walk(Headless& game) {
  {
    SpecialStoresWalk walk(game);
    walk.signIn();
    walk.makeRich();
    walk.lookAtOffers();
    walk.buyPack();
    walk.visitShop();
    walk.leaveStore();
    walk.buyBackground();
    walk.stop("the lobby");
    walk.visitBackgrounds();
    walk.expectFilledPorts({"PopupListStore", "ArtistPackData"});
  }
  UserControl::Close();
}

Tour tour{"specialstores", Walk};

}  // namespace
