#include "engine/camera_view.h"
#include "engine/kinds.h"

namespace engine {

COMPONENT(BoxCollider)

namespace {

Vec3 cross(Vec3 a, Vec3 b) { return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x}; }
double dot(Vec3 a, Vec3 b) { return a.x * b.x + a.y * b.y + a.z * b.z; }

// A box in the world: its middle, the directions of its sides and half their lengths.
struct Box {
  Vec3 middle;
  std::array<Vec3, 3> sides;
  std::array<double, 3> half;

  explicit Box(const BoxCollider& c) {
    auto& place = c.object()->toWorld();
    middle = place.point(c.center);
    std::array scaled{place.direction({c.boxSize.x / 2, 0, 0}), place.direction({0, c.boxSize.y / 2, 0}),
                      place.direction({0, 0, c.boxSize.z / 2})};
    for (size_t i = 0; i < 3; ++i) half[i] = length(scaled[i]);
    for (size_t i = 0; i < 3; ++i) {
      // A flat box still has two faces, so the missing direction follows from the others.
      Vec3 side = half[i] > 0 ? scaled[i] : cross(scaled[(i + 1) % 3], scaled[(i + 2) % 3]);
      double size = length(side);
      sides[i] = size > 0 ? side * (1 / size) : Vec3{};
    }
  }
};

// How far along the ray the box begins. Nothing from inside it: a camera looks out of the room in which it stands.
std::optional<double> distanceTo(const Box& box, Vec3 from, Vec3 direction) {
  double enter = -std::numeric_limits<double>::infinity(), leave = -enter;
  for (size_t i = 0; i < 3; ++i) {
    double offset = dot(box.middle - from, box.sides[i]), along = dot(direction, box.sides[i]);
    if (std::abs(along) < 1e-12) {
      if (std::abs(offset) > box.half[i] || box.sides[i] == Vec3{}) return {};
      continue;
    }
    auto [near, far] = std::minmax({(offset - box.half[i]) / along, (offset + box.half[i]) / along});
    enter = std::max(enter, near);
    leave = std::min(leave, far);
  }
  if (enter > leave || enter < 0) return {};
  return enter;
}

}  // namespace

bool BoxCollider::overlaps(const BoxCollider& other) const {
  Box a(*this), b(other);
  Vec3 between = b.middle - a.middle;
  auto parted = [&](Vec3 axis) {  // a plane across this axis lies between them
    double reach = 0;
    for (size_t i = 0; i < 3; ++i)
      reach += a.half[i] * std::abs(dot(a.sides[i], axis)) + b.half[i] * std::abs(dot(b.sides[i], axis));
    return std::abs(dot(between, axis)) > reach + 1e-9;
  };
  for (size_t i = 0; i < 3; ++i) {
    if (parted(a.sides[i]) || parted(b.sides[i])) return false;
    for (size_t j = 0; j < 3; ++j)
      if (parted(cross(a.sides[i], b.sides[j]))) return false;
  }
  return true;
}

void raycastAll(std::vector<RayHit>& hits, const Camera& camera, Vec2 screen, uint32_t layers, double range) {
  hits.clear();
  CameraView view(camera);
  Vec3 from = camera.toWorld(screen, view.nearest), ahead = camera.toWorld(screen, view.nearest + 1) - from;
  Vec3 direction = ahead * (1 / length(ahead));
  if (range <= 0) range = view.farthest - view.nearest;

  for (auto collider : BoxCollider::active) {
    if (!(layers >> collider->object()->layer & 1)) continue;
    auto distance = distanceTo(Box(*collider), from, direction);
    if (distance && *distance <= range) hits.push_back({collider->object(), from + direction * *distance, *distance});
  }
  // Few lie under one point, so this is quick, and it keeps older ones first without asking for storage.
  for (size_t i = 1; i < hits.size(); ++i)
    for (size_t j = i; j > 0 && hits[j].distance < hits[j - 1].distance; --j) std::swap(hits[j], hits[j - 1]);
}

std::optional<RayHit> raycast(const Camera& camera, Vec2 screen, uint32_t layers, double range) {
  static std::vector<RayHit> hits;
  raycastAll(hits, camera, screen, layers, range);
  if (hits.empty()) return {};
  return hits.front();
}

}  // namespace engine
