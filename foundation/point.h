#pragma once
#include "foundation/format.h"

// Points in a plane.

struct Point2 {
  int32_t x = 0, y = 0;

  static const Point2 Zero, One;
  bool operator==(const Point2&) const = default;
  std::string ToString() const { return Text::Format("{{x:{0}, y:{1}}}", x, y); }
};
inline constexpr Point2 Point2::Zero{0, 0}, Point2::One{1, 1};

// Both wrap around at the ends of 32 bits.
inline Point2 operator+(Point2 a, Point2 b) {
  return {int32_t(uint32_t(a.x) + uint32_t(b.x)), int32_t(uint32_t(a.y) + uint32_t(b.y))};
}
inline Point2 operator-(Point2 a, Point2 b) {
  return {int32_t(uint32_t(a.x) - uint32_t(b.x)), int32_t(uint32_t(a.y) - uint32_t(b.y))};
}

struct Point2f {
  float x = 0, y = 0;

  static const Point2f Zero, One;
  Point2f() = default;
  constexpr Point2f(float x, float y) : x(x), y(y) {}
  Point2f(Point2 p) : x(float(p.x)), y(float(p.y)) {}
  bool operator==(const Point2f&) const = default;
  Point2 ToPoint2() const;  // drops the fractions
  std::string ToString() const { return Text::Format("{{x:{0}, y:{1}}}", x, y); }
};
inline constexpr Point2f Point2f::Zero{0, 0}, Point2f::One{1, 1};

inline Point2f operator+(Point2f a, Point2f b) { return {a.x + b.x, a.y + b.y}; }
inline Point2f operator-(Point2f a, Point2f b) { return {a.x - b.x, a.y - b.y}; }

inline Point2 Point2f::ToPoint2() const {
  auto whole = [](float f) {  // what no int32_t holds ends at its limits
    return f >= 0x1p31f ? INT32_MAX : f <= -0x1p31f ? INT32_MIN : std::isnan(f) ? 0 : int32_t(f);
  };
  return {whole(x), whole(y)};
}

template <>
struct std::hash<Point2> {
  size_t operator()(Point2 p) const { return hash<uint64_t>()(uint64_t(uint32_t(p.x)) << 32 | uint32_t(p.y)); }
};
template <>
struct std::hash<Point2f> {
  size_t operator()(Point2f p) const { return hash<float>()(p.x) * 31 + hash<float>()(p.y); }
};
