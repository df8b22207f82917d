// A new guest has full gauges: one lets choose a card, which is looked at large and then taken. Then the memberships.
#include "app/overlays/loading_indicator.h"
#include "app/popups/notices/purchase.h"
#include "net/time_control.h"
#include "store/points/point_reward_item_view.h"
#include "store/points/screens/point_reward_card_select_popup.h"
#include "store/products/store_menu_control.h"
#include "store/store_assist.h"
#include "tools/tours/signed_in_walk.h"
#include "wallet/user_items.h"

namespace {

struct PointsWalk : SignedInWalk {
  using SignedInWalk::SignedInWalk;

  void hold(int32_t points) {
    server.run([&](standin::World& world) {
      auto& player = *world.players.find(UserControl::ObjectID());
      player.state["pointRewards"] = Json::Object{
          {"1", points}
      };
    });
  }

  template <class Show>
  void onAllScreens(const std::string& name, const Show& show) {
    for (auto [width, height] : {
             std::pair(1560, 720), {1024, 768},
               {1136, 640}
    }) {
      game.setScreen(width, height);
      game.run(1.5);
      show();
      game.stop(fmt::format("{} {}", name, width));
    }
  }

  void showGauges() {
    constexpr int16_t menu = 101;
    auto page = Layouts::make("dev/points", SceneControl::SceneObject());
    PointRewardControl::UpdateDisplayList(menu);
    PointRewardControl::SetPointRewardInfo(
        {
            {1, 60},
            {2, 35}
    },
        {}, {});
    auto params = PointRewardGagueParamsSetting();
    auto views = page->children();
    for (size_t i = 0; i < views.size(); i++) {
      auto view = views[i]->get<PointRewardItemView>();
      view->paramBuffer = params;
      view->paramBuffer.gauges.resize(i + 1, params.gauges.front());
      view->Refresh();
    }
    game.run(0.2);
    game.stop("gauges");
    page->destroyNow();
  }

  void chooseCard() {
    hold(120);
    StoreAssist::ClaimPointRewards([] {});
    tap("Popup_Notice_1Btn/btnOk");
    await("the cards", [] { return bool(Popup::Focused().as<PointRewardCardSelectPopup>()); });
    game.run(2);
    onAllScreens("cards", [] {});
    tap("Popup_PointReward/content/0/cards/801001");
    onAllScreens("card", [this] { game.run(1); });
    tap("Popup_PointReward/btnDetail");
    onAllScreens("detail", [] {});
    tap("Popup_PointReward/btnPortraitOk");
    tap("Popup_PointReward/btnUse");
    await("the reward", [] { return !Popup::Focused().as<PointRewardCardSelectPopup>() && Popup::Focused(); });
    game.run(2);
    game.stop("reward");
    while (auto popup = Popup::Focused()) {
      popup->Close();
      game.run(2);
    }
  }

  void showMemberships() {
    for (int count = 1; count <= 3; ++count) {
      UserControl::AddMembershipReward({.code = std::to_string(count), .product = "21", .totalCount = "30"});
      ViewControl::OpenMembershipPopup();
      game.run(1);
      game.stop(fmt::format("{} memberships", count));
      Popup::Focused()->Close();
      game.run(0.5);
    }
  }
};

void WalkPoints(Headless& game) {
  {
    PointsWalk walk(game);
    walk.signIn();
    walk.showGauges();
    walk.chooseCard();
    walk.showMemberships();
  }
  UserControl::Close();
}

Tour tour{"points", WalkPoints};

}  // namespace
