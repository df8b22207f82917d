#include "ar/tracking/camera.h"

#include "ar/tracking/plane.h"
#include "ar/tracking/pose.h"
#include "ar/tracking/table_top.h"
#include "device/kits/stand_ins.h"
#include "device/platform/platform.h"
#include "engine/patience.h"

namespace {

PhoneCamera::View held;

// Stepped, a frame must be the same each time.
bool IsStepped() { return framePatience().count() > 0; }

// Half as large as long as nobody sees the difference: else small things would flicker.
Pixels ForTheTable(int width, int height, std::vector<Color32> colors) {
  Pixels picture{width, height, std::move(colors)};
  while (std::min(picture.width, picture.height) >= 2 * 240) {
    Pixels half{picture.width / 2, picture.height / 2, {}};
    for (int y = 0; y < half.height; ++y)
      for (int x = 0; x < half.width; ++x) {
        int r = 2, g = 2, b = 2;
        for (int i = 0; i < 4; ++i) {
          auto& c = picture.colors[size_t((2 * y + i / 2) * picture.width + 2 * x + i % 2)];
          r += c.r, g += c.g, b += c.b;
        }
        half.colors.push_back({uint8_t(r / 4), uint8_t(g / 4), uint8_t(b / 4), 255});
      }
    picture = std::move(half);
  }
  return picture;
}

Color32 Sample(const Pixels& picture, Vec2 at) {
  double x = std::clamp(at.x - 0.5, 0.0, picture.width - 1.001),
         y = std::clamp(at.y - 0.5, 0.0, picture.height - 1.001);
  auto left = int(x), low = int(y);
  double right = x - left, up = y - low;
  auto pixel = [&](int dx, int dy) -> const Color32& {
    return picture.colors[size_t((low + dy) * picture.width + left + dx)];
  };
  auto mix = [&](uint8_t Color32::* part) {
    double below = pixel(0, 0).*part * (1 - right) + pixel(1, 0).*part * right;
    double above = pixel(0, 1).*part * (1 - right) + pixel(1, 1).*part * right;
    return uint8_t(below * (1 - up) + above * up);
  };
  return {mix(&Color32::r), mix(&Color32::g), mix(&Color32::b), 255};
}

}  // namespace

bool PhoneCamera::IsThere() {
  return !StandIns::Is("camera", "none") && PermissionsManager::IsPermissionGranted("CAMERA");
}

void PhoneCamera::Hold(const Shared<Texture>& picture) {
  constexpr double size = 0.8;  // of the frame's height
  Pose pose{
      {0.02, 0, focalLength / (size * height)},
      Quat::degrees({-14,  6, 5                            }
      )
  };
  Hold(picture, OutlineOf(pose, {1, double(picture->height) / picture->width}));
}

void PhoneCamera::Hold(const Shared<Texture>& picture, const Matching::Outline& outline) {
  held = {std::make_shared<Pixels>(ForTheTable(picture->width, picture->height, picture->pixels())), outline};
}

void PhoneCamera::TakeAway() { held = {}; }

PhoneCamera::View PhoneCamera::Now() {
  View view = held;
  if (!view.picture || IsStepped()) return view;
  double now = Time::now();
  for (size_t i = 0; i < 4; ++i) {
    double own = double(i) * 0.4;
    view.outline[i] = view.outline[i] + Vec2{4 * std::sin(now * 1.1 + own), 3 * std::sin(now * 1.7 + 2 + own)};
  }
  return view;
}

void PhoneCamera::Paint(const View& view, std::span<Color32> frame) {
  static const auto table = PaintTableTop();
  std::ranges::copy(table, frame.begin());
  if (!view.picture) return;
  auto& picture = *view.picture;
  std::array<Vec2, 4> ends{
      {{0, 0},
       {0, double(picture.height)},
       {double(picture.width), double(picture.height)},
       {double(picture.width), 0}}
  };
  auto mapping = Fit(view.outline, ends);
  if (!mapping) return;
  Vec2 middle = (view.outline[0] + view.outline[1] + view.outline[2] + view.outline[3]) * 0.25;
  double front = mapping->Depth(middle);
  auto [left, right] = std::ranges::minmax(view.outline, {}, &Vec2::x);
  auto [low, high] = std::ranges::minmax(view.outline, {}, &Vec2::y);
  for (int y = std::max(0, int(low.y)); y < std::min(height, int(high.y) + 1); ++y)
    for (int x = std::max(0, int(left.x)); x < std::min(width, int(right.x) + 1); ++x) {
      Vec2 from{x + 0.5, y + 0.5};
      if (mapping->Depth(from) * front <= 0) continue;
      Vec2 at = (*mapping)(from);
      if (at.x >= 0 && at.y >= 0 && at.x < picture.width && at.y < picture.height)
        frame[size_t(y * width + x)] = Sample(picture, at);
    }
}
