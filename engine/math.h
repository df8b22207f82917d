#pragma once
#include "engine/std.h"

// Values. Places are double throughout: hidden elements lie a million units away and must come back exactly.
namespace engine {

struct Vec2 {
  double x = 0, y = 0;
  bool operator==(const Vec2&) const = default;
};

struct Vec3 {
  double x = 0, y = 0, z = 0;
  Vec3() = default;
  Vec3(double x, double y, double z = 0) : x(x), y(y), z(z) {}
  Vec3(Vec2 v) : x(v.x), y(v.y) {}
  bool operator==(const Vec3&) const = default;
};

struct Vec4 {
  double x = 0, y = 0, z = 0, w = 0;
  bool operator==(const Vec4&) const = default;
};

struct Quat {
  double x = 0, y = 0, z = 0, w = 1;
  static Quat degrees(Vec3 xyz);  // turned about z, then x, then y
  Vec3 degrees() const;
  bool operator==(const Quat&) const = default;
};

struct Rect {
  double x = 0, y = 0, width = 0, height = 0;  // may be negative: never normalised
  double xMin() const { return x; }
  double yMin() const { return y; }
  double xMax() const { return x + width; }
  double yMax() const { return y + height; }
  Vec2 center() const { return {x + width / 2, y + height / 2}; }
  bool contains(Vec2) const;
  bool overlaps(const Rect&) const;
  bool operator==(const Rect&) const = default;
};

struct Color32 {
  uint8_t r = 255, g = 255, b = 255, a = 255;
  bool operator==(const Color32&) const = default;
};

struct Color {
  float r = 1, g = 1, b = 1, a = 1;
  Color() = default;
  Color(float r, float g, float b, float a = 1) : r(r), g(g), b(b), a(a) {}
  Color(Color32);
  operator Color32() const;
  bool operator==(const Color&) const = default;
};

struct Matrix {
  std::array<double, 16> m{};  // row * 4 + column
  static Matrix identity();
  static Matrix placed(Vec3 position, Quat rotation, Vec3 scale);
  double at(int row, int column) const { return m[size_t(row * 4 + column)]; }
  Vec3 point(Vec3) const;
  Vec3 direction(Vec3) const;
  Matrix inverse() const;  // in the plane alone when the z scale is 0
  Matrix operator*(const Matrix&) const;
  bool operator==(const Matrix&) const = default;
};

// Vertex lists only.
struct Vec2f {
  float x, y;
};
struct Vec3f {
  float x, y, z;
};
struct Vec4f {
  float x, y, z, w;
};

Vec2 operator+(Vec2, Vec2);
Vec2 operator-(Vec2, Vec2);
Vec2 operator*(Vec2, double);
Vec3 operator+(Vec3, Vec3);
Vec3 operator-(Vec3, Vec3);
Vec3 operator*(Vec3, double);
Quat operator*(Quat, Quat);  // turns by the right one first
Vec3 operator*(Quat, Vec3);  // turns a direction
double length(Vec3);
double clamp01(double);
double lerp(double from, double to, double t);  // t limited to 0..1
int32_t roundEven(double);                      // halves to the even neighbour

}  // namespace engine
