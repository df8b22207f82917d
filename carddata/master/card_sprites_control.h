#pragma once
#include "ui/sprites.h"

// The badges of prism cards that came with the game. See PrismControl::Data::ServerDataUse.
class CardSpritesControl : public ManagedComponent {
 public:
  static Shared<Sprite> GetLargePrismSprite(int32_t prism);  // null: there is none for that prism
  static Shared<Sprite> GetSmallPrismSprite(int32_t prism);

  Ref<SpritesComponent> LargePrism, SmallPrism;  // prism 1 first

  void whenCreated() override;
  FIELDS(CardSpritesControl, ManagedComponent, LargePrism, SmallPrism)
};
