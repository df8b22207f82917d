// A new guest in the special stores. He buys artist packs, uses one and sees its autograph, visits his personal store,
// and decorates his lobby. Each by taps.
#include "app/system_control.h"
#include "app/texts/locale.h"
#include "foundation/event_bus.h"
#include "server/player.h"
#include "specialstores/packs/artist_pack_data_control.h"
#include "specialstores/shop/my_store_control.h"
#include "specialstores/shop/my_store_info_control.h"
#include "stage/game_stage.h"
#include "tools/tours/result_of_play.h"
#include "tools/tours/result_walk.h"
#include "tools/tours/store_walk.h"
#include "wallet/user_profile.h"
#include "wallet/user_wallet.h"

namespace {

// Holds the steps of one guest's visit, which Walk calls in a fixed order. They are not
// independent: a step starts on the screen where the one before it ended and builds on what was
// bought, closed or put into use earlier.
struct SpecialStoresWalk : StoreWalk {
  using StoreWalk::StoreWalk;

  // Neither write reaches the other side, so the same two amounts are set in the server's world
  // and in UserControl. Change them together, or the wallets differ before anything is bought.
  void makeRich() {  // on both sides
    server.run([](standin::World& world) {
      // The result of find is dereferenced unchecked, so signIn has to come first, with
      // UserControl::ObjectID() naming a player the server knows.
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
    // answers() reads this while answerAll works through the popups. It is cleared afterwards, so
    // later calls of answerAll no longer look for the part.
    instead_ = instead;
    answerAll(what);
    instead_.clear();
  }
  // Returns true when the popup was dealt with here and false to leave it to the caller. An opened
  // box is checked first, so it gets its own handling even while instead_ is set.
  bool answers(const Popup& popup, const std::string& what) override {
    if (popup.object()->name == "Popup_MyShop_Open") {
      game.run(0.6);
      // With an empty name the box is opened just the same, without the two stops.
      if (!what.empty()) stop(what + ", closed");
      game.tap("Popup_MyShop_Open/btnOk");
      game.run(0.5);
      if (!what.empty()) stop(what + ", opening");
      game.run(1);
      return true;
    }
    if (instead_.empty()) return false;
    auto path = popup.object()->name + "/" + instead_;
    // An empty dump means that this popup has no such part. With "btnUse" as instead_, a popup
    // without that button is left to the usual answer, and the first one that has it gets the tap.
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
    // Passing "btnUse" makes the walk touch that button wherever a popup offers it, which is how
    // the pack comes into use. The check two lines on fails if no popup did.
    use("btnUse", "a pack for diamonds");
    stop("the pack in use");
    // Compares the code of the pack that UserControl has in use. visitAutographs needs this state
    // later, so a failure here stops the tour before the signed buttons are looked at.
    if (UserControl::ArtistPackCode() != 2) throw std::runtime_error("the pack isn't in use");
  }
  void visitShop() {
    openGroup(6);
    everywhere("personal store");
    auto& goods = MyStoreInfoControl::DisplayData()->info->storeList;
    int seen = 0;
    for (size_t place = 0; place < goods.size(); place++) {
      bool isBox = goods[place].goodsType == 2;
      // The first two goods are bought whatever they are. After that, goods are passed over until
      // a box comes; the box raises seen to 3, and from then on nothing is skipped. With the types
      // 1, 1, 1, 2, 1 places 0, 1, 3 and 4 are bought.
      if (seen == 2 && !isBox) continue;
      seen++;
      tap(fmt::format("{}/goods/{}/storebutton", store, place));
      awaitObject("Popup_Store_Buy/btnOk");
      answerAll(isBox ? "a box" : "goods");
    }
    stop("after the goods");
    // The fault must be in place before the tap, as the tap sends the request whose answer is to
    // be lost.
    server.fault("Store.resetMyStoreList", "lost");
    tap(store + "/goods/paidButton");
    answerAll("new goods, whose answer is lost");
    stop("after new goods");
    // Follows the new goods, so loseAnswer fetches the list again instead of using the one from
    // above. The wallets are compared after both lost answers.
    loseAnswer();
    expectSameWallet();
  }
  void loseAnswer() {  // of a purchase: the player asks again, and pays once
    auto& goods = MyStoreInfoControl::DisplayData()->info->storeList;
    // Balance and price are read before the purchase, because both the balance and the goods can
    // change with it. At 1,000 points and a price of 100, exactly 900 must remain: 800 would mean
    // paid twice, 1,000 not at all. Only rhythm points are compared, so the first goods must cost
    // those.
    int32_t before = UserControl::RhythmPoint(), price = MyStoreControl::Find(goods[0].myStoreDataCode)->Price();
    server.fault("Store.buyMyStore", "lost");
    tap(store + "/goods/0/storebutton");
    answerAll("goods, whose answer is lost");
    if (UserControl::RhythmPoint() != before - price) throw std::runtime_error("it wasn't paid once");
  }

  // --- The pack in use signs three buttons.

  void visitAutographs() {
    game.run(1);
    stop("the lobby is signed");
    tap("LobbyScene/btnReady");
    awaitSongs();
    game.run(1);
    stop("the songs are signed");
    // The song is chosen and the play started through GameControl instead of by taps, so the
    // selection has to be set before StageStart.
    GameControl::SetSelectedMusicCode(1);
    // The callback writes to this local by reference, so the function has to wait for the answer
    // before it goes on. Any result counts; its value isn't looked at.
    std::optional<int32_t> answer;
    GameControl::StageStart([&](int32_t result) { answer = result; });
    await("the start of a play", [&] { return answer.has_value(); });
    // No stage is played here: a result is made for the group of the selected song, and the Result
    // scene is then opened directly. The selection from above must still stand.
    ResultOfPlay(GameControl::SelectedMusic()->GroupCode());
    SceneControl::OpenScene(SCENE_TYPE::Result);
    reach(SCENE_TYPE::Result);
    FinishResult(*this);
    stop("the result is signed");
    tap("btnLobby");
    while (SceneControl::SceneId() != SCENE_TYPE::Lobby) closePopup(), game.run(0.1);  // who was passed
    reachHub();
  }

  // --- Offers

  void lookAtOffers() {  // they lie over the lobby when he comes, some from the demo's fourth day on
    // The clock is moved by 96 hours while the guest is in the lobby. Going to the inventory and
    // back then makes him enter the lobby on the later day, and the loop closes what comes up
    // until the offers' check box is there.
    moveClock(std::chrono::hours(4 * 24));
    tap("LobbyScene/inventory");
    reach(SCENE_TYPE::Inventory);
    game.back();
    while (game.dump("Popup_PopupListStore/todayCheckBox").empty()) closePopup(), game.run(0.1);  // it is another day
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
    // The purchase is over once the offers are there, nothing is loading and they have the focus
    // again. The order of the tests matters: Popup::Focused() is dereferenced only after the dump
    // has shown that a popup is open.
    while (game.dump("Popup_PopupListStore/todayCheckBox").empty() || LoadingIndicator::IsActive() ||
           Popup::Focused()->object()->name != "Popup_PopupListStore") {
      closePopup();
      game.run(0.3);
    }
    game.run(0.5);
    stop("after an offer");
    // Ticking this closes the offers for the day, which is the state startAgain tests. Without it
    // the offers would rightly come again.
    tap("Popup_PopupListStore/todayCheckBox");
    reachHub();
  }
  void startAgain() {  // they stay away for today, unless the player asks for them
    SystemControl::Reset();
    // The old lobby has to be gone first. Otherwise the next wait could be satisfied by the screen
    // from before the reset and would prove nothing.
    await("a new start", [] { return SceneControl::SceneId() != SCENE_TYPE::Lobby; });
    // Between two popups nothing has the focus, so the null test has to come before the name is
    // read.
    auto isFront = [](std::string_view name) { return Popup::Focused() && Popup::Focused()->object()->name == name; };
    await(
        "the lobby without offers",
        [&] {
          // This test must stay ahead of closePopup, which could otherwise close the offers before
          // they are noticed.
          if (isFront("Popup_PopupListStore")) throw std::runtime_error("the offers were closed for today");
          closePopup();
          // The button alone isn't enough: popups may still be open or a wait still running over
          // the lobby. Only when all of this is settled can the offers be said to have stayed
          // away.
          return !game.dump("LobbyScene/btnReady").empty() && !Wait::IsActive() && Popup::OpenCount() == 0;
        },
        120);
    openStore("diamondButton");
    // Being closed for today concerns only the offers that come by themselves; from this button
    // they must open all the same.
    tap(store + "/specials");
    awaitObject("Popup_PopupListStore/btnX");
    game.run(1);
    stop("offers from the store");
    tap("Popup_PopupListStore/btnX");
    awaitStore();
    leaveStore();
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
    // The same button has a second meaning now. Before the purchase it led to the question about
    // buying; now that the background is owned, it puts it into the slideshow.
    tap("Popup_MyLobby_StoreDetailInfo/action");
    game.run(1);
    stop("it is in the slideshow");
    game.run(3);  // until the toast has gone
    tap("Popup_MyLobby_StoreDetailInfo/leader/toggle");
    // -1 means that no background is set on the card, so any other value shows that the toggle has
    // taken effect.
    await("the player's card", [] { return UserControl::LeaderBackground() != -1; });
    game.run(1);
    stop("it is on the player's card");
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

  // --- The same in Korean

  static void speak(Language language) {
    // Setting the code doesn't by itself tell the views that already show text, so the
    // notification for the top view follows, and must come after it.
    LocaleControl::SetLanguageCode(language);
    BroadcastTunnel<std::string, NoArgs>::Notify(EventKeys::TopViewText);
  }
  void inKorean() {
    // The language is shared by the whole program, so the one found here is put back at the end of
    // the step.
    auto own = LocaleControl::LanguageCode();
    speak(Language::koKR);
    openStore("diamondButton");
    // The first entry spells out std::pair so that the type of the list can be deduced; the
    // entries in bare braces follow it.
    for (auto [group, name] : {
             std::pair(8, "artist packs"), {6, "personal store"          },
               {7, "backgrounds in the store"}
    }) {
      openGroup(group);
      game.run(1);
      stop(fmt::format("Korean, {}", name));
    }
    tap(store + "/specials");
    awaitObject("Popup_PopupListStore/btnX");
    game.run(1);
    stop("Korean, offers");
    tap("Popup_PopupListStore/btnX");
    awaitStore();
    leaveStore();
    tap("LobbyScene/backgrounds");
    awaitObject("Popup_MyLobby_Store/tabs");
    game.run(1);
    stop("Korean, backgrounds");
    tap("Popup_MyLobby_Store/btnX");
    speak(own);
  }

 private:
  // Path of a part below the popup's own name, such as "btnUse". It is empty except during use(),
  // and empty means that nothing is to be touched instead.
  std::string instead_;
};

void Walk(Headless& game) {
  {
    // The block ends the walk's life before UserControl::Close(), so nothing in its destructor
    // meets a closed UserControl.
    SpecialStoresWalk walk(game);
    walk.signIn();
    walk.makeRich();
    // The offers come first because startAgain tests that they stay closed. buyPack has to precede
    // visitAutographs, and buyBackground the stop at the slideshow. The wallets are compared at
    // the end, when the buying is done.
    walk.lookAtOffers();
    walk.startAgain();
    walk.buyPack();
    walk.visitShop();
    walk.leaveStore();
    walk.visitAutographs();
    walk.buyBackground();
    walk.game.run(6);
    walk.stop("the lobby with a slideshow");
    walk.visitBackgrounds();
    walk.inKorean();
    walk.expectSameWallet();
    walk.expectFilledPorts({"PopupListStore", "ArtistPackData"});
  }
  UserControl::Close();
}

Tour tour{"specialstores", Walk};

}  // namespace
