#include "ar/tracking/table_top.h"

#include "ar/tracking/camera.h"

namespace {

struct Paint {
  double r, g, b;
  void Cover(const Paint& with, double part) {
    r += (with.r - r) * part;
    g += (with.g - g) * part;
    b += (with.b - b) * part;
  }
};

struct Oval {
  Vec2 middle, radii;
  double Outside(Vec2 at) const {  // so far; inside it is negative
    return (std::hypot((at.x - middle.x) / radii.x, (at.y - middle.y) / radii.y) - 1) * std::min(radii.x, radii.y);
  }
};

// How much of a point is covered by what ends so many pixels from it.
double Soft(double outside, double blur = 16) {
  double part = std::clamp(0.5 - outside / blur, 0.0, 1.0);
  return part * part * (3 - 2 * part);
}
double SoftRing(const Oval& oval, double half, Vec2 at) { return Soft(std::abs(oval.Outside(at)) - half); }

void PaintMug(Paint& paint, Vec2 at) {
  paint.Cover(
      {
          196, 110, 128
  },
      SoftRing({{136, 112}, {24, 20}}, 6, at));
  paint.Cover(
      {
          214, 124, 140
  },
      Soft(Oval{{84, 104}, {52, 46}}.Outside(at)));
  paint.Cover(
      {
          240, 176, 170
  },
      Soft(Oval{{84, 108}, {46, 40}}.Outside(at)));
  paint.Cover(
      {
          70, 38, 36
  },
      Soft(Oval{{84, 107}, {37, 32}}.Outside(at)));
  paint.Cover(
      {
          120, 72, 56
  },
      0.7 * Soft(Oval{{76, 116}, {20, 12}}.Outside(at)));
}

void PaintHeadphones(Paint& paint, Vec2 at) {
  constexpr double ears = 226;
  paint.Cover(
      {
          92, 88, 160
  },
      std::min(SoftRing({{552, 238}, {56, 70}}, 7, at), Soft(ears - at.y)));
  for (double x : {496, 608}) {
    paint.Cover(
        {
            70, 64, 132
    },
        Soft(Oval{{x, 216}, {22, 36}}.Outside(at)));
    paint.Cover(
        {
            128, 122, 206
    },
        0.8 * Soft(Oval{{x - 3, 222}, {12, 22}}.Outside(at)));
  }
}

Color32 TableAt(Vec2 at) {
  constexpr double shadowBlur = 46;
  double grain = 0.5 + 0.5 * std::sin(at.y / 19 + 1.5 * std::sin(at.x / 170));
  Paint paint{96, 62, 58};
  paint.Cover({112, 74, 64}, grain);
  for (auto& shadow : {
           Oval{{96, 84},   {62, 50}},
           Oval{{560, 206}, {76, 40}}
  })
    paint.Cover({20, 14, 30}, 0.6 * Soft(shadow.Outside(at), shadowBlur));
  PaintMug(paint, at);
  PaintHeadphones(paint, at);

  double light = std::exp(-std::pow((at.x - 300) / 270, 2) - std::pow((at.y - 230) / 170, 2));
  auto lit = [light](double part, double night, double lamp) {
    return uint8_t(std::min(part * (night + light * (lamp - night)), 255.0));
  };
  return {lit(paint.r, 0.45, 2.1), lit(paint.g, 0.45, 1.95), lit(paint.b, 0.8, 1.6), 255};
}

}  // namespace

std::vector<Color32> PaintTableTop() {
  std::vector<Color32> pixels;
  for (int y = 0; y < PhoneCamera::height; ++y)
    for (int x = 0; x < PhoneCamera::width; ++x) pixels.push_back(TableAt({double(x), double(y)}));
  return pixels;
}
