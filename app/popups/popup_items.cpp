#include "app/popups/popup_items.h"

void PopupItems::Fill(Ref<Object> base, Ref<Object> itemType, int32_t count, const Rows& rows, const Made& made) {
  Clear();
  itemType->setActive(false);
  for (int32_t i = 0; i < count; ++i) {
    int row = rows.length > 0 ? i / rows.length : 0, column = i - row * rows.length;
    auto item = itemType->clone(base);
    item->name = std::to_string(i);
    item->setLocalScale({1, 1, 1});
    item->setAnchoredPosition({rows.interval.x * column, -rows.interval.y * row});
    item->setActive(true);
    items_.push_back(item);
    moreHeight_ = rows.interval.y * row;
    if (made) made(i, item);
  }
}

void PopupItems::Clear() {
  for (auto& item : items_) EngineExtension::Destroy(item);
  items_.clear();
  moreHeight_ = 0;
}
