#pragma once
#include "widgets/displays/ui_number.h"

// A number of textures instead of sprites.
class UINumberTexture : public UINumber {
 public:
  std::vector<Shared<Texture>> TextureCache;  // one a digit, from 0 to 9; none: the digits stay as they are
  void SetCache(std::vector<Shared<Texture>> cache) { TextureCache = std::move(cache); }

  FIELDS(UINumberTexture, UINumber, TextureCache)

 protected:
  WidgetUICache CreateNumberObject(Ref<Object> child) override;
  void SetSprite(WidgetUICache& slot, int32_t digit) override;
};
