#include "specialstores/pair_list_view.h"

COMPONENT(PairRow)
COMPONENT(PairListView)

void PairRow::RefreshCellView() {
  for (size_t i = 0; i < items.size(); i++) {
    auto index = int32_t(size_t(dataIndex) * items.size() + i);
    bool isThere = view && index < view->Count();
    items[i]->setActive(isThere);
    if (isThere) view->Draw(items[i], index);
  }
}

void PairListView::Reload() {
  list->source = this;
  flight->Stop();
  list->Reload();
}
void PairListView::RedrawCells() { list->RefreshVisible(); }

Ref<ListCell> PairListView::GetCellView(RecyclingList&, int, int) {
  auto row = list->TakeCell(cellTemplate);
  row->view = this;
  row->RefreshCellView();
  return row;
}
