#pragma once
#include "engine/engine.h"

// A picture of the screen, from which parts are cut to be shared.
class ScreenPicture {
 public:
  // As the 2D camera sees it, with these canvases. `scale`: so many pixels for each of the screen's. None without a
  // camera.
  static std::optional<ScreenPicture> Take(std::vector<Ref<Canvas>>, double scale = 1);

  static Rect PixelsOf(const Ref<Object>& area);  // on the screen, from its lower left corner
  Shared<Texture> Cut(Rect pixels) const;

 private:
  double scale_ = 1;
  int width_ = 0, height_ = 0;
  std::vector<Color32> pixels_;
};

// For what is drawn sideways.
enum class Turn { Clockwise, Anticlockwise };
Shared<Texture> Turned(const Texture&, Turn);
