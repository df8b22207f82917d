#pragma once
#include "store/store_popup.h"
#include "tools/tours/signed_in_walk.h"
#include "tools/tours/touch_product.h"
#include "ui/guide_menu/guide_menu_item_views.h"

// A player in the store, for tours. Its pictures are numbered.
struct StoreWalk : SignedInWalk {
  using SignedInWalk::SignedInWalk;
  const std::string store = "Popup_Store";

  void stop(const std::string& name) { game.stop(fmt::format("{:02} {}", ++number_, name)); }

  bool isInStore() const {  // and nothing lies over it
    auto popup = Popup::Focused();
    return popup && popup->object()->name == store && popup->IsOpened() && !LoadingIndicator::IsActive() &&
           !game.dump(store + "/btnX").empty();
  }
  void awaitStore() {
    await("the store", [this] { return isInStore(); });
    game.run(0.6);
  }
  void openStore(const std::string& counter) {  // of the top bar
    tap("TopView/" + counter);
    awaitStore();
  }
  void leaveStore() {
    tap(store + "/btnX");
    await("the end of the store", [this] { return game.dump(store).empty(); });
    game.run(0.5);
  }

  // --- Its menus.
  void openGroup(int tabGroup) {  // shows its first menu
    auto name = std::to_string(tabGroup);
    auto isOpen = [&](auto& group) { return group->object()->name == name && group->accordion->isOn(); };
    if (std::ranges::none_of(findAll<GuideParentMenuItemView>(), isOpen))
      chooseMenu(fmt::format("{}/content/{}", store, name));
  }
  void openMenu(int menu) { chooseMenu(fmt::format("{}/childItemGroup/{}", store, menu)); }  // of the open group

  // --- Buying.
  void buy(int16_t product) {  // and says yes
    touchProduct(game, product);
    tap("Popup_Store_Buy/btnOk");
  }
  void pay(int16_t product, const std::string& what) {  // real money
    buy(product);
    tap("Purchase/Pay");
    answerAll(what);
  }

  // Answers whatever opens over the store, until the store is in front again. With a picture of each that has a name.
  void answerAll(const std::string& what) {
    double end = Time::now() + 90;
    for (int quiet = 0, seen = 0; quiet < 10; game.run(0.1)) {
      if (Time::now() > end) throw std::runtime_error("the store doesn't come back after: " + what);
      quiet = isInStore() ? quiet + 1 : 0;
      auto popup = Popup::Focused();
      if (!popup || popup->object()->name == store || LoadingIndicator::IsActive() || answers(*popup, what)) continue;
      game.run(0.6);
      if (!popup || !popup->IsOpened()) continue;
      auto& button = popup->btnOk && popup->btnOk.gameObject->activeInHierarchy() ? popup->btnOk : popup->btnCancel;
      if (!button || !button.Interactable()) continue;
      if (!what.empty()) stop(fmt::format("{} {}", what, ++seen));
      game.tap(button.gameObject);
    }
    game.run(0.5);
  }
  virtual bool answers(const Popup&, const std::string& /*what*/) { return false; }  // in another way than by OK

 private:
  int number_ = 0;

  void chooseMenu(const std::string& path) {
    for (int pulls = 0;; pulls++) try {
        game.tap(path);
        return awaitStore();
      } catch (const std::exception&) {  // it must be pulled into sight
        if (pulls > 12) throw;
        game.drag({130, pulls < 6 ? 380.0 : 180.0}, {130, 280});
        game.run(0.5);
      }
  }
};
