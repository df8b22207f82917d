#include "carddata/master/prism_badges.h"

#include "engine/resources.h"

Shared<Sprite> CardSpritesControl::GetLargePrismSprite(int32_t prism) {
  return Resources::find<Sprite>(fmt::format("cards/prism_{}", prism));
}
// They are drawn large enough for both.
Shared<Sprite> CardSpritesControl::GetSmallPrismSprite(int32_t prism) { return GetLargePrismSprite(prism); }
