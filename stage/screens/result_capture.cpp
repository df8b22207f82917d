#include "stage/screens/result_capture.h"

#include "app/top_bar/top_view_control.h"
#include "stage/result_share_assist.h"
#include "ui/screen/two_d_system.h"

namespace {

// Canvases that lie above the pictures of all cameras are lent to this one.
Shared<Texture> Draw(Ref<Camera> camera, std::vector<Ref<Canvas>> canvases) {
  std::erase_if(canvases, [](auto& canvas) { return bool(canvas->camera); });
  auto picture = Texture::target(Screen::width(), Screen::height());
  for (auto& canvas : canvases) canvas->camera = camera;
  camera->target = picture;
  camera->draw();
  camera->target = nullptr;
  for (auto& canvas : canvases) canvas->camera = nullptr;
  return picture;
}

Shared<Texture> Cut(const std::vector<Color32>& pixels, int width, int height, Rect part) {
  int left = std::clamp(int(part.xMin()), 0, width), right = std::clamp(int(part.xMax()), left, width);
  int lowest = std::clamp(int(part.yMin()), 0, height), top = std::clamp(int(part.yMax()), lowest, height);
  auto picture = Texture::create(right - left, top - lowest);
  for (int row = lowest; row < top; ++row) {
    std::span line(pixels.begin() + ptrdiff_t(row) * width + left, size_t(right - left));
    picture->setPixels(0, row - lowest, right - left, 1, line);
  }
  return picture;
}

}  // namespace

Task ShareScreen(Ref<ResultView> view) {
  co_await endOfFrame();
  auto bar = TopViewControl::Instance();
  auto camera = _2DSystem::Camera();
  if (!view || !bar || !camera) co_return;

  view->RefreshProjectLogo(true);
  bar->RefreshShareButton(false);
  auto canvases = view->object()->allInChildren<Canvas>();
  canvases.push_back(bar->topView->object()->getInParents<Canvas>());
  auto screen = Draw(camera, canvases);
  view->RefreshProjectLogo(false);
  bar->RefreshShareButton(true);

  auto pixels = screen->pixels();
  auto cut = [&](Rect part) { return Cut(pixels, screen->width, screen->height, part); };
  ResultShareAssist::Open(cut(view->GetCaptureRect()), cut(view->GetCaptureRectWithoutTopBottom()));
}
