#pragma once
#include "engine/render.h"

// The badges of prism cards that came with the game. See PrismControl::Data::ServerDataUse.
struct CardSpritesControl {
  static Shared<Sprite> GetLargePrismSprite(int32_t prism);  // null: there is none for that prism
  static Shared<Sprite> GetSmallPrismSprite(int32_t prism);
};
