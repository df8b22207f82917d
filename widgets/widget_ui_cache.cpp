/*
 * Finds the widget of an assigned object and shows, hides or animates that object; a sprite goes
 * before a texture, which is looked up only without one.
 */
#include "widgets/widget_ui_cache.h"

void WidgetUICache::Assign(Ref<Object> object) {
  UICache::Assign(object);
  sprite = object ? object->get<UISprite>() : Ref<UISprite>();
  texture = object && !sprite ? object->get<UITexture>() : Ref<UITexture>();
  widget = sprite ? Ref<UIWidget>(sprite) : Ref<UIWidget>(texture);
}

void WidgetUICache::Rebuild(Ref<Object> object, bool visible) {
  Assign(object);
  Show(visible);
}

void WidgetUICache::PlayAnimation(std::string_view clipName) {
  // Comes before the check, so the object appears even without an animation.
  Show(true);
  if (!animation) return;
  animation->rewind();
  animation->play(clipName);
}

void WidgetUICache::Show(bool isShown) {
  if (gameObject && gameObject->activeSelf() != isShown) gameObject->setActive(isShown);
}
