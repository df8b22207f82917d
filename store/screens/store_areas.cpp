/*
 * Fills the area beside the menus with news, products or the inventory offer. For products,
 * SetItems picks the table by the menu's type, lays out poster and strip, and starts a task that
 * adds the gauge if something brings points. Touches go to the callbacks in the window's
 * parameters. Tasks and many callbacks hold references to the window or the area instead of a bare
 * pointer, because either may be gone when an answer arrives.
 */
#include "store/screens/store_areas.h"

#include "app/overlays/loading_indicator.h"
#include "app/popups/notices/feature.h"
#include "app/popups/view_control.h"
#include "content/local_paths.h"
#include "content/managed.h"
#include "foundation/task_manager.h"
#include "store/points/point_reward_control.h"
#include "store/store_assist.h"
#include "store/store_control.h"
#include "ui/ports.h"

COMPONENT(StoreArea)
COMPONENT(StoreNewsArea)
COMPONENT(StoreProductsArea)
COMPONENT(StoreInventoryArea)

namespace {

using TYPE = StorePopup::TYPE;

// A menu without a banner has its poster switched off. ShowGauge looks at that state to share out
// the width, so this has to run before it.
void ShowPoster(const Ref<Object>& poster, const Ref<RawImage>& image, const StoreArea::Menu& menu) {
  auto path = menu->BannerImagePath();
  poster->setActive(path != nullptr);
  if (path) WWWManaged::SetCdnTexture(image, path, nullptr, {}, false);
}

}  // namespace

void StoreArea::SetItems(const Menu&) { Store()->SetState(TYPE::NewBanner); }

// --- News

void StoreNewsArea::SetItems(const Menu&) {
  constexpr double pageTime = 5;
  StoreAssist::SetNewsItem([this](auto pages) {
    // Without pages the view is disabled and the notice takes its place. Both tests come before
    // the move below, after which the list may be empty.
    newItemView->setEnabled(!pages.empty());
    noNews->setActive(pages.empty());
    newItemView->SetNews(std::move(pages), pageTime);
  });
  newItemView->MoveStore = [store = Store()](int16_t code) { store->OnClickMoveStore(code); };
  newItemView->PageJumpComplete = [](int) { UIPorts::PlaySound(AssetControl::SOUND_SLIDEGROUPLIST); };
}

// --- Products

void StoreProductsArea::whenCreated() {
  Super::whenCreated();
  using enum PointRewardItemView::EVENT;
  // One handler serves all four events and tells them apart by their number.
  for (auto event : {TITLE_DETAIL, ITEM_DEC_FIRST, ITEM_DEC_SECOND, REFRESH})
    pointRewardView->BindEvent(event, {this, &StoreProductsArea::OnGauge});
}

// A type without a product table gives an empty list, which SetItems treats like a menu that has
// sold out.
StoreItemParams::List StoreProductsArea::ProductsOf(const Menu& menu) const {
  using namespace StoreItemParams;
  switch (TYPE(menu->StoreType())) {
    case TYPE::Recommend:
      return GetRecommendParams(menu->Code());
    case TYPE::Special:
      return GetSpecialParams(menu->Code());
    case TYPE::Diamond:
      return GetDiamondParams();
    case TYPE::FreeDiamond:
      return GetFreeDiamondParams();
    case TYPE::Headphone:
      return GetHeadphoneParams(menu->Code());
    case TYPE::RhythmPoint:
      return GetRhythmPointParams();
    case TYPE::CardPack:
      // May be called long after this menu was left, therefore the check of the window.
      return GetCardPackParams(menu->Code(), [store = Store()] {
        if (store) store->RefreshStoreMenuItems();
      });
    default:
      return {};
  }
}

void StoreProductsArea::SetItems(const Menu& menu) {
  bool isRecommended = TYPE(menu->StoreType()) == TYPE::Recommend;
  // Brings the point rewards up to date before the products are read and the gauge compares its
  // lists: first the whole list if it reports a change, then for this menu.
  if (isRecommended) {
    if (PointRewardControl::IsUpdateDisplayList()) PointRewardControl::UpdateDisplayList();
    PointRewardControl::UpdateDisplayList(menu->Code());
  }
  auto store = Store();
  auto products = ProductsOf(menu);
  if (products.empty()) {  // the last one has gone, and its menu with it
    // The display list has to be updated first, so that the menu list built from the same tap
    // group no longer offers this menu.
    StoreMenuControl::UpdateDisplayListAll();
    store->SetState(TYPE::NewBanner);
    store->ResetMenuList(menu->TapGroup());
    return LoadingIndicator::Complete();
  }

  ShowPoster(poster, bannerImg, menu);
  // Starts without the gauge, which also gives the strip its width beside the poster. If points
  // are involved, PrepareGauge shows it later.
  ShowGauge(false);
  // Kept in a member because PrepareGauge looks at it again after its wait, when another menu may
  // have changed it. It must be set before the task starts.
  bringsPoints_ = isRecommended && std::ranges::any_of(products, [](auto& product) {
                    auto recommended = std::dynamic_pointer_cast<RecommendStoreItemParam>(product);
                    return recommended && recommended->pointState;
                  });
  if (bringsPoints_) CoroutineTaskManager::AddTask(PrepareGauge(this));

  auto asked = store->GetParam<StorePopup::Params>()->updateItemCallback;
  // Without a callback every product gets an empty text for its time.
  auto timeOf = [store, asked](int16_t code) { return asked ? asked(store, code) : ""; };
  // The list is moved away here, so whatever looks at the products has to come before.
  strip->SetSlot(store->mType(), std::move(products), timeOf,
                 [store](int32_t event, auto& product) { OnTouched(store, StoreItem::TOUCH(event), *product); });
}

