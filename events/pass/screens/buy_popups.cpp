/*
 * Fills the two purchase popups and passes the player's choice to the callbacks in their Params;
 * the purchase itself is left to those. The premium popup is filled when it is built. The tier
 * popup counts the chosen tiers from 1, and each valid step redraws the total price and one reward
 * cell for every tier to be gained.
 */
#include "events/pass/screens/buy_popups.h"

#include "content/local_paths.h"
#include "content/managed.h"
#include "foundation/string.h"
#include "foundation/task_manager.h"
#include "ui/ports.h"

COMPONENT(StarPassBuyPopup)
COMPONENT(StarPassTierCellView)
COMPONENT(StarPassTierBuyPopup)
static Layouts::For<StarPassBuyPopup> premium{"Prefabs/Popup/Custom/Popup_StarPass_Buy"};
static Layouts::For<StarPassTierBuyPopup> tiers{"Prefabs/Popup/Custom/Popup_StarPassTier_Buy"};

// --- The premium pass

void StarPassBuyPopup::OnBuild() {
  Popup::OnBuild();
  auto p = GetParam<Params>();
  if (!p) return;
  WWWManaged::SetCdnTexture(itemImage, p->itemPath, nullptr, {}, false);
  priceSymbolText->text = p->priceSymbol;
  btnBuy.SetText(p->buyText);
  btnBuy.SetPrice(p->price);
}

void StarPassBuyPopup::OnClickDetail() {
  UIPorts::PlaySound(AssetControl::SOUND_SELECT);
  if (auto p = GetParam<Params>()) p->clickDetail(this);
}
void StarPassBuyPopup::OnClickStarPassBuy() {
  UIPorts::PlaySound(AssetControl::SOUND_SELECT);
  if (auto p = GetParam<Params>()) p->clickBuy(this);
}

// --- Tiers

void StarPassTierCellView::Refresh(const Param& p) {
  WWWManaged::SetCdnTexture(itemImage, p.itemPath, nullptr, {}, false);
  itemTierTitleText->text = p.itemTierText;
  itemTierLevelText->text = p.itemTier;
  itemQuantityText->text = p.itemQuantity;
}

// The reward of the last tier that is chosen. The list learns how long it is with the next frame.
static Task ShowLast(Ref<ScrollView> rewards) {
  co_await seconds(0.1);
  // The popup may be gone after the wait, so the reference is tested first.
  if (rewards) rewards->setNormalized({0, 0});
}

void StarPassTierBuyPopup::OnBuild() {
  Popup::OnBuild();
  // Without this a popup that is built again would keep the last choice.
  selectBuyCount_ = 1;
  if (auto p = GetParam<Params>()) btnBuy.SetText(p->btnBuyText);
}

void StarPassTierBuyPopup::OnRefresh() {
  Popup::OnRefresh();
  auto p = GetParam<Params>();
  if (!p) return;
  quantityText->text = fmt::format("{} / {}", selectBuyCount_, p->maxBuyCount);
  btnBuy.SetPrice(StringExtension::ToCommaSeparatedStringI(p->tierPrice * selectBuyCount_, 3));
  cells_.Show(cellViewPrefab, size_t(selectBuyCount_), [&](int32_t i, StarPassTierCellView& cell) {
    // Index 0 is the tier after the current one: at level 5 with a count of 3 the cells show 6, 7
    // and 8.
    cell.Refresh(p->getCell(int16_t(p->currentLevel + i + 1)));
  });
}

void StarPassTierBuyPopup::OnClickBuyCount(Ref<Object> button) {
  UIPorts::PlaySound(AssetControl::SOUND_SELECT);
  auto p = GetParam<Params>();
  // The direction comes from the object's name; another name gives a step of 0, which is dropped
  // below.
  int16_t step = button->name == "BtnNext" ? 1 : button->name == "BtnPrev" ? -1 : 0;
  auto count = int16_t(selectBuyCount_ + step);
  // The count stays between 1 and maxBuyCount, and at either end a click only makes its sound.
  if (!p || count < 1 || count > p->maxBuyCount || step == 0) return;
  selectBuyCount_ = count;
  Refresh();
  CoroutineTaskManager::AddTask(ShowLast(goodsView));
  // Stopping first lets the animation start over when it still runs from the click before.
  priceGrows->stop();
  priceGrows->play();
}

void StarPassTierBuyPopup::OnClickBuy() {
  UIPorts::PlaySound(AssetControl::SOUND_SELECT);
  // At level 5 with 3 tiers chosen at 200 each, the callback gets tier 8 and price 600.
  if (auto p = GetParam<Params>())
    p->clickBuy(this, int16_t(p->currentLevel + selectBuyCount_), p->tierPrice * selectBuyCount_);
}
