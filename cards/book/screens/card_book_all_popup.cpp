#include "cards/book/screens/card_book_all_popup.h"

COMPONENT(CardBookAllCellView)
COMPONENT(CardBookAllPopup)

namespace {

const Layouts::For<CardBookAllPopup> popup{"Prefabs/Popup/Custom/Popup_CardBook_All"};

}  // namespace

void CardBookAllCellView::SetItem(Ref<CardBookAllPopup> list) {
  list_ = list;
  RefreshCellView();
}

void CardBookAllCellView::RefreshCellView() {
  auto params = list_ ? list_->GetParam<CardBookAllPopup::Params>() : nullptr;
  if (!params) return;
  params->eventCallback(dataIndex, param_);
  groupName->text = param_.groupName;
  count->text = param_.cardCount;
  cards_.Show(itemType, {startPosition, cardInterval, maxColumn}, param_.cardParam, false);
  for (auto& card : cards_.Cards()) card->button.SetInteractable(!card->IsValid());
}

// --- The list

void CardBookAllPopup::OnBuild() {
  Super::OnBuild();
  cellTemplate->object()->setActive(false);
  groups->source = this;
  groups->Reload();
  isJustBuilt_ = true;
}
void CardBookAllPopup::OnRefresh() {
  Super::OnRefresh();
  if (!std::exchange(isJustBuilt_, false)) groups->RefreshVisible();
}

void CardBookAllPopup::OnClickCard() {
  if (auto params = GetParam<Params>(); params && params->onClickEventHandler) params->onClickEventHandler(this);
}

int CardBookAllPopup::GetNumberOfCells(RecyclingList&) {
  auto params = GetParam<Params>();
  return params ? int(params->cardCountByGroupList.size()) : 0;
}
double CardBookAllPopup::GetCellViewSize(RecyclingList&, int row) {
  int32_t cards = GetParam<Params>()->cardCountByGroupList[size_t(row)];
  return defaultSpace + cellIntervalY * float(CardRows::BelowFirst(cards, maxColumn));
}
Ref<ListCell> CardBookAllPopup::GetCellView(RecyclingList& list, int, int) {
  auto cell = list.TakeCell(cellTemplate);
  cell->SetItem(this);
  return cell;
}
