/*
 * Shows cards as a scrolling strip, and a single card or its enhancement in panels. The strip
 * holds no cards itself: it knows a count and asks its listener for the params of each cell that
 * it fills. Late in each frame it moves to the place that is active and scales its cells to the
 * height there. The panels show finished params and report a changed lock as an event.
 */
#include "cards/screens/inventory_card_views.h"

#include "foundation/format.h"

COMPONENT(InvenCardCellView)
COMPONENT(InvenCardView)
COMPONENT(InvenCardMainView)
COMPONENT(InvenCardPanelView)
COMPONENT(InvenCardSelectView)
COMPONENT(InvenCardEquipView)
COMPONENT(InvenCardNoneView)
COMPONENT(InvenMaterialView)
COMPONENT(InvenCardIntensifyView)

// --- The strip of cards

void InvenCardCellView::RefreshCellView() { owner->Fill(*this); }

void InvenCardView::whenCreated() {
  Super::whenCreated();
  scroller->source = this;
  // RefreshCellView reaches Fill through `owner`, so the prefab has it before cells are made from
  // it.
  cellViewPrefab->owner = this;
  cellViewPrefab->object()->setActive(false);
  // Kept before anything moves them: SetGroupBtnArea returns to these when the buttons show.
  normalBackground_ = background->offsetMax();
  normalList_ = listObj->offsetMax();
}

void InvenCardView::SetData(int32_t maxCount, bool isMaterialCardLight, OnEventListener listener) {
  maxCount_ = maxCount;
  isMaterialCardLight_ = isMaterialCardLight;
  // Set before Reload, which may ask for cells at once; Fill then calls this listener.
  listener_ = std::move(listener);
  empty->setActive(maxCount == 0);
  scroller->Reload();
}

void InvenCardView::Refresh(bool isMaterialCardLight) {
  isMaterialCardLight_ = isMaterialCardLight;
  scroller->RefreshVisible();
}

Ref<ListCell> InvenCardView::GetCellView(RecyclingList& list, int, int) {
  auto cell = list.TakeCell(cellViewPrefab);
  Fill(*cell);
  return cell;
}

void InvenCardView::Fill(InvenCardCellView& cell) const {
  auto params = listener_(cell.dataIndex);
  // Without params the cell keeps what it last showed.
  if (!params) return;
  cell.contents->setLocalScale({scale_, scale_, 1});
  cell.item->RefreshWithMark(*params);
  bool isLit = isMaterialCardLight_ && params->isMaterialCard;
  cell.button->transition = isLit ? Button::Tint : Button::None;
  cell.lightImage->object()->setActive(isLit);
}

void InvenCardView::SetGroupBtnArea(bool isShown) {
  // Without the group buttons only the right edge moves, to a fixed padding; the upper edge keeps
  // its normal offset.
  background->setOffsetMax(isShown ? normalBackground_ : Vec2{-background_obj_padding_right, normalBackground_.y});
  listObj->setOffsetMax(isShown ? normalList_ : Vec2{-listObj_X, normalList_.y});
}

void InvenCardView::SetCount(const std::string& text) {
  if (count) count->text = text;
}

void InvenCardView::eachFrameLate() {
  Super::eachFrameLate();
  // First the place, then the cells: a new place can change the height that FitCells measures.
  TakePlace();
  FitCells();
}

void InvenCardView::TakePlace() {
  auto place = std::ranges::find_if(places, [](auto& each) { return each->activeInHierarchy(); });
  // While no place is active, the strip stays where it was.
  if (place == places.end() || *place == place_) return;
  place_ = *place;
  auto area = object();
  area->setAnchorMin(place_->anchorMin());
  area->setAnchorMax(place_->anchorMax());
  area->setOffsetMin(place_->offsetMin());
  area->setOffsetMax(place_->offsetMax());
}

// Where the list is higher, its cards are larger.
void InvenCardView::FitCells() {
  // A list 300 high with a `height` of 200 gives cells 1.5 times their size.
  double scale = listObj->rect().height / height;
  // The exchange stores the new scale and returns the old one, so the list reloads only when they
  // differ.
  if (scale == std::exchange(scale_, scale)) return;
  double way = scroller->ContentSize() - scroller->VisibleSize();
  // The position is handed over as a share of the way, since the way itself changes with the cell
  // size: 300 of 600 gives 0.5. A list that needs no scrolling starts at 0.
  scroller->Reload(way > 0 ? scroller->ScrollPosition() / way : 0);
}

// --- The panels of a card

namespace {

void ShowEnhancement(ButtonCache& button, const InvenCardActions& card) {
  // Only an R card is finished at its highest level; others can still be upgraded there.
  bool isFinished = card.isRCard && card.isMaxLevel;
  button.SetText(isFinished        ? card.maxLevelText
                 : card.isRCard    ? card.ratingupText
                 : card.isMaxLevel ? card.upgradeText
                                   : card.powerupText);
  button.SetInteractable(!isFinished);
  button.SetIsSweep(card.isRCard && !isFinished);
}

}  // namespace

