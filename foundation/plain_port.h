#pragma once
#include "engine/engine.h"

// An operation that an earlier folder asks of a later one, whose owner puts it in when the program starts. At file
// scope:
//   static const bool isFilled = [] { return UIPorts::ServerNow = &TimeControl::CurrentTime, true; }();
//
// Empty, it does nothing and gives the value's default, or what the folder's ports.cpp has put in for that case. It
// needs no code to begin or to end, so headers with hundreds of them cost the files that include them nothing.
template <class Signature>
class PlainPort;

template <class R, class... A>
class PlainPort<R(A...)> {
 public:
  using Operation = Delegate<R(A...)>;

  constexpr PlainPort() = default;
  PlainPort(const PlainPort&) = delete;
  PlainPort& operator=(Operation operation) {
    if (!operation_) operation_ = new Operation;  // lives as long as the program
    *operation_ = std::move(operation);
    return *this;
  }
  PlainPort& operator=(const PlainPort& other) { return *this = other.Get(); }
  Operation Exchange(Operation operation) {  // gives what was there
    auto before = Get();
    *this = std::move(operation);
    return before;
  }
  void Otherwise(Operation answer) {  // until it is filled. Its owner may have come first
    if (!*this) *this = std::move(answer);
  }

  explicit operator bool() const { return operation_ && *operation_; }
  Operation Get() const { return operation_ ? *operation_ : Operation(); }
  R operator()(A... a) const {
    if (operation_) return (*operation_)(std::forward<A>(a)...);
    if constexpr (!std::is_void_v<R>) return R{};
  }

 private:
  Operation* operation_ = nullptr;
};
