#include "battle/rules/item_slots.h"

void ItemSlots::Open(const Points& points, std::vector<Item> given) {
  *this = {};
  points_ = points;
  given_ = std::move(given);
}

bool ItemSlots::Judge(Note::JUDGEMENT judge) {
  if (IsFull() || given_.empty()) return false;
  gauge_ += judge == Note::JUDGEMENT::SuperPerfect ? points_.superPerfect
            : judge == Note::JUDGEMENT::Perfect    ? points_.perfect
                                                   : points_.good;
  if (gauge_ < points_.item) return false;
  gauge_ -= points_.item;
  auto& slot = slots_[slots_[0].item == Item::None ? 0 : 1];
  slot = {given_[size_t(granted_)], 0, granted_};
  granted_ = (granted_ + 1) % int32_t(given_.size());
  return true;
}

double ItemSlots::Fill() const {
  if (given_.empty()) return 0;
  return IsFull() || points_.item <= 0 ? 1 : std::min(1., double(gauge_) / points_.item);
}

bool ItemSlots::Fall() {
  if (falling_) return false;
  for (size_t slot : {next_, 1 - next_}) {
    if (slots_[slot].item == Item::None) continue;
    falling_ = slot;
    next_ = 1 - slot;
    return true;
  }
  return false;
}

ItemSlots::Slot ItemSlots::Use() {
  if (!falling_) return {};
  return std::exchange(slots_[*std::exchange(falling_, std::nullopt)], {});
}

ItemSlots::Passed ItemSlots::Pass() {
  if (!falling_) return Passed::None;
  auto& slot = slots_[*std::exchange(falling_, std::nullopt)];
  if (slot.level == 0) return slot.level = 1, Passed::Upgraded;
  slot = {};
  return Passed::Lost;
}
