#pragma once
#include "rhythm/note.h"

// The items of a player in a battle: good notes fill a gauge, a full gauge gives an item into one of two slots, and the
// items come down the lanes in turn. One that passes comes back stronger, once.
class ItemSlots {
 public:
  using Item = Note::ITEM_TYPE;
  struct Slot {
    Item item = Item::None;
    int32_t level = 0;  // 1: it has passed once
    int32_t index = 0;  // in the player's list
  };
  struct Points {
    int32_t superPerfect = 0, perfect = 0, good = 0;  // a miss counts as good
    int32_t item = 0;                                 // what one costs
  };

  void Open(const Points&, std::vector<Item> given);  // which he gets, over and over
  bool Judge(Note::JUDGEMENT);                        // true: there is another item
  double Fill() const;                                // of the gauge, 0 to 1
  int32_t Gauge() const { return gauge_; }

  const std::array<Slot, 2>& Slots() const { return slots_; }
  Slot Falling() const { return falling_ ? slots_[*falling_] : Slot(); }
  bool Fall();  // sends the next one, when none is on its way
  Slot Use();   // the falling one was hit; it leaves its slot
  enum class Passed { None, Upgraded, Lost };
  Passed Pass();  // ... or wasn't

 private:
  Points points_;
  std::vector<Item> given_;
  std::array<Slot, 2> slots_;
  std::optional<size_t> falling_;
  size_t next_ = 0;  // of the slots
  int32_t gauge_ = 0, granted_ = 0;

  bool IsFull() const { return slots_[0].item != Item::None && slots_[1].item != Item::None; }
};
