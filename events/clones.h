#pragma once
#include "engine/engine.h"

// As many copies of a template as there are entries, beside it. Those that aren't needed wait for the next time.
template <class Item>
class Clones {
 public:
  // `fill` gets the entry's number and its copy, which is named after it.
  template <class Fill>
  void Show(const Ref<Item>& original, size_t count, const Fill& fill) {
    original->object()->setActive(false);
    while (items_.size() < count) {
      auto copy = original->object()->clone(original->object()->parent());
      copy->name = std::to_string(items_.size());
      items_.push_back(copy->template get<Item>());
    }
    for (size_t i = 0; i < items_.size(); i++) {
      items_[i]->object()->setActive(i < count);
      if (i < count) fill(int32_t(i), *items_[i]);
    }
    count_ = count;
  }
  std::span<const Ref<Item>> Shown() const { return {items_.data(), count_}; }

 private:
  std::vector<Ref<Item>> items_;
  size_t count_ = 0;
};
