#include "specialstores/backgrounds/my_lobby_bg_store_slot_view.h"

COMPONENT(MyLobbyBgStoreCellView)
COMPONENT(MyLobbyBgStoreSlotView)

void MyLobbyBgStoreCellView::RefreshCellView() {
  for (size_t i = 0; i < items.size(); i++) {
    auto index = int32_t(size_t(dataIndex) * items.size() + i);
    bool isThere = view && index < view->maxCount_;
    items[i]->object()->setActive(isThere);
    if (!isThere) continue;
    auto param = view->getParam_(index);
    param.onClickListener = view->touched_;
    items[i]->Refresh(param);
  }
}

void MyLobbyBgStoreSlotView::SetSlot(int32_t maxCount, GetParam getParam, std::function<void(int32_t)> touched) {
  maxCount_ = maxCount;
  getParam_ = std::move(getParam);
  touched_ = std::move(touched);
  list->source = this;
  flight->Stop();
  list->Reload();
}
Ref<ListCell> MyLobbyBgStoreSlotView::GetCellView(RecyclingList&, int, int) {
  auto row = list->TakeCell(cellTemplate);
  row->view = this;
  row->RefreshCellView();
  return row;
}
