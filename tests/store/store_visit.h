#pragma once
#include "app/overlays/loading_indicator.h"
#include "store/store_assist.h"
#include "tests/support/signed_in_game.h"
#include "tools/tours/touch_product.h"

// The player in the store. He touches what he sees, and reads what opens over the window.
struct StoreVisit : SignedInGame {
  using Tab = StorePopup::TYPE;
  int closed = 0;  // times that the opener heard of it

  static Ref<StorePopup> window() {  // null: there is none
    for (auto& popup : Popup::Opened())
      if (auto store = popup.as<StorePopup>(); store && store->IsOpened()) return store;
    return {};
  }
  static Tab tab() { return window() ? window()->mType() : Tab::None; }
  static bool isInFront() {
    return window() && window()->object()->activeInHierarchy() && Popup::Focused() == window().as<Popup>();
  }

  void setDiamonds(int32_t amount) {  // on both sides
    player([&](auto& each, auto&) { each.user["diamond"] = 0, each.user["freeDiamond"] = amount; });
    UserControl::SetPaidDiamond(0);
    UserControl::SetFreeDiamond(amount);
  }

  // Whatever happened: the player has the window before him, or it is closed, and nothing is waited for.
  void expectRest() {
    EXPECT_TRUE(runUntil([] { return !LoadingIndicator::IsActive(); })) << "the indicator stays";
    EXPECT_TRUE(isInFront() || !window()) << "the window is hidden";
    EXPECT_EQ(wallet(), serverWallet());
  }

  void show(Tab tab) {  // in the open window
    StoreAssist::SelectMenu(tab);
    run(0.3);
  }
  void show(int16_t menu) {
    window()->SetState(StoreMenuCode(menu));
    run(0.3);
  }
  void enter(Tab tab, PaymentCategory category = PaymentCategory::MAX) {
    StoreAssist::Open(tab, [this] { ++closed; }, {}, category);
    ASSERT_TRUE(runUntil([] { return isInFront() && !LoadingIndicator::IsActive(); })) << "the store doesn't open";
    run(0.5);
  }
  void leave() {
    tap("Popup_Store/btnX");
    run(0.5);
  }

  void touch(int16_t code) { touchProduct(*this, code); }
  void lookAt(int16_t code) {  // by a touch on its picture
    touchProduct(*this, code, "picture/detail");
    run(0.5);
  }

  // Touches OK in all that opens until the store is back, and that button instead where there is one. Gives the names.
  std::string readAll(const std::string& instead = "") {
    std::string told;
    Ref<Popup> last;  // one that shows several cards is touched several times
    double end = Time::now() + 90;
    for (int quiet = 0; quiet < 5; run(0.1)) {
      if (Time::now() > end) {
        ADD_FAILURE() << "the store doesn't come back after: " << told;
        break;
      }
      auto popup = Popup::Focused();
      quiet = !LoadingIndicator::IsActive() && (isInFront() || !popup) ? quiet + 1 : 0;
      if (!popup || popup.as<StorePopup>() || !popup->IsOpened() || LoadingIndicator::IsActive()) continue;
      run(0.4);
      if (!popup || !popup->IsOpened()) continue;
      auto name = popup->object()->name;
      try {
        auto other = name + "/" + instead;
        bool isThere = !instead.empty() && !dump(other).empty();
        auto isShown = [](const ButtonCache& each) { return each && each.gameObject->activeInHierarchy(); };
        auto& button = isShown(popup->btnOk)       ? popup->btnOk
                       : isShown(popup->btnCancel) ? popup->btnCancel
                                                   : popup->btnX;
        isThere ? tap(other) : tap(button.gameObject);
        bool isByChance = name == "Popup_CardBook_GradeUp";  // new cards may complete something
        if (std::exchange(last, popup) != popup && !isByChance) told += name.substr(6) + " ";
      } catch (const std::exception&) {  // it still moves
      }
    }
    expectRest();
    return told;
  }
};
