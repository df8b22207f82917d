#include "stage/loading/rules/slot_picture.h"

namespace {

// The middle of the pixels between these edges. What is clear has no say in the colour.
Color32 Mean(const SlotPicture& picture, double left, double lower, double step) {
  auto range = [step](double from, int size) {
    int first = std::clamp(int(from), 0, size - 1);
    return std::pair(first, std::clamp(int(std::ceil(from + step)), first + 1, size));
  };
  auto [x0, x1] = range(left, picture.width);
  auto [y0, y1] = range(lower, picture.height);
  int r = 0, g = 0, b = 0, a = 0;
  for (int y = y0; y < y1; ++y)
    for (int x = x0; x < x1; ++x) {
      auto color = picture.pixels[size_t(y * picture.width + x)];
      r += color.r * color.a, g += color.g * color.a, b += color.b * color.a, a += color.a;
    }
  if (a == 0) return {0, 0, 0, 0};
  return {uint8_t(r / a), uint8_t(g / a), uint8_t(b / a), uint8_t(a / ((x1 - x0) * (y1 - y0)))};
}

}  // namespace

SlotPicture ForSlot(SlotPicture picture, int slotWidth, int slotHeight) {
  if (picture.width < 2 * slotWidth && picture.height < 2 * slotHeight) return picture;
  double step = std::max(double(picture.width) / slotWidth, double(picture.height) / slotHeight);
  double left = (picture.width - step * slotWidth) / 2, lower = (picture.height - step * slotHeight) / 2;
  SlotPicture fitted{slotWidth, slotHeight, std::vector<Color32>(size_t(slotWidth * slotHeight), {0, 0, 0, 0})};
  for (int y = 0; y < slotHeight; ++y)
    for (int x = 0; x < slotWidth; ++x) {
      double fromX = left + x * step, fromY = lower + y * step, half = step / 2;
      bool isInside =
          fromX + half >= 0 && fromX + half < picture.width && fromY + half >= 0 && fromY + half < picture.height;
      if (isInside) fitted.pixels[size_t(y * slotWidth + x)] = Mean(picture, fromX, fromY, step);
    }
  return fitted;
}
