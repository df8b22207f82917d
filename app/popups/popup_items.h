#pragma once
#include "ui/engine_extension.h"

// The choices of a popup: copies of one item in rows, each named with its place.
class PopupItems {
 public:
  struct Rows {
    int32_t length = 0;  // items in a row; 0: all in one
    Vec2 interval;       // from one item to the next
  };
  using Made = std::function<void(int32_t index, Ref<Object> item)>;

  void Fill(Ref<Object> base, Ref<Object> itemType, int32_t count, const Rows&, const Made&);  // in place of the former
  void Clear();
  double MoreHeight() const { return moreHeight_; }  // that the rows below the first one take

  int32_t Count() const { return int32_t(items_.size()); }
  Ref<Object> At(int32_t index) const {  // null: there is none
    return 0 <= index && index < Count() ? items_[size_t(index)] : nullptr;
  }

 private:
  std::vector<Ref<Object>> items_;
  double moreHeight_ = 0;
};
