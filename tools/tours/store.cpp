// A new guest looks through the whole store, on all screens and in both languages. He looks into a pack, buys one thing
// of each kind, as much as there is of some, and uses a ticket. When he has spent all, a new name is too dear: the
// notice leads him back, and he pays with real money. In the end he is where he was. Another tour sends a present.
#include "app/texts/locale.h"
#include "foundation/string.h"
#include "store/products/card_inven_expand_store_control.h"
#include "tools/tours/store_walk.h"
#include "wallet/user_wallet.h"

namespace {

// The steps share one wallet, and the later ones depend on its being spent: the notice about a new
// name comes only when the diamonds no longer suffice.
struct WholeStoreWalk : StoreWalk {
  using StoreWalk::StoreWalk;

  void show(const std::string& popup, const std::string& name) {
    awaitObject(popup);
    // A popup can exist while its contents are still loading, so the end of loading is awaited
    // before the picture.
    await(popup, [] { return !LoadingIndicator::IsActive(); });
    game.run(1);
    stop(name);
  }
  // Looks for the text anywhere in the dump of the part, so a longer text that contains it passes
  // too. The error carries the whole dump.
  void expect(const std::string& part, const std::string& text) {
    auto shown = game.dump(part);
    if (shown.find(text) == shown.npos)
      throw std::runtime_error(fmt::format("{} doesn't say \"{}\":\n{}", part, text, shown));
  }

  // --- Looking around

  void lookAround(const std::string& where) {
    openStore("diamondButton");
    stop("diamonds " + where);
    // The numbers identify tab groups and aren't positions, hence the gaps. The diamonds have
    // their stop before the loop, since the store opens there.
    std::pair<int, const char*> groups[] = {
        {0, "news"     },
        {1, "for you"  },
        {2, "packs"    },
        {4, "tickets"  },
        {9, "inventory"}
    };
    for (auto& [tabGroup, name] : groups) {
      openGroup(tabGroup);
      stop(fmt::format("{} {}", name, where));
    }
    leaveStore();
  }
  void lookAroundEverywhere() {
    auto own = LocaleControl::LanguageCode();
    onAllScreens([this](auto& width) {
      for (auto language : {Language::koKR, Language::enUS}) {
        // The language changes while the store is closed. lookAround opens and leaves the store
        // each time, so its texts are made in the new language.
        LocaleControl::SetLanguageCode(language);
        lookAround(width + (language == Language::koKR ? " Korean" : " English"));
      }
    });
    LocaleControl::SetLanguageCode(own);
  }

  void lookClosely() {
    openStore("diamondButton");
    openMenu(3001);
    stop("rhythm points");
    openGroup(1);
    openMenu(102);
    stop("live themes");
    openMenu(101);
    stop("points");
    tap(store + "/btnTitle");
    show("Popup_Notice_1Btn", "about points");
    tap("Popup_Notice_1Btn/btnOk");
    awaitStore();
    openGroup(0);
    // Long enough for the news to turn without a touch, so the tap below meets a later one.
    game.run(5.5);
    stop("news that have turned");
    tap(store + "/news/scroller/Container/1");
    awaitStore();
    stop("where they lead");
    tap(store + "/ways/odds");
    awaitObject("Webview/closeBtn");
    game.run(2);
    stop("odds");
    tap("Webview/closeBtn");
    awaitStore();
  }
  void lookIntoAPack() {
    openGroup(2);
    while (game.dump(store + "/previewButton").empty()) {  // packs of a year have one
      // Drags 200 to the left and lets the strip settle before looking again. The loop needs a
      // pack with a preview somewhere along the strip to come to its end.
      game.drag({900, 300}, {700, 300});
      game.run(0.7);
    }
    game.tap(store + "/previewButton");
    show("Popup_CardPack_Preview", "what a pack may hold");
    tap("Popup_CardPack_Preview/menuBase/2");
    show("Popup_CardPack_Preview", "of one group");
    tap("Popup_CardPack_Preview/btnX");
    awaitStore();
  }

  // --- Buying

