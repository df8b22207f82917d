#pragma once
#include "engine/std.h"

// Weak handles to whatever lives in a scene. A handle to something destroyed is null, never dangling.
namespace engine {

struct DeadRef : std::runtime_error {
  using runtime_error::runtime_error;
};

// Base of Object and Component: each has a slot in one table, and a slot that is used again has a new generation.
class Thing {
 public:
  Thing(const Thing&) = delete;
  virtual ~Thing();  // raises the slot's generation: every Ref to it is null from now on
  uint32_t slot() const { return slot_; }
  uint32_t generation() const { return generation_; }
  static bool alive(uint32_t slot, uint32_t generation);

 protected:
  Thing();
  void retire();  // makes every Ref null already now; the memory stays until the frame's end

 private:
  friend struct Core;
  uint32_t slot_ = 0, generation_ = 0;
};

// T is a Thing, or an interface that Things implement.
template <class T>
class Ref {
 public:
  Ref() = default;
  Ref(std::nullptr_t) {}
  Ref(T* p) : p_(p) {
    if (!p) return;
    if constexpr (std::derived_from<T, Thing>)
      slot_ = p->slot(), generation_ = p->generation();
    else {
      auto& thing = dynamic_cast<const Thing&>(*p);
      slot_ = thing.slot(), generation_ = thing.generation();
    }
  }
  template <class U>
    requires std::convertible_to<U*, T*>
  Ref(const Ref<U>& o) : Ref(static_cast<T*>(o.get())) {}

  T* get() const { return p_ && Thing::alive(slot_, generation_) ? p_ : nullptr; }
  explicit operator bool() const { return get() != nullptr; }
  T* operator->() const {
    if (T* p = get()) return p;
    throw DeadRef(p_ ? "use of a destroyed object" : "use of an empty Ref");
  }
  T& operator*() const { return *operator->(); }
  template <class U>
  Ref<U> as() const {  // null when it is no U
    return dynamic_cast<U*>(get());
  }
  bool operator==(const Ref& o) const { return get() == o.get(); }
  bool operator==(std::nullptr_t) const { return !get(); }

 private:
  friend struct Core;
  T* p_ = nullptr;
  uint32_t slot_ = 0, generation_ = 0;
};

}  // namespace engine
