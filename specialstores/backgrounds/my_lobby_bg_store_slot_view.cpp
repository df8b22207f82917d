/*
 * Feeds the paired list with offers: the cell's data is asked for by index at each Draw, and the
 * common touch handler is put in before the cell refreshes.
 */
#include "specialstores/backgrounds/my_lobby_bg_store_slot_view.h"

COMPONENT(MyLobbyBgStoreSlotView)

void MyLobbyBgStoreSlotView::SetSlot(int32_t maxCount, GetParam getParam, std::function<void(int32_t)> touched) {
  maxCount_ = maxCount;
  getParam_ = std::move(getParam);
  touched_ = std::move(touched);
  Reload();
}
void MyLobbyBgStoreSlotView::Draw(const Ref<Object>& cell, int32_t index) {
  auto param = getParam_(index);
  param.onClickListener = touched_;
  cell->get<MyLobbyBgStroreItem>()->Refresh(param);
}
