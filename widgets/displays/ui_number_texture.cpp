/*
 * Shows each digit by swapping its slot's texture; a digit outside the cache, negative ones
 * included, changes nothing.
 */
#include "widgets/displays/ui_number_texture.h"

COMPONENT(UINumberTexture)

WidgetUICache UINumberTexture::CreateNumberObject(Ref<Object> child) {
  WidgetUICache slot(child);
  return slot.texture ? slot : WidgetUICache();
}

void UINumberTexture::SetSprite(WidgetUICache& slot, int32_t digit) {
  if (size_t(digit) < TextureCache.size()) slot.texture->SetMainTexture(TextureCache[size_t(digit)]);
}
