/*
 * Hands out built-in prism badges through static calls that read the one component registered in
 * whenCreated.
 */
#include "carddata/master/card_sprites_control.h"

#include "app/startup.h"

namespace {

GamePart<CardSpritesControl> part;
Ref<CardSpritesControl> instance;

}  // namespace

void CardSpritesControl::whenCreated() { instance = this; }

Shared<Sprite> CardSpritesControl::GetLargePrismSprite(int32_t prism) {
  // Prism 1 sits at index 0, so prism 3 asks for sprite 2.
  return instance && instance->LargePrism ? instance->LargePrism->GetSprite(prism - 1) : nullptr;
}
Shared<Sprite> CardSpritesControl::GetSmallPrismSprite(int32_t prism) {
  return instance && instance->SmallPrism ? instance->SmallPrism->GetSprite(prism - 1) : nullptr;
}
COMPONENT(CardSpritesControl)
