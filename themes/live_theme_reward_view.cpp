#include "themes/live_theme_reward_view.h"

COMPONENT(LiveThemeRewardItem)
COMPONENT(LiveThemeRewardView)

void LiveThemeRewardItem::RefreshCellView() {
  auto item = owner->Item(dataIndex);
  artistName->text = item.artistName;
  itemName->text = item.itemName;
}

void LiveThemeRewardView::SetData(int32_t spriteIndex, int32_t count, GetParam getParam) {
  icon->sprite = iconSprites->GetSprite(spriteIndex);
  maxCount_ = count;
  getParam_ = std::move(getParam);
  itemPrefab->owner = this;
  itemPrefab->object()->setActive(false);
  scroller->source = this;
  scroller->Reload();
}

Ref<ListCell> LiveThemeRewardView::GetCellView(RecyclingList& list, int, int) {
  auto cell = list.TakeCell(itemPrefab);
  cell->RefreshCellView();
  return cell;
}