  void buyFrom(int tabGroup, int menu, int16_t product, const std::string& what) {
    // The group has to be opened before the menu, as the menu belongs to it: 3002 lies in group 3,
    // 4000 in group 4.
    openGroup(tabGroup);
    openMenu(menu);
    touchProduct(game, product);
    awaitObject("Popup_Store_Buy/btnOk");
    answerAll(what);
    stop("after " + what);
  }
  void buyOneOfEach() {
    // The same product is bought twice, which uses up its stock. "Sold out" must be read before
    // the next purchase opens another group and the strip shows other products.
    for (auto what : {"headphones", "the last headphones"}) buyFrom(3, 3002, 1, what);
    expect(store + "/strip", LocaleControl::GetString(900002011));  // "Sold out"
    buyFrom(2, 2001, 5, "a pack");
    buyFrom(4, 4000, 1, "a ticket");
    buyFrom(3, 3001, 3, "too dear");
  }
  void useArtistTicket() {
    openGroup(4);
    openMenu(4001);
    stop("artist tickets");
    tap(store + "/0/whole/specialWide/useButton");
    show("Popup_ChangeGroup/itemBase/2", "whose artist");
    tap("Popup_ChangeGroup/itemBase/2");
    answerAll("an artist ticket");
    stop("after an artist ticket");
  }

  static int32_t priceOfPlaces() {  // 0: there are no more
    // Looks up the step by the number of expansions already made, which gives the next one to buy.
    // After the last step nothing is found.
    auto next = CardInvenExpandStoreControl::Find(UserControl::CardInvenExpandCount());
    return next ? int32_t(next->Price()) : 0;
  }
  void buyPlaces() {  // as long as he can pay them
    openGroup(9);
    std::string what = "places";
    // The price is asked for anew in each round, as every purchase moves on to the next step. With
    // 50 diamonds and steps of 20, two are bought and 10 diamonds remain. It ends too when no step
    // is left.
    while (priceOfPlaces() && priceOfPlaces() <= UserControl::Diamond()) {
      tap(store + "/item/storebutton");
      awaitObject("Popup_Store_Buy/btnOk");
      // Passes the name on and leaves an empty one behind, so just the first purchase is named and
      // the repeats go by without a name.
      answerAll(std::exchange(what, ""));
    }
    stop("after places");
  }

  // --- Ways into the store, and out of it

  void comeFromTheLobby() {
    game.back();
    reachHub();
    tap("LobbyScene/store");
    awaitStore();
    stop("from the lobby");
    leaveStore();
  }
  void comeFromANotice() {
    tap("TopView/player");
    tap("Popup_Info/btnEdit");
    tap("Popup_Info_Edit/name/change");
    fill("Popup_Input_2Btn/input", "Minari");
    tap("Popup_Input_2Btn/btnOk");
    tap("Popup_Confirm_2Btn/btnOk");
    // buyPlaces has spent the diamonds before, which is why confirming the name leads to this
    // notice and not to a new name.
    show("Popup_Notice_1Btn/btnOk", "not enough for a new name");
    tap("Popup_Notice_1Btn/btnOk");
    awaitStore();
    stop("where the notice leads");
  }
  void payWithMoney() {
    pay(4, "real money");
    stop("after real money");
    // Compares the balance as it is written, with a comma after each three digits: 1200 has to
    // appear as "1,200".
    expect(store + "/balances/diamonds", StringExtension::ToCommaSeparatedStringI(UserControl::Diamond(), 3));
    // Goes on where the first call ran out of diamonds. This time the payment has to cover all the
    // steps that are left, or the text expected next doesn't appear.
    buyPlaces();
    expect(store + "/item", LocaleControl::GetString(60103001));  // "Full size reached"
    leaveStore();
    // The question about the name stayed open beneath the notice's way into the store, and has to
    // be there again when the store is left.
    show("Popup_Input_2Btn", "the question from before");
  }
};

void WalkStore(Headless& game) {
  {
    WholeStoreWalk walk(game);
    walk.signIn();
    // The tour enters the store from the inventory and not from the lobby, so that leaving it
    // later can show that the guest returns to where he was.
    walk.tap("LobbyScene/inventory");
    walk.reach(SCENE_TYPE::Inventory);
    walk.lookAroundEverywhere();
    walk.lookClosely();
    walk.lookIntoAPack();
    walk.buyOneOfEach();
    walk.useArtistTicket();
    // Must come before comeFromANotice, which needs a guest without enough diamonds.
    walk.buyPlaces();
    walk.leaveStore();
    walk.stop("the screen from before");
    walk.comeFromTheLobby();
    walk.comeFromANotice();
    walk.payWithMoney();
    walk.expectFilledPorts({"StoreAssist", "StorePopup", "StoreMenuControl"});
  }
  UserControl::Close();
}

Tour tour{"store", WalkStore};

}  // namespace
