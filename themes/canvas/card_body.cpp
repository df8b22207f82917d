#include "themes/canvas/card_body.h"

#include <numbers>

CardBody::CardBody(double width, double thickness, double radius) {
  constexpr int steps = 6;  // of a corner
  struct Corner {
    Vec2 at, outwards;
  };
  std::vector<Corner> outline;  // counter-clockwise, seen from the front
  for (int quarter = 0; quarter < 4; ++quarter) {
    Vec2 middle{(quarter == 0 || quarter == 3 ? 1 : -1) * (width / 2 - radius),
                (quarter < 2 ? 1 : -1) * (0.5 - radius)};
    for (int i = 0; i <= steps; ++i) {
      double angle = (quarter + double(i) / steps) * std::numbers::pi / 2;
      Vec2 outwards{std::cos(angle), std::sin(angle)};
      outline.push_back({middle + outwards * radius, outwards});
    }
  }

  auto add = [&](Vec2 at, double z, Vec3 normal) {
    places_.push_back({float(at.x), float(at.y), float(z)});
    normals_.push_back({float(normal.x), float(normal.y), float(normal.z)});
    return uint32_t(places_.size() - 1);
  };
  auto count = outline.size();
  for (double side : {-1.0, 1.0}) {
    uint32_t middle = add({}, side * thickness / 2, {0, 0, side});
    for (auto& corner : outline) add(corner.at, side * thickness / 2, {0, 0, side});
    for (uint32_t i = 0; i < count; ++i)
      for (uint32_t index : {0u, i + 1, uint32_t((i + 1) % count) + 1}) indices_.push_back(middle + index);
  }
  auto edge = uint32_t(places_.size());
  for (auto& corner : outline)
    for (double side : {-1.0, 1.0}) add(corner.at, side * thickness / 2, {corner.outwards.x, corner.outwards.y, 0});
  for (uint32_t i = 0; i < count; ++i) {
    uint32_t here = edge + 2 * i, next = edge + 2 * uint32_t((i + 1) % count);
    for (uint32_t index : {here, next, next + 1, next + 1, here + 1, here}) indices_.push_back(index);
  }
  mesh_->vertices = places_;
  mesh_->normals = normals_;
  mesh_->indices = indices_;
}
