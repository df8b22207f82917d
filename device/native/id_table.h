#pragma once
#include "device/native/mina.h"
#include "engine/std.h"

// Things with an id: their place here, and a number that grows with each. Neither id nor number comes again while the
// program runs, also when the table was emptied meanwhile: an old holder never meets the new owner of the place.
template <class T, int placeBits>
class IdTable {
 public:
  static constexpr int32_t mostPlaces = 1 << placeBits;

  void Resize(int32_t places) { slots_.resize(size_t(std::clamp(places, 0, mostPlaces))); }
  void Clear() { slots_.clear(); }
  int32_t Capacity() const { return int32_t(slots_.size()); }
  int32_t Count() const {
    return int32_t(std::ranges::count_if(slots_, [](auto& slot) { return slot.item.has_value(); }));
  }
  bool IsFull() const { return Count() == Capacity(); }

  int32_t Add(T item) {  // MINA_INVALID_ID: it is full
    auto free = std::ranges::find_if(slots_, [](auto& slot) { return !slot.item; });
    if (free == slots_.end()) return MINA_INVALID_ID;
    free->item = std::move(item);
    last_ = last_ % (std::numeric_limits<int32_t>::max() >> placeBits) + 1;
    free->id = (last_ << placeBits) | int32_t(free - slots_.begin());
    return free->id;
  }
  T* Find(int32_t id) {
    auto place = size_t(id & (mostPlaces - 1));
    return id >= 0 && place < slots_.size() && slots_[place].id == id && slots_[place].item ? &*slots_[place].item
                                                                                            : nullptr;
  }
  void Remove(int32_t id) { Take(id); }
  std::optional<T> Take(int32_t id) {
    return Find(id) ? std::exchange(slots_[size_t(id & (mostPlaces - 1))].item, {}) : std::nullopt;
  }
  bool WasGiven(int32_t id) const { return id >= 0 && KeyOf(id) > 0 && KeyOf(id) <= last_; }
  static int32_t KeyOf(int32_t id) { return id >> placeBits; }

  template <class Use>
  void ForEach(Use use) {  // which may remove what it gets
    for (auto& slot : slots_)
      if (slot.item) use(slot.id, *slot.item);
  }

 private:
  struct Slot {
    int32_t id = MINA_INVALID_ID;
    std::optional<T> item;
  };
  std::vector<Slot> slots_;
  int32_t last_ = 0;
};
