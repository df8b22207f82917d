#include "wallet/sharing/screen_picture.h"

#include "ui/screen/two_d_system.h"

std::optional<ScreenPicture> ScreenPicture::Take(std::vector<Ref<Canvas>> canvases, double scale) {
  auto camera = _2DSystem::Camera();
  if (!camera) return {};
  // Canvases that lie above the pictures of all cameras are lent to this one.
  std::erase_if(canvases, [](auto& canvas) { return !canvas || canvas->camera; });
  auto screen = Texture::target(int(scale * Screen::width()), int(scale * Screen::height()));
  for (auto& canvas : canvases) canvas->camera = camera;
  camera->target = screen;
  camera->draw();
  camera->target = nullptr;
  for (auto& canvas : canvases) canvas->camera = nullptr;

  ScreenPicture picture;
  picture.scale_ = scale;
  picture.width_ = screen->width;
  picture.height_ = screen->height;
  picture.pixels_ = screen->pixels();
  return picture;
}

Rect ScreenPicture::PixelsOf(const Ref<Object>& area) {
  auto canvas = area->getInParents<Canvas>()->object();
  Rect whole = canvas->rect(), part = area->rect();
  auto place = [&](double x, double y) {
    Vec3 at = canvas->toLocal().point(area->toWorld().point({x, y, 0}));
    return Vec2{(at.x - whole.x) / whole.width * Screen::width(), (at.y - whole.y) / whole.height * Screen::height()};
  };
  Vec2 from = place(part.xMin(), part.yMin()), to = place(part.xMax(), part.yMax());
  return {from.x, from.y, to.x - from.x, to.y - from.y};
}

Shared<Texture> ScreenPicture::Cut(Rect part) const {
  int left = std::clamp(int(scale_ * part.xMin()), 0, width_);
  int right = std::clamp(int(scale_ * part.xMax()), left, width_);
  int lowest = std::clamp(int(scale_ * part.yMin()), 0, height_);
  int top = std::clamp(int(scale_ * part.yMax()), lowest, height_);
  auto picture = Texture::create(right - left, top - lowest);
  for (int row = lowest; row < top; ++row) {
    std::span line(pixels_.begin() + ptrdiff_t(row) * width_ + left, size_t(right - left));
    picture->setPixels(0, row - lowest, right - left, 1, line);
  }
  return picture;
}

Shared<Texture> Turned(const Texture& picture, Turn turn) {
  int width = picture.width, height = picture.height;
  auto from = picture.pixels();
  std::vector<Color32> to(from.size());
  for (int y = 0; y < height; ++y)
    for (int x = 0; x < width; ++x) {
      int column = turn == Turn::Clockwise ? y : height - 1 - y;
      int row = turn == Turn::Clockwise ? width - 1 - x : x;
      to[size_t(row * height + column)] = from[size_t(y * width + x)];
    }
  auto turned = Texture::create(height, width);
  turned->setPixels(to);
  return turned;
}