void StoreProductsArea::OnTouched(const Ref<StorePopup>& store, StoreItem::TOUCH event, const StoreItemParam& product) {
  auto params = store->GetParam<StorePopup::Params>();
  // Has a callback of its own, without the item type. It returns even if none is set, so that this
  // touch never opens the details.
  if (event == StoreItem::SpecialUse) {
    if (auto& use = params->itemUseClickedCallback) use(store, product.code);
    return;
  }
  // Every other touch than Buy asks for the details.
  auto& clicked = event == StoreItem::Buy ? params->itemClickedCallback : params->itemDetailClickedCallback;
  if (clicked) clicked(store, product.code, product.itemType);
}

// --- The gauge of the points that products bring

Task StoreProductsArea::PrepareGauge(Ref<StoreProductsArea> self) {
  // Different sizes mean that points are missing for some of the shown rewards, or left over: with
  // two rewards and no points yet, they are asked for first. With equal sizes the gauge appears
  // without a request.
  if (PointRewardControl::CurrentPoint().size() != PointRewardControl::DisplayList().size())
    co_await answered<>(&StoreAssist::ClaimPointRewards);
  if (self && self->bringsPoints_) self->ShowGauge(true);  // else another menu is shown now
}

void StoreProductsArea::ShowGauge(bool isShown) {
  pointRewardView->object()->setActive(isShown);
  if (isShown) {
    pointRewardView->paramBuffer = PointRewardGagueParamsSetting();
    pointRewardView->Refresh();
  }
  // The strip takes the room that is left.
  constexpr double gap = 12;
  double taken = -gap / 2;  // its columns have half a gap at each side
  // Only what is active takes room, so the gauge has to be switched on or off before. A gauge of
  // 200 and a poster of 300 give -6 + 212 + 312 = 518.
  for (auto& side : {pointRewardView->object(), poster})
    if (side->activeSelf()) taken += side->rect().width + gap;
  // The negative delta makes a strip that is stretched across its parent that much narrower. With
  // neither at its side, it becomes 6 wider.
  strip->object()->setSizeDelta({-taken, strip->object()->sizeDelta().y});
}

void StoreProductsArea::OnGauge(int32_t event, const Value&) {
  auto what = PointRewardItemView::EVENT(event);
  // A refresh asks for the points again; the three other events open an explanation.
  CoroutineTaskManager::AddTask(what == PointRewardItemView::EVENT::REFRESH ? RefreshPoints(Store())
                                                                            : ExplainPoints(Store(), what));
}
Task StoreProductsArea::RefreshPoints(Ref<StorePopup> store) {
  co_await answered<>(&StoreAssist::ClaimPointRewards);
  // Waits for the answer, so that the items are set with the new points.
  if (store) store->SetCurrentItems();
}
Task StoreProductsArea::ExplainPoints(Ref<StorePopup> store, PointRewardItemView::EVENT what) {
  // The window is hidden while an explanation is open and shown again at the end, whichever branch
  // ran. If there is no reward at that index, nothing opens and it returns at once.
  store->Hide();
  if (what == PointRewardItemView::EVENT::TITLE_DETAIL) {
    constexpr int32_t howItWorks = 2001;
    co_await answered<bool>([](auto done) { ViewControl::OpenLocalePopup(howItWorks, done); });
  } else if (auto reward = PointRewardControl::FindDisplayIndex(what == PointRewardItemView::EVENT::ITEM_DEC_SECOND)) {
    co_await answered<>([&](auto done) { ViewControl::OpenPointRewardItemDetail(reward->Description(), done); });
  }
  if (store) store->Show();
}

// --- The card inventory

void StoreInventoryArea::SetItems(const Menu& menu) {
  ShowPoster(poster, invenbannerImg, menu);
  auto param = StoreItemParams::GetInvenExpandParam();
  // With nothing to expand the item disappears, but the poster stays.
  item->object()->setActive(param != nullptr);
  if (!param) return;
  // Set before Refresh hands the parameter to the item. The product's code goes to the same
  // callback as a purchase in the strip, marked as InvenExpand.
  param->onClickListener = [store = Store()](int32_t, auto& product) {
    if (auto& clicked = store->GetParam<StorePopup::Params>()->itemClickedCallback)
      clicked(store, product->code, TYPE::InvenExpand);
  };
  item->Refresh(param);
}
