#pragma once
#include "ui/ui_cache.h"
#include "widgets/ui_sprite.h"
#include "widgets/ui_texture.h"

// A handle on one object of the play screen, as UICache is for the other screens.
class WidgetUICache : public UICache {
 public:
  Ref<UISprite> sprite;
  Ref<UITexture> texture;
  Ref<UIWidget> widget;  // one of the two

  WidgetUICache() = default;
  explicit WidgetUICache(Element object) { WidgetUICache::Assign(object); }
  void Assign(Ref<Object>) override;
  using UICache::Rebuild;
  void Rebuild(Ref<Object>, bool visible);

  void PlayAnimation(std::string_view clipName);  // from its beginning; shows the object
  void Show(bool);                                // touches it only when that changes something
};
