#include "music/screens/reward_tiers.h"

#include "content/managed.h"

COMPONENT(RewardTierCell)
COMPONENT(RewardTierList)

void RewardTierCell::SetItem(const RewardTier& tier) {
  title->text = tier.title;
  selected->setActive(tier.isSelected);
  for (size_t i = 0; i < slots.size(); i++) {
    bool isUsed = i < tier.items.size();
    slots[i].base->setActive(isUsed);
    if (!isUsed) continue;
    WWWManaged::SetCdnTexture(slots[i].icon, tier.items[i].icon, nullptr, {}, false);
    slots[i].quantity->text = tier.items[i].quantity;
  }
}

void RewardTierList::whenCreated() {
  Super::whenCreated();
  scroller->source = this;
}
void RewardTierList::SetTiers(std::vector<RewardTier> tiers) {
  tiers_ = std::move(tiers);
  scroller->Reload();
}
Ref<ListCell> RewardTierList::GetCellView(RecyclingList& list, int dataIndex, int) {
  auto taken = list.TakeCell(cell);
  taken->SetItem(tiers_[size_t(dataIndex)]);
  return taken;
}
