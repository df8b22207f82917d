#pragma once
#include "foundation/types.h"

// For drivers that touch a widget only when its colour is another one.
inline bool IsSameColor(const Color& a, const Color& b) {
  constexpr double least = 1e-10;
  double red = a.r - b.r, green = a.g - b.g, blue = a.b - b.b, alpha = a.a - b.a;
  return red * red + green * green + blue * blue + alpha * alpha < least;
}
