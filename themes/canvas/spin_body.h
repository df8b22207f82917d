#pragma once
#include <algorithm>
#include <cmath>

// A body that turns about one axis: torque makes it faster, friction slower.
struct SpinBody {
  double inertia = 100, damping = 2.2, greatest = 25;  // greatest: radians a second
  double speed = 0;

  void Push(double torque, double seconds) {
    speed = std::clamp(speed + torque * seconds / inertia, -greatest, greatest);
  }
  double Turn(double seconds) {  // by how many radians it turns meanwhile
    constexpr double still = 0.05;
    speed *= std::exp(-damping * seconds);
    if (std::abs(speed) < still) speed = 0;
    return speed * seconds;
  }
};
