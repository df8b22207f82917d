// Pieces of the store that its window is put together from, by themselves; then a full gauge lets a new guest choose a
// card, which is looked at large and taken; then the memberships.
#include "app/overlays/loading_indicator.h"
#include "app/popups/notices/purchase.h"
#include "net/time_control.h"
#include "store/item_params.h"
#include "store/points/point_reward_item_view.h"
#include "store/points/screens/point_reward_card_select_popup.h"
#include "store/products/card_inven_expand_store_control.h"
#include "store/products/currency_store_control.h"
#include "store/products/free_diamond_store_control.h"
#include "store/products/recommend_store_control.h"
#include "store/products/special_store_control.h"
#include "store/products/store_news_control.h"
#include "store/screens/store_items.h"
#include "store/screens/store_menu_list_view.h"
#include "store/screens/store_news_view.h"
#include "store/screens/store_slot_view.h"
#include "store/screens/store_sort_views.h"
#include "store/store_assist.h"
#include "tools/tours/signed_in_walk.h"
#include "wallet/user_items.h"

namespace {

// First shows the pieces on a page of their own, filled partly by hand, then uses the real popups
// for cards and memberships.
struct StorePartsWalk : SignedInWalk {
  using SignedInWalk::SignedInWalk;

  // Replaces the player's whole pointRewards on the server with one entry under the key "1"; other
  // entries are lost. The client isn't told here.
  void hold(int32_t points) {
    server.run([&](standin::World& world) {
      auto& player = *world.players.find(UserControl::ObjectID());
      player.state["pointRewards"] = Json::Object{
          {"1", points}
      };
    });
  }

