#pragma once
#include "engine/math.h"

// A picture as its place in the atlas of the cards takes it. Some are drawn at least twice as fine: they shrink until
// they lie whole in the middle of the place. Others stay as they are.
struct SlotPicture {
  int width = 0, height = 0;
  std::vector<Color32> pixels;  // from below
};
SlotPicture ForSlot(SlotPicture picture, int slotWidth, int slotHeight);
