/*
 * Shows the card book as a recycling list with one cell for each group of cards. The popup is the
 * list's source: it answers the number of groups and their heights from its parameters, and gives
 * each cell two callbacks. The cell asks the first one to fill in its group and draws the result,
 * and passes a clicked card to the second.
 */
#include "carddata/book/screens/card_book_all_popup.h"

COMPONENT(CardBookAllCellView)
COMPONENT(CardBookAllPopup)

namespace {

const Layouts::For<CardBookAllPopup> popup{"Prefabs/Popup/Custom/Popup_CardBook_All"};

}  // namespace

void CardBookAllCellView::SetItem(EventCallback fill, OnCard onCard) {
  eventCallback_ = std::move(fill);
  onCard_ = std::move(onCard);
  RefreshCellView();
}

void CardBookAllCellView::RefreshCellView() {
  // A cell without a filler, such as one that SetItem hasn't reached, is left as it is.
  if (!eventCallback_) return;
  eventCallback_(dataIndex, param_);
  groupName->text = param_.groupName;
  count->text = param_.cardCount;
  cards_.Show(itemType, {startPosition, cardInterval, maxColumn}, param_.cardParam, false);
  for (auto& card : cards_.Cards()) card->button.SetInteractable(!card->IsValid());
}

void CardBookAllCellView::OnClickCard(Ref<Object> button) {
  if (onCard_) onCard_(button->getInParents<CardCollectionView>());
}

// --- The list

void CardBookAllPopup::OnBuild() {
  Super::OnBuild();
  // The pattern is hidden and the source set before Reload, which needs both.
  cellTemplate->object()->setActive(false);
  groups->source = this;
  groups->Reload();
}
void CardBookAllPopup::OnRefresh() {
  Super::OnRefresh();
  groups->RefreshVisible();
}

int CardBookAllPopup::GetNumberOfCells(RecyclingList&) {
  auto params = GetParam<Params>();
  // Without parameters there are no rows, which is why the two methods below use them unchecked.
  return params ? int(params->cardCountByGroupList.size()) : 0;
}
double CardBookAllPopup::GetCellViewSize(RecyclingList&, int row) {
  int32_t cards = GetParam<Params>()->cardCountByGroupList[size_t(row)];
  // The first row of cards is covered by defaultSpace; with two rows below it, the cell grows by
  // twice cellIntervalY.
  return defaultSpace + cellIntervalY * float(CardRows::BelowFirst(cards, maxColumn));
}
Ref<ListCell> CardBookAllPopup::GetCellView(RecyclingList& list, int, int) {
  auto cell = list.TakeCell(cellTemplate);
  // The popup is looked up again at each click, so a click after it has gone does nothing. The
  // handler receives the popup, not the card.
  cell->SetItem(GetParam<Params>()->eventCallback, [self = Ref(this)](auto&&) {
    auto params = self ? self->GetParam<Params>() : nullptr;
    if (params && params->onClickEventHandler) params->onClickEventHandler(self);
  });
  return cell;
}
