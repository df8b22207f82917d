#include "ar/tracking/pose.h"

#include "ar/tracking/camera.h"
#include "ar/tracking/plane.h"

namespace {

constexpr Vec2 middle{PhoneCamera::width / 2.0, PhoneCamera::height / 2.0};

std::array<Vec2, 4> EndsOf(Vec2 size) {
  return {
      {{-size.x / 2, -size.y / 2}, {-size.x / 2, size.y / 2}, {size.x / 2, size.y / 2}, {size.x / 2, -size.y / 2}}
  };
}

double Dot(Vec3 a, Vec3 b) { return a.x * b.x + a.y * b.y + a.z * b.z; }
Vec3 Cross(Vec3 a, Vec3 b) { return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x}; }
Vec3 Unit(Vec3 v) { return v * (1 / std::max(length(v), 1e-12)); }

Quat RotationTo(Vec3 x, Vec3 y, Vec3 z) {  // that turns the axes to these
  double trace = x.x + y.y + z.z;
  if (trace > 0) {
    double s = 2 * std::sqrt(trace + 1);
    return {(y.z - z.y) / s, (z.x - x.z) / s, (x.y - y.x) / s, s / 4};
  }
  if (x.x > y.y && x.x > z.z) {
    double s = 2 * std::sqrt(1 + x.x - y.y - z.z);
    return {s / 4, (y.x + x.y) / s, (z.x + x.z) / s, (y.z - z.y) / s};
  }
  if (y.y > z.z) {
    double s = 2 * std::sqrt(1 + y.y - x.x - z.z);
    return {(y.x + x.y) / s, s / 4, (z.y + y.z) / s, (z.x - x.z) / s};
  }
  double s = 2 * std::sqrt(1 + z.z - x.x - y.y);
  return {(z.x + x.z) / s, (z.y + y.z) / s, s / 4, (x.y - y.x) / s};
}

}  // namespace

std::optional<Pose> PoseOf(const Matching::Outline& outline, Vec2 size) {
  std::array<Vec2, 4> seen;
  for (size_t i = 0; i < 4; ++i) seen[i] = (outline[i] - middle) * (1 / PhoneCamera::focalLength);
  auto mapping = Fit(EndsOf(size), seen);
  if (!mapping) return {};
  auto& m = mapping->m;
  Vec3 x{m[0], m[3], m[6]}, y{m[1], m[4], m[7]}, at{m[2], m[5], m[8]};
  double scale = 2 / std::max(length(x) + length(y), 1e-12);
  if (at.z < 0) scale = -scale;
  x = Unit(x * scale);
  y = y * scale;
  y = Unit(y - x * Dot(x, y));
  return Pose{at * scale, RotationTo(x, y, Cross(x, y))};
}

Matching::Outline OutlineOf(const Pose& pose, Vec2 size) {
  auto ends = EndsOf(size);
  Matching::Outline outline;
  for (size_t i = 0; i < 4; ++i) {
    Vec3 at = pose.position + pose.rotation * Vec3(ends[i]);
    outline[i] = middle + Vec2{at.x, at.y} * (PhoneCamera::focalLength / at.z);
  }
  return outline;
}

Pose Between(const Pose& a, const Pose& b) {
  Quat p = a.rotation, q = b.rotation;
  double side = p.x * q.x + p.y * q.y + p.z * q.z + p.w * q.w < 0 ? -1 : 1;  // the same turn has two names
  Quat sum{p.x + side * q.x, p.y + side * q.y, p.z + side * q.z, p.w + side * q.w};
  double size = std::sqrt(sum.x * sum.x + sum.y * sum.y + sum.z * sum.z + sum.w * sum.w);
  return {
      (a.position + b.position) * 0.5, {sum.x / size, sum.y / size, sum.z / size, sum.w / size}
  };
}
