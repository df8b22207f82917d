#pragma once
#include "engine/engine.h"

// How a flat thing appears to a camera: a mapping of its plane to another one, which keeps straight lines straight.
struct PlaneMapping {
  std::array<double, 9> m{1, 0, 0, 0, 1, 0, 0, 0, 1};  // row * 3 + column

  Vec2 operator()(Vec2 from) const;
  double Depth(Vec2 from) const { return m[6] * from.x + m[7] * from.y + m[8]; }  // above 0 in front of the camera
};

// The mapping that fits these pairs best. None: they lie on a line.
std::optional<PlaneMapping> Fit(std::span<const Vec2> from, std::span<const Vec2> to);

// The one that fits exactly, many times faster. None: three lie on a line, or one is seen from behind.
using FourPoints = std::array<Vec2, 4>;
std::optional<PlaneMapping> Through(const FourPoints& from, const FourPoints& to);
