// A new guest looks through the whole store, on all screens and in both languages. He looks into a pack, buys one thing
// of each kind, finds one too dear, and comes back to where he was. Other tours pay with real money ("purchases") and
// send a present.
#include "app/overlays/loading_indicator.h"
#include "app/texts/locale.h"
#include "device/audio/bgm_player.h"
#include "server/wallet.h"
#include "store/store_popup.h"
#include "tools/tours/signed_in_walk.h"
#include "tools/tours/touch_product.h"
#include "ui/guide_menu/guide_menu_item_views.h"
#include "wallet/user_wallet.h"

namespace {

struct StoreWalk : SignedInWalk {
  using SignedInWalk::SignedInWalk;
  const std::string store = "Popup_Store";
  int number = 0;

  void stop(const std::string& name) { game.stop(fmt::format("{:02} {}", ++number, name)); }
  void awaitStore() {
    await("the store", [this] {
      auto popup = Popup::Focused();
      return popup && popup->object()->name == store && !LoadingIndicator::IsActive() &&
             !game.dump(store + "/btnX").empty();
    });
    game.run(0.6);
  }
  void touch(const std::string& part) {
    tap(store + "/" + part);
    awaitStore();
  }
  void openGroup(int tabGroup) {
    auto groups = findAll<GuideParentMenuItemView>();
    auto name = std::to_string(tabGroup);
    if (std::ranges::none_of(groups,
                             [&](auto& group) { return group->object()->name == name && group->accordion->isOn(); }))
      chooseMenu(fmt::format("{}/content/{}", store, tabGroup));
  }
  void openMenu(int menu) { chooseMenu(fmt::format("{}/childItemGroup/{}", store, menu)); }
  void chooseMenu(const std::string& path) {
    for (int pulls = 0;; pulls++) try {
        game.tap(path);
        return awaitStore();
      } catch (const std::exception&) {  // it must be pulled into sight
        if (pulls > 12) throw;
        game.drag({150, pulls < 6 ? 380.0 : 180.0}, {150, 280});
        game.run(0.5);
      }
  }
  void leave() {
    tap(store + "/btnX");
    await("its end", [] { return Popup::OpenCount() == 0; });
    game.run(0.5);
  }
  void show(const std::string& popup, const std::string& name) {
    awaitObject(popup);
    await(popup, [] { return !LoadingIndicator::IsActive(); });
    game.run(1);
    stop(name);
  }

  // Every menu, as far as one gets by a touch on its header.
  void lookAround(const std::string& where) {
    tap("TopView/diamondButton");
    awaitStore();
    stop("diamonds " + where);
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
    leave();
  }
  void lookAroundEverywhere() {
    for (auto [width, height] : {
             std::pair(1560, 720), {1024, 768},
               {1136, 640}
    }) {
      game.setScreen(width, height);
      game.run(1);
      for (auto language : {Language::koKR, Language::enUS}) {
        LocaleControl::SetLanguageCode(language);
        lookAround(fmt::format("{} {}", width, language == Language::koKR ? "Korean" : "English"));
      }
    }
  }

  void lookClosely() {
    tap("TopView/diamondButton");
    awaitStore();
    openMenu(3001);
    openMenu(3002);
    openGroup(1);
    openMenu(101);
    stop("points");
    tap(store + "/btnTitle");
    show("Popup_Notice_1Btn", "about points");
    tap("Popup_Notice_1Btn/btnOk");
    awaitStore();
    openMenu(102);
    openGroup(0);
    game.run(5.5);
    stop("news that have turned");
    touch("news/scroller/Container/1");
    stop("where they lead");
    tap(store + "/ways/odds");
    awaitObject("Webview/closeBtn");
    game.run(2);
    stop("odds");
    tap("Webview/closeBtn");
    awaitStore();
  }

  // Answers what opens until the store is back.
  void readOn(const std::string& what) {
    double end = Time::now() + 60;
    for (int quiet = 0, seen = 0; quiet < 10; game.run(0.1)) {
      if (Time::now() > end) throw std::runtime_error("the store doesn't come back after: " + what);
      auto popup = Popup::Focused();
      bool isStore = popup && popup->object()->name == store;
      quiet = isStore && !LoadingIndicator::IsActive() ? quiet + 1 : 0;
      if (!popup || isStore || LoadingIndicator::IsActive()) continue;
      game.run(0.6);
      if (!popup || !popup->IsOpened()) continue;
      auto& button = popup->btnOk && popup->btnOk.gameObject->activeInHierarchy() ? popup->btnOk : popup->btnCancel;
      if (!button || !button.Interactable()) continue;
      stop(fmt::format("{} {}", what, ++seen));
      game.tap(button.gameObject);
    }
    game.run(0.5);
    stop("after " + what);
  }
  void buy(int tabGroup, int menu, int16_t product, const std::string& what) {
    openGroup(tabGroup);
    openMenu(menu);
    touchProduct(game, product);
    awaitObject("Popup_Store_Buy/btnOk");
    readOn(what);
  }
  void lookIntoAPack() {
    openGroup(2);
    while (game.dump(store + "/previewButton").empty()) {  // packs of a year have one
      game.drag({900, 300}, {700, 300});
      game.run(0.7);
    }
    game.tap(store + "/previewButton");
    show("Popup_CardPack_Preview", "what a pack may hold");
    tap("Popup_CardPack_Preview/btnX");
    awaitStore();
  }
  void comeAgain() {  // from the lobby, while its music plays
    game.back();
    reachHub();
    tap("LobbyScene/store");
    awaitStore();
    stop("from the lobby");
    leave();
  }
  void buyOneOfEach() {
    buy(3, 3002, 2, "headphones");
    buy(2, 2001, 5, "a pack");
    buy(4, 4000, 1, "a ticket");
    openGroup(9);
    tap(store + "/item/storebutton");
    readOn("places");
    buy(3, 3001, 3, "too dear");
  }
};

void WalkStore(Headless& game) {
  {
    StoreWalk walk(game);
    walk.signIn();
    walk.tap("LobbyScene/inventory");
    walk.reach(SCENE_TYPE::Inventory);
    walk.lookAroundEverywhere();
    walk.lookClosely();
    walk.lookIntoAPack();
    walk.buyOneOfEach();
    walk.leave();
    walk.stop("the screen from before");
    walk.comeAgain();
    walk.expectFilledPorts({"StoreAssist", "StorePopup", "StoreMenuControl"});
  }
  UserControl::Close();
}

Tour tour{"store", WalkStore};

}  // namespace