void InvenCardMainView::Refresh(const Params& params) {
  // A card at its highest level has the usual button even during an event.
  bool isInEvent = params.isEvent && !params.isMaxLevel;
  btnIntensify.gameObject->setActive(!isInEvent);
  btnIntensifyEvent->object()->setActive(isInEvent);
  if (!isInEvent)
    ShowEnhancement(btnIntensify, params);
  else if (params.isRCard)
    btnIntensifyEvent->Refresh(params.ratingupText, params.ratingupSprite, true);
  else
    btnIntensifyEvent->Refresh(params.powerupText, params.powerupSprite, false);

  btnExchangeTheme.SetText(params.exchangeText);
  btnInfo.SetText(params.infoText);
  btnChange.SetText(params.isEquip ? params.unequipText : params.equipText);
  // A negative count would become huge as an unsigned number: -1 would give 4294967295.
  exchangeCount->SetValue(uint32_t(std::max(params.exchangeCount, 0)));
}

void InvenCardPanelView::SetLockText(const std::array<std::string, 2>& lockTexts) {
  lockOnText->text = lockTexts[0];
  lockOffText->text = lockTexts[1];
}

void InvenCardPanelView::ShowFacts(const InvenCardFacts& facts) {
  card->Refresh(facts.cardParams);
  groupName->text = facts.groupName;
  artistName->text = facts.artistName;
  stat->Refresh(facts.statParams);
  // `statParams` may be empty, so the rise is shown only when there is something to read.
  if (facts.statParams) stat->RefreshRise(*facts.statParams, facts.deltaScore, facts.deltaEnergy);
  themeHeader->text = facts.themeHeader;
  themeName->text = facts.themeName;
  theme->Refresh(facts.themeParams);

  toggleLeader->set(facts.isLeader, false);
  // An item without a theme name can't be made leader; InvenCardSelectView hides its lock by the
  // same sign.
  toggleLeader->setInteractable(!facts.themeName.empty());
  leaderOnObj->setActive(facts.isLeader);
  leaderIcon->setActive(facts.isLeader);
}

void InvenCardPanelView::ShowLock(bool isLock) {
  lockOnObj->setActive(isLock);
  lockOffObj->setActive(!isLock);
}

void InvenCardSelectView::Refresh(const Params& params) {
  ShowFacts(params);
  equipIcon->setActive(params.isEquip);
  btnSell.gameObject->setActive(params.isSell && !params.isEquip);

  bool isCard = !params.themeName.empty();
  toggleLock->object()->setActive(isCard);
  if (!isCard) return;
  toggleLock->set(params.isLock);
  ShowLock(params.isLock);
}

void InvenCardSelectView::OnValueChangedLock(Ref<Object> toggle) {
  // The pictures follow the toggle at once, before the event is passed on.
  ShowLock(toggleLock->isOn());
  DoEvent(EVENT::Lock, toggle);
}

void InvenCardEquipView::Refresh(const Params& params) {
  ShowFacts(params);
  btnEquip.SetText(params.btnEquipText);
  btnCancel.SetText(params.btnCancelText);
  toggleLock->object()->setActive(true);
  toggleLock->set(params.isLock);
  ShowLock(params.isLock);
  ShowEnhancement(btnIntensify, params);
}

void InvenCardEquipView::OnValueChangedLock(Ref<Object> toggle) {
  ShowLock(toggleLock->isOn());
  DoEvent(EVENT::Lock, toggle);
}

void InvenCardNoneView::Refresh(const std::string& hint) { text->text = hint; }

// --- Enhancement

void InvenMaterialView::Refresh(const Params& params) {
  bool isTaken = params.cardParams.has_value();
  mountObj->setActive(isTaken);
  card->object()->setActive(isTaken);
  empty->object()->setActive(!isTaken);
  enabled->setActive(!isTaken && params.isEnabled);
  // `isTaken` comes first because it guards the access to `cardParams`, which is empty for a free
  // place.
  artistFlowName->object()->setActive(isTaken && !params.cardParams->isMaterialCard);
  if (!isTaken) return;
  card->Refresh(*params.cardParams);
  artistFlowName->SetText(params.artistName);
}

void InvenCardIntensifyView::Refresh(const Params& params) {
  header->text = params.header;
  // Places beyond the given params aren't refreshed and keep their last content.
  for (size_t i = 0; i < std::min(materialList.size(), params.materialParams.size()); ++i)
    materialList[i]->Refresh(params.materialParams[i]);

  auto price = Text::Format("{0:N0}", params.price);
  // Both buttons get the same text and price, as just one of them shows at a time.
  for (auto button : {&btnTry, &btnDisable}) {
    button->SetText(params.tryText);
    button->SetPrice(price);
  }
  btnTry.gameObject->setActive(!params.isTryDisable);
  btnDisable.gameObject->setActive(params.isTryDisable);
  btnTry.SetIsSweep(params.isRCard);

  // The blank keeps the word from the chance beside it; R cards have another layout of the two.
  probabilityHeader->text = params.isRCard ? params.probabilityHeader : params.probabilityHeader + " ";
  probability->text = params.probability;
  // An upgrade keeps the high color even when `isLow` is set; an R card at its highest level
  // doesn't count as one.
  bool isUpgrade = !params.isRCard && params.isMaxLevel;
  probability->color = params.isLow && !isUpgrade ? probabilityLow : probabilityHigh;
  btnRecommend.SetText(params.recommendText);
}
