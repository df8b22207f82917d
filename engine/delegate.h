#pragma once
#include "engine/ref.h"

// Callables that can be compared, and lists of them.
namespace engine {

// One callable; equal when object and method are equal. Calling an empty one, or one whose receiver is gone, does
// nothing and gives the value's default.
template <class Signature>
class Delegate;

template <class R, class... A>
class Delegate<R(A...)> {
 public:
  Delegate() = default;
  Delegate(std::nullptr_t) {}

  template <class O, class C>
    requires std::derived_from<O, C>
  Delegate(O* self, R (C::*method)(A...)) : self_(static_cast<C*>(self)) {
    static_assert(sizeof method <= sizeof method_);
    std::memcpy(method_.data(), &method, sizeof method);
    if constexpr (std::derived_from<O, Thing>) slot_ = self->slot(), generation_ = self->generation(), weak_ = true;
    call_ = [](const Delegate& d, A... a) -> R {
      R (C::*m)(A...);
      std::memcpy(&m, d.method_.data(), sizeof m);
      return (static_cast<C*>(d.self_)->*m)(std::forward<A>(a)...);
    };
  }

  // A lambda equals only its copies.
  template <class F>
    requires(std::is_invocable_r_v<R, F&, A...> && !std::same_as<std::remove_cvref_t<F>, Delegate>)
  Delegate(F f) : held_(std::make_shared<F>(std::move(f))) {
    self_ = held_.get();
    call_ = [](const Delegate& d, A... a) -> R { return (*static_cast<F*>(d.self_))(std::forward<A>(a)...); };
  }

  explicit operator bool() const { return call_ && (!weak_ || Thing::alive(slot_, generation_)); }
  R operator()(A... a) const {
    if (*this) return call_(*this, std::forward<A>(a)...);
    if constexpr (!std::is_void_v<R>) return R{};
  }
  bool operator==(const Delegate& o) const {
    return self_ == o.self_ && generation_ == o.generation_ && method_ == o.method_;
  }

 private:
  R (*call_)(const Delegate&, A...) = nullptr;
  void* self_ = nullptr;
  std::array<std::byte, 2 * sizeof(void*)> method_{};
  std::shared_ptr<void> held_;
  uint32_t slot_ = 0, generation_ = 0;
  bool weak_ = false;
};

using Action = Delegate<void()>;

// Several delegates, called in the order they were added.
template <class... A>
class Event {
 public:
  void add(Delegate<void(A...)> d) {
    auto next = copy();
    next->push_back(std::move(d));
    list_ = std::move(next);
  }
  bool remove(const Delegate<void(A...)>& d) {  // the latest equal one
    auto next = copy();
    auto it = std::find(next->rbegin(), next->rend(), d);
    if (it == next->rend()) return false;
    next->erase(std::next(it).base());
    list_ = std::move(next);
    return true;
  }
  void clear() { list_ = nullptr; }
  bool empty() const { return !list_ || list_->empty(); }
  void operator()(A... a) const {  // runs the list as it was at the call; allocates nothing
    if (auto now = list_)
      for (auto& d : *now) d(a...);
  }

 private:
  using List = std::vector<Delegate<void(A...)>>;
  std::shared_ptr<List> copy() const { return list_ ? std::make_shared<List>(*list_) : std::make_shared<List>(); }
  std::shared_ptr<const List> list_;
};

}  // namespace engine
