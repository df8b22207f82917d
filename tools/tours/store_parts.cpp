// Pieces of the store that its window is put together from, by themselves; then a full gauge lets a new guest choose a
// card, which is looked at large and taken; then the memberships.
#include "app/overlays/loading_indicator.h"
#include "app/popups/notices/purchase.h"
#include "net/time_control.h"
#include "store/points/point_reward_item_view.h"
#include "store/points/screens/point_reward_card_select_popup.h"
#include "store/products/recommend_store_control.h"
#include "store/products/store_news_control.h"
#include "store/screens/store_menu_list_view.h"
#include "store/screens/store_news_view.h"
#include "store/screens/store_slot_view.h"
#include "store/store_assist.h"
#include "tools/tours/signed_in_walk.h"
#include "wallet/user_items.h"

namespace {

struct StorePartsWalk : SignedInWalk {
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

  void showGauges(const Ref<Object>& gauges) {
    constexpr int16_t menu = 101;
    PointRewardControl::UpdateDisplayList(menu);
    PointRewardControl::SetPointRewardInfo(
        {
            {1, 60},
            {2, 35}
    },
        {}, {});
    auto params = PointRewardGagueParamsSetting();
    auto views = gauges->children();
    for (size_t i = 0; i < views.size(); i++) {
      auto view = views[i]->get<PointRewardItemView>();
      view->paramBuffer = params;
      view->paramBuffer.gauges.resize(i + 1, params.gauges.front());
      view->Refresh();
    }
    game.run(0.2);
    game.stop("gauges");
    gauges->setActive(false);
  }

  void showStrip(const Ref<Object>& strip) {
    strip->setActive(true);
    StoreSlotView::Params products;
    for (auto& data : RecommendStoreControl::DisplayList()) {
      auto product = std::make_shared<StoreItemParam>();
      bool isFirst = products.empty();
      product->code = data->Code();
      product->sizeType = products.size() % 4 == 3 ? 1 : 2;
      product->productPath = data->ProductImagePath();
      product->productBGPath = data->ProductBGImagePath();
      product->productName = data->ProductName();
      product->productDesc = data->ProductDescription();
      product->price = isFirst ? "120" : "5,900";
      product->priceSymbol = isFirst ? "" : "₩";
      product->paymentIcon = 605;
      product->badgeIconType = int16_t(products.size() % 4);
      product->newitem = products.size() == 1;
      product->isSoldout = products.size() == 2;
      product->isCount = isFirst;
      product->count = "1 / 2";
      products.push_back(product);
    }
    strip->get<StoreSlotView>()->SetSlot(StorePopup::TYPE::Recommend, products, {}, {});
    game.run(2);
    game.stop("strip");
    strip->get<StoreSlotView>()->JumpToDataIndex(100, false);
    game.run(1);
    game.stop("end of the strip");
    strip->setActive(false);
  }

  void showMenusAndNews(const Ref<Object>& menu, const Ref<Object>& news) {
    menu->setActive(true);
    news->setActive(true);
    StoreMenuControl::UpdateDisplayListAll();
    auto column = menu->get<StoreMenuListView>();
    column->UpdateMenuItems();
    column->RefreshItems(true);
    std::vector<StoreNewsView::Param> banners;
    for (auto& banner : StoreNewsControl::DisplayList())
      banners.push_back({banner->ProductImagePath(), banner->LinkedStore()});
    news->get<StoreNewsView>()->SetNews(banners, 5);
    game.run(2);
    game.stop("news");
    game.tap("menu/content/2");
    game.run(5);
    game.stop("card packs");
  }

  void showPieces() {
    auto page = Layouts::make("dev/store", SceneControl::SceneObject());
    showGauges(page->find("gauges"));
    showStrip(page->find("strip"));
    showMenusAndNews(page->find("menu"), page->find("news"));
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

void WalkStoreParts(Headless& game) {
  {
    StorePartsWalk walk(game);
    walk.signIn();
    walk.showPieces();
    walk.chooseCard();
    walk.showMemberships();
  }
  UserControl::Close();
}

Tour tour{"store_parts", WalkStoreParts};

}  // namespace
