/*
 * Lists themes in recycled rows whose content and actions belong to the opener's Params. The list
 * asks the popup for count, height and cell; a cell fetches its row through eventCallback by
 * dataIndex and sends taps back through its owner with that same index. The popup keeps no copy of
 * the rows, so OnRefresh has the visible ones drawn again.
 */
#include "cards/screens/select_theme_popup.h"

#include "content/managed.h"
#include "foundation/string.h"

COMPONENT(SelectThemeCellView)
COMPONENT(SelectThemePopup)

static const Layouts::For<SelectThemePopup> popup{"Prefabs/Popup/Custom/Popup_Theme_Select"};

// --- A row

void SelectThemeCellView::RefreshCellView() {
  auto params = owner->GetParam<SelectThemePopup::Params>();
  if (!params) return;
  auto& row = params->eventCallback(dataIndex);

  // The card objects are made anew only when their number differs, so a reused cell keeps them.
  // row.cardParam must hold at least maxMemberCount entries, since each item reads the entry of
  // its own index.
  if (items_.Count() != params->maxMemberCount)
    items_.Fill(cardLayout, itemType, params->maxMemberCount, {maxColumn, cardInterval}, {});
  for (int32_t i = 0; i < items_.Count(); ++i) {
    auto item = items_.At(i);
    auto& card = row.cardParam[size_t(i)];
    item->setActive(card.has_value());
    if (!card) continue;
    item->get<CardSmallView>()->RefreshWithMark(*card);
    item->get<Button>()->setInteractable(!card->isGray);
  }

  WWWManaged::SetCdnTexture(theme, row.themePath);
  line->setActive(row.isLineVisible);
  equipButton.SetText(row.equipThemeText);
  equipButton.gameObject->setActive(row.isHaveCard);
  toggleLock->object()->setActive(row.isHaveCard);
  allEquip->setActive(row.isAllEquip);
  isLeaderTheme->setActive(row.isLeaderTheme);

  // RefreshLock sets the marks directly; going through OnLock would also call onClickLockCallback
  // as if the player had tapped.
  toggleLock->set(row.isLock, false);
  RefreshLock(row.isLock);
  leaderThemeToggle->set(row.isLeaderTheme, false);
  leaderThemeIcon->setActive(row.isLeaderTheme);
}

void SelectThemeCellView::RefreshLock(bool isLock) {
  lockOnObj->setActive(isLock);
  lockOffObj->setActive(!isLock);
}

void SelectThemeCellView::OnCard(Ref<Object> card) {
  auto index = StringExtension::TryParse<int32_t>(card->name);
  if (auto params = owner->GetParam<SelectThemePopup::Params>(); params && index)
    params->onClickEventHandler(owner, dataIndex, *index);
}
void SelectThemeCellView::OnEquip() {
  if (auto params = owner->GetParam<SelectThemePopup::Params>()) params->onClickEquipCallback(owner, dataIndex);
}
void SelectThemeCellView::OnLock(bool isOn) {
  RefreshLock(isOn);
  if (auto params = owner->GetParam<SelectThemePopup::Params>()) params->onClickLockCallback(owner, dataIndex, isOn);
}
void SelectThemeCellView::OnLeader(bool isOn) {
  if (auto params = owner->GetParam<SelectThemePopup::Params>())
    params->onClickLeaderToggleCallback(owner, dataIndex, isOn);
}

// --- The popup

void SelectThemePopup::OnBuild() {
  Super::OnBuild();
  auto params = GetParam<Params>();
  if (!params) return;
  helpButton->setActive(params->isHelpButton);
  // owner is set before Reload because a cell reaches Params through it.
  cellViewPrefab->owner = this;
  cellViewPrefab->object()->setActive(false);
  themes->source = this;
  themes->Reload();
}

void SelectThemePopup::OnRefresh() {
  Super::OnRefresh();
  themes->RefreshVisible();
}

int SelectThemePopup::GetNumberOfCells(RecyclingList&) {
  auto params = GetParam<Params>();
  return params ? params->themeCount : 0;
}

double SelectThemePopup::GetCellViewSize(RecyclingList&, int) {
  int32_t cards = GetParam<Params>()->maxMemberCount;
  // Counts the lines beyond the first. With the default sizes, 7 cards give 6 / 7 = 0 and a height
  // of 174, while 8 give 1 and 174 + 142 = 316. A maxColumn of 0 means a single line and must not
  // reach the division.
  int32_t moreLines = maxColumn > 0 ? (cards - 1) / maxColumn : 0;
  return defaultSpace + moreLines * cellIntervalY;
}

Ref<ListCell> SelectThemePopup::GetCellView(RecyclingList& list, int, int) {
  auto row = list.TakeCell(cellViewPrefab);
  row->RefreshCellView();
  return row;
}