  // The size is set and given time to settle before show runs, so show can prepare the picture for
  // that size. 1136 by 640 comes last and stays for the steps that follow.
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
    // The list for the menu and the points must be set in this order before the parameters are
    // made: PointRewardGagueParamsSetting takes no arguments and works from what is already
    // stored.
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
      // View i gets i + 1 gauges: surplus ones are cut off and missing ones are copies of the
      // first. With two gauges in params, the third view shows both and the first again. At least
      // one gauge must exist, as front() needs it.
      view->paramBuffer.gauges.resize(i + 1, params.gauges.front());
      view->Refresh();
    }
    game.run(0.2);
    game.stop("gauges");
    // Hides the piece so that it doesn't lie over the next one. showStrip and showInventory end in
    // the same way.
    gauges->setActive(false);
  }

  // Fills what the kinds of products have in common; callers then change the copy for the state
  // they want to show. The data is used through ->, so shared and plain pointers both work.
  template <class Param>
  static Shared<Param> cellOf(const auto& data) {
    auto product = std::make_shared<Param>();
    product->code = data->Code();
    product->productPath = data->ProductImagePath();
    product->productBGPath = data->ProductBGImagePath();
    product->productName = data->ProductName();
    product->productDesc = data->ProductDescription();
    product->price = "5,900";
    product->priceSymbol = "₩";
    return product;
  }
  void showStrip(const Ref<Object>& strip) {  // one product in each state
    strip->setActive(true);
    auto view = strip->get<StoreSlotView>();
    auto time = [](int16_t) { return "13d 04h"; };
    StoreSlotView::Params products;
    for (auto& data : RecommendStoreControl::DisplayList()) {
      auto product = cellOf<RecommendStoreItemParam>(data);
      // The product is added after the switch, so the size is its place in the list: 0 is the
      // limited one, 1 the counted one, 2 and 3 are sold out, 4 is wholly owned. Further products
      // stay plain.
      switch (products.size()) {
        case 0:
          product->sizeType = 1, product->badgeIconType = StoreItem::LIMITED;
          product->isTimeLimit = product->pointState = true;
          product->pointRewardValue = "+50P", product->pointRewardColor = Color(0.94f, 0.7f, 0.2f, 1);
          break;
        case 1:
          // A price in headphones is shown with an icon, so the currency sign that cellOf has set
          // is emptied.
          product->priceSymbol = "", product->price = "1,200";
          product->paymentIcon = HeadphoneStoreControl::Find(1)->PaymentIcon();
          product->isCount = product->newitem = true, product->count = "1 / 2";
          product->badgeIconType = StoreItem::EVENT, product->isTimeLimit = true;
          break;
        case 2:
          product->isSoldout = true;
          break;
        case 3:
          product->isSoldout = true, product->remainDays = "Days left: 12";
          break;
        case 4:
          product->isAllHave = true;
          break;
        default:
          break;
      }
      products.push_back(product);
    }
    view->SetSlot(StorePopup::TYPE::Recommend, products, time, {});
    game.run(2);
    game.stop("recommended");

    products.clear();
    for (auto& data : SpecialStoreControl::DisplayList()) {
      auto product = cellOf<SpecialStoreItemParam>(data);
      product->priceSymbol = "", product->paymentIcon = data->PaymentIcon1();
      product->isInventory = true;
      // The size again stands for the place. Places 1 and 3 are in use, 3 can only be used, 4 is
      // sold for one day, and the first has a count of 0.
      product->specialitemcount = int32_t(products.size());
      product->isUse = products.size() % 2 == 1;
      product->isOnlyUseItem = products.size() == 3, product->usedCount = "2";
      product->isOnedaySell = products.size() == 4;
      products.push_back(product);
    }
    view->SetSlot(StorePopup::TYPE::Special, products, time, {});
    game.run(2);
    game.stop("special items");

    // Asks the view for its type when it is called, not when it is made, so one function serves
    // all the pages below.
    auto timeOf = [view](int16_t code) { return StoreItemParams::UpdateItem(view->Type(), code); };
    auto showPage = [&](const std::string& name, StorePopup::TYPE type, const StoreItemParams::List& cells) {
      view->SetSlot(type, cells, timeOf, {});
      game.run(2);
      game.stop("page of " + name);
    };
    // From here on the parameters come from StoreItemParams, as in the store itself, and are no
    // longer put together by hand.
    showPage("bundles", StorePopup::TYPE::Recommend, StoreItemParams::GetRecommendParams(100));
    showPage("diamonds", StorePopup::TYPE::Diamond, StoreItemParams::GetDiamondParams());
    showPage("card packs", StorePopup::TYPE::CardPack, StoreItemParams::GetCardPackParams(2000, {}));
    showPage("items", StorePopup::TYPE::Special, StoreItemParams::GetSpecialParams(4000));

    products.clear();
    for (auto row : Storage<int16_t, FreeDiamondStoreData>::Values()) {
      // These rows come straight from storage and are wrapped here; cellOf gets the address of the
      // wrapper, which lives for one round.
      FreeDiamondStoreControl::Data data(row);
      auto product = cellOf<FreeDiamondStoreItemParam>(&data);
      product->sizeType = 1;
      product->productSubtitle = data.ProductSubtitle();
      product->productIconImagePath = data.ProductIconImagePath();
      products.push_back(product);
    }
    // No function for the remaining time is given, unlike for the pages before.
    view->SetSlot(StorePopup::TYPE::FreeDiamond, products, {}, {});
    game.run(2);
    game.stop("free diamonds");
    strip->setActive(false);
  }
  void showInventory(const Ref<Object>& panel) {
    panel->setActive(true);
    auto step = CardInvenExpandStoreControl::First();
    auto param = std::make_shared<InvenExpandStoreItemParam>();
    param->productPath = step->ProductImagePath();
    param->productName = step->ProductName();
    param->productDesc = step->ProductDescription();
    param->paymentIcon = step->PaymentIcon();
    param->price = std::to_string(step->Price());
    param->currentQuantity = "200 / 300";
    param->IncreasedQuantity = "+10";
    panel->get<StoreItem>()->Refresh(param);
    game.run(1);
    game.stop("inventory");
    // The same parameters are changed and shown again, so the second picture differs just in the
    // full size. The view has to be refreshed for the change to appear.
    param->isPriceMax = true, param->priceMax = "Full size reached";
    panel->get<StoreItem>()->Refresh(param);
    game.run(1);
    game.stop("full inventory");
    panel->setActive(false);
  }

  void showMenusAndNews(const Ref<Object>& menu, const Ref<Object>& news) {
    menu->setActive(true);
    news->setActive(true);
    // The lists behind the menu must be filled before the column builds its items from them.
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

  void showSortBar(const Ref<Object>& bar) {
    // Menu and news are still on the page at this point; they and this bar go when showPieces
    // destroys it.
    bar->setActive(true);
    bar->get<StoreSortView>()->SettingTopView();
    tap("sort/sort");
    game.stop("what the player owns");
  }

  void showPieces() {
    auto page = Layouts::make("dev/store", SceneControl::SceneObject());
    showGauges(page->find("gauges"));
    showStrip(page->find("strip"));
    showInventory(page->find("inventory"));
    showMenusAndNews(page->find("menu"), page->find("news"));
    showSortBar(page->find("sort"));
    // The page is removed at once, so that nothing of it is left on the scene when the popups are
    // tapped next.
    page->destroyNow();
  }

  void chooseCard() {
    // The points must be on the server before the claim, as the claim depends on them.
    hold(120);
    // The callback does nothing; that the claim went through is seen from the popups that follow.
    StoreAssist::ClaimPointRewards([] {});
    tap("Popup_Notice_1Btn/btnOk");
    // The test is by type, so another popup in front, or none at all, keeps the walk waiting.
    await("the cards", [] { return bool(Popup::Focused().as<PointRewardCardSelectPopup>()); });
    game.run(2);
    onAllScreens("cards", [] {});
    tap("Popup_PointReward/content/0/cards/801001");
    onAllScreens("card", [this] { game.run(1); });
    tap("Popup_PointReward/btnDetail");
    onAllScreens("detail", [] {});
    tap("Popup_PointReward/btnPortraitOk");
    tap("Popup_PointReward/btnUse");
    // Two things have to hold: the cards are no longer in front, and some other popup is. Without
    // the second, the moment between the two popups would already pass for the reward.
    await("the reward", [] { return !Popup::Focused().as<PointRewardCardSelectPopup>() && Popup::Focused(); });
    game.run(2);
    game.stop("reward");
    // A closed popup may be followed by another, so each gets two seconds before the focus is
    // looked at again. The loop ends when no popup has it.
    while (auto popup = Popup::Focused()) {
      popup->Close();
      game.run(2);
    }
  }

  void showMemberships() {
    for (int count = 1; count <= 3; ++count) {
      // Rewards add up under the codes 1, 2 and 3, as none is removed, so the third round shows
      // three. They are added in UserControl alone, not on the server.
      UserControl::AddMembershipReward({.code = std::to_string(count), .product = "21", .totalCount = "30"});
      ViewControl::OpenMembershipPopup();
      game.run(1);
      game.stop(fmt::format("{} memberships", count));
      // Closed in each round, so that the next one opens the popup anew with the added membership.
      Popup::Focused()->Close();
      game.run(0.5);
    }
  }
};

void WalkStoreParts(Headless& game) {
  {
    StorePartsWalk walk(game);
    walk.signIn();
    // Comes before chooseCard, which leaves no popup open, so that showMemberships starts with a
    // clear screen.
    walk.showPieces();
    walk.chooseCard();
    walk.showMemberships();
  }
  UserControl::Close();
}

Tour tour{"store_parts", WalkStoreParts};

}  // namespace
