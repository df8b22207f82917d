#pragma once
#include "engine/std.h"

// An output takes sound in blocks, so the position that it tells moves in leaps of 10 to 50 ms. This one moves with the
// clock and is drawn gently to what the output tells.
class SteadyPosition {
 public:
  using Moment = std::chrono::steady_clock::time_point;

  void Begin(double seconds, Moment now) {
    *this = {};
    shown_ = told_ = seconds;
    at_ = now;
  }

  // `length`: of a sound that BeginAt again at its end, else 0.
  double Next(double told, double length, Moment now) {
    if (length > 0 && told < told_ - length / 2) rounds_ += length;
    told_ = told;
    double elapsed = std::chrono::duration<double>(now - std::exchange(at_, now)).count();
    double expected = shown_ + elapsed, error = told + rounds_ - expected;
    constexpr double stalled = 0.1, pull = 0.5;  // seconds; of the error, in each second
    expected += std::abs(error) > stalled ? error : error * std::min(elapsed * pull, 1.0);
    shown_ = std::max(shown_, expected);
    return length > 0 ? std::fmod(shown_, length) : shown_;
  }

 private:
  double shown_ = 0, told_ = 0, rounds_ = 0;
  Moment at_{};
};
