#include "tools/demo/moods.h"

#include "tools/demo/cast.h"
#include "tools/demo/painted.h"
#include "tools/demo/portraits.h"

namespace demo {

namespace {

constexpr int width = 360, height = 506;
constexpr float signX = 0.13f * width, signY = 0.24f * height, signSize = 38;

// Around the middle of the sign, y upwards; most of both lies within 1.
bool isHeart(float x, float y) {
  y += 0.1f;
  float ring = x * x + y * y - 0.8f;
  return ring * ring * ring < x * x * y * y * y;
}
bool isCloud(float x, float y) {
  auto ball = [&](float atX, float atY, float radius) { return std::hypot(x - atX, y - atY) < radius; };
  return ball(-0.55f, 0.2f, 0.42f) || ball(0.02f, 0.42f, 0.56f) || ball(0.58f, 0.22f, 0.4f);
}
bool isRain(float x, float y) {
  for (float drop : {-0.45f, 0.05f, 0.55f})
    if (std::abs(x - drop - (y + 0.6f) * 0.25f) < 0.09f && y > -0.9f && y < -0.35f) return true;
  return false;
}

Paint signAt(Mood mood, float x, float y) {
  constexpr float rim = 0.84f;  // the white edge is the same shape, larger
  auto isSign = mood == Mood::Happy ? isHeart : isCloud;
  if (isSign(x, y)) return paintOf(mood == Mood::Happy ? Color32{255, 70, 150, 255} : Color32{128, 146, 210, 255});
  if (isSign(x * rim, y * rim)) return {1, 1, 1, 1};
  if (mood == Mood::Sad && isRain(x, y)) return paintOf({90, 190, 255, 255});
  return {};
}

Paint smoothSignAt(Mood mood, int pixelX, int pixelY) {
  constexpr int steps = 4;
  Paint sum;
  for (int i = 0; i < steps * steps; i++) {
    float x = float(pixelX) + (float(i % steps) + 0.5f) / steps, y = float(pixelY) + (float(i / steps) + 0.5f) / steps;
    auto part = signAt(mood, (x - signX) / signSize, (signY - y) / signSize);
    sum.r += part.r * part.a, sum.g += part.g * part.a, sum.b += part.b * part.a, sum.a += part.a;
  }
  if (sum.a == 0) return {};
  return {sum.r / sum.a, sum.g / sum.a, sum.b / sum.a, sum.a / (steps * steps)};
}

std::vector<Color32> drawMood(int artist, Mood mood) {
  auto pixels = draw(
      Portrait{.width = width, .height = height, .artist = artist, .look = Portrait::CutOut, .scene = sceneOf(artist)});
  if (mood == Mood::Plain) return pixels;
  for (int y = 0; y < height / 3; y++)
    for (int x = 0; x < width / 3; x++) {
      auto& pixel = pixels[size_t((height - 1 - y) * width + x)];
      pixel = colorOf(over(smoothSignAt(mood, x, y), paintOf(pixel)));
    }
  return pixels;
}

}  // namespace

File moodFile(int artist, Mood mood) {
  return painted(fmt::format("mood {} of {}, {}", int(mood), artist, drawingsOfCast()), width, height,
                 [=] { return drawMood(artist, mood); });
}

}  // namespace demo
