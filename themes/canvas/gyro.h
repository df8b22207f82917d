#pragma once
#include "engine/math.h"

// How the device is being turned, in radians a second. Without a value it has no gyroscope, as here; tests set one.
struct Gyro {
  static inline std::optional<Vec3> RotationRate;
};
