#pragma once
#include "engine/std.h"

// An array of fixed length that its holders share: a copy refers to the same slots. The last holder frees them.
template <class T>
class SharedArray {
 public:
  SharedArray() = default;  // none: false, and without slots
  explicit SharedArray(int32_t length) : slots_(std::make_shared<T[]>(size_t(length))), length_(length) {}
  SharedArray(std::initializer_list<T> items) : SharedArray(int32_t(items.size())) {
    std::copy(items.begin(), items.end(), begin());
  }
  SharedArray(const SharedArray&) = default;  // moving copies, too: whatever has a length has its slots
  SharedArray& operator=(const SharedArray&) = default;

  int32_t Length() const { return length_; }
  T& operator[](int32_t index) const { return slots_[index]; }  // not tested, like a pointer
  explicit operator bool() const { return slots_ != nullptr; }

  T* data() const { return slots_.get(); }
  size_t size() const { return size_t(length_); }
  T* begin() const { return data(); }
  T* end() const { return data() + length_; }

 private:
  std::shared_ptr<T[]> slots_;
  int32_t length_ = 0;
};
