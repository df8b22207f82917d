// The store's window, from the lobby on.
#include "app/popups/view_control.h"
#include "store/item_params.h"
#include "store/store_popup.h"
#include "tools/tours/signed_in_walk.h"
#include "wallet/user_wallet.h"

namespace {

struct StoreWalk : SignedInWalk {
  using SignedInWalk::SignedInWalk;

  void show() {
    StoreMenuControl::Open(false);
    auto params = std::make_shared<StorePopup::Params>();
    params->code = StoreMenuCode(0);
    params->showAd = params->showAdOfferwall = true;
    params->probabilityText = "Odds";
    params->popupStoreText = "Specials";
    params->callbackRefreshTop = [](auto store) {
      store->RefreshHeadPhone(UserControl::Headphone(), 99999);
      store->RefreshRhythmPoint(UserControl::RhythmPoint(), 999999999);
      store->RefreshDiamond(UserControl::Diamond(), 9999999);
    };
    params->updateItemCallback = [](auto store, int32_t code) {
      return StoreItemParams::UpdateItem(store->mType(), int16_t(code));
    };
    auto store = ViewControl::OpenPopup("Custom/Popup_Store", params).as<StorePopup>();
    game.run(2);
    store->IsStoreADEnable = true;
    store->RefreshAdButton(true, "Free", "{0}h", "{0}min");
    game.stop("news");
    for (auto code : {100, 101, 102, 2000, 2001, 3000, 3001, 3002, 3004, 4000, 6000, 7000, 8000, 9000}) {
      store->SetState(StoreMenuCode(code));
      game.run(2);
      game.stop(std::to_string(code));
    }
  }
};

void WalkStore(Headless& game) {
  {
    StoreWalk walk(game);
    walk.signIn();
    walk.show();
  }
  UserControl::Close();
}

Tour tour{"store", WalkStore};

}  // namespace
