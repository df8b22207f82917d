#pragma once
#include "foundation/log.h"
#include "foundation/plain_port.h"

// What this folder asks of a later one: an operation of that name there, which its owner puts in when the program
// starts. At file scope:
//   static const bool isFilled = [] { return Ports::StoreAssist_Open = &StoreAssist::Open, true; }();
//
// An empty port says so once in the log and gives the answer that it was made with. A std::function among its arguments
// waits for an answer, and is called at once with empty values: no flow hangs on a part of the game that isn't there.
// Listeners, which hear of something again and again, are Delegates.
template <class Signature>
class Port;

template <class R, class... A>
class Port<R(A...)> : public PlainPort<R(A...)> {
 public:
  struct Default {};
  using Answer = std::conditional_t<std::is_scalar_v<R>, R, Default>;
  constexpr explicit Port(const char* name, Answer otherwise = {}) : name_(name), otherwise_(otherwise) {}
  using PlainPort<R(A...)>::operator=;

  const char* Name() const { return name_; }
  R operator()(A... a) {
    if (*this) return PlainPort<R(A...)>::operator()(std::forward<A>(a)...);
    if (!std::exchange(isTold_, true)) DebugX::Log("PORT_EMPTY:{0}", name_);
    (AnswerNothing(a), ...);
    if constexpr (std::is_scalar_v<R>)
      return otherwise_;
    else if constexpr (!std::is_void_v<R>)
      return R();
  }

 private:
  const char* name_;
  Answer otherwise_;
  bool isTold_ = false;

  static void AnswerNothing(const auto&) {}
  template <class... B>
  static void AnswerNothing(const std::function<void(B...)>& callback) {
    if (callback) callback(std::remove_cvref_t<B>()...);
  }
};
