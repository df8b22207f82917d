/*
 * Keeps sets of pictures with the texture part each one shows, and puts a chosen picture on
 * graphics. SpritesComponent finds entries by index or through a name map built on demand, and
 * answers a miss with a shared empty entry. SpriteAnimation turns its index into one within the
 * set after the clips have run, and passes the entry to its target and followers only when that
 * index has changed.
 */
#include "ui/sprites.h"

#include "foundation/log.h"
#include "ui/ui_extension.h"

// uvRect is computed from the member, since the parameter has been moved from; this relies on
// sprite being declared before uvRect.
SpriteCache::SpriteCache(Shared<Sprite> picture, Vec4 pixelOffset)
    : sprite(std::move(picture)), uvRect(sprite ? UIExtension::GetUVRect(*sprite, pixelOffset) : Rect()) {}

SpriteCache SpriteCache::FromText(std::string_view spriteName) {
  return SpriteCache(spriteName.empty() ? nullptr : Resources::load<Sprite>(spriteName));
}

std::string SpriteCache::ToString() const {
  return fmt::format("{}, {}, {}, {}, {}", sprite ? sprite->name : "null", uvRect.x, uvRect.y, uvRect.width,
                     uvRect.height);
}

// --- SpritesComponent.

const SpriteCache& SpritesComponent::GetSpriteCache(int index) const {
  // Static, so that the returned reference stays valid after the call.
  static const SpriteCache none;
  return index >= 0 && index < SpriteCount() ? sprites[size_t(index)] : none;
}

const SpriteCache& SpritesComponent::GetSpriteCache(std::string_view name) const {
  if (spriteMap_.empty())
    for (auto& entry : sprites)
      if (entry.sprite && !spriteMap_.emplace(entry.sprite->name, entry).second)
        DebugX::LogWarning("{0}: two sprites are called {1}; the first one is used", object()->path(),
                           entry.sprite->name);
  auto found = spriteMap_.find(name);
  return found == spriteMap_.end() ? GetSpriteCache(-1) : found->second;
}

Shared<Sprite> SpritesComponent::GetSprite(Ref<SpritesComponent> set, std::string_view name) {
  return set ? set->GetSprite(name) : nullptr;
}

void SpritesComponent::ResetPixelOffset() {
  // The name map holds copies, so call this before the first look-up by name if those entries are
  // to have the new rectangles.
  for (int i = 0; i < SpriteCount(); ++i)
    if (auto& entry = sprites[size_t(i)]) entry.uvRect = UIExtension::GetUVRect(*entry.sprite, AccessPixelOffset(i));
}

COMPONENT(SpritesComponent)

// --- SpriteAnimation.

int SpriteAnimation::CurrentSpriteIndex() const {
  if (!sprites) return -1;
  int count = sprites->SpriteCount(), index = CurrentIndex();
  if (!isCircular) return std::clamp(index, 0, sprites->SpriteLast());
  // The second remainder brings negative indexes into range: with 5 pictures, -1 gives (-1 + 5) %
  // 5 = 4, and 7 gives 2. An empty set would divide by zero, so its index passes through.
  return count == 0 ? index : (index % count + count) % count;
}

void SpriteAnimation::SetCurrentIndex(int index) {
  if (sprites && !isCircular) index = std::clamp(index, 0, sprites->SpriteLast());
  if (sprites && index == CurrentIndex()) return;
  // A circular index is stored unwrapped; CurrentSpriteIndex wraps it for display.
  currentIndex = float(index);
  ShowCurrent();
}

void SpriteAnimation::eachFrameLate() {
  Super::eachFrameLate();
  ShowCurrent();
}

void SpriteAnimation::ShowCurrent() {
  int index = CurrentSpriteIndex();
  if (!sprites || index == prevIndex_) return;
  // An empty entry leaves the old picture on the graphics, yet its index is remembered below and
  // not tried again until the index changes.
  if (auto& entry = sprites->GetSpriteCache(index)) {
    SetSprite(target, entry);
    for (auto& follower : followers) SetSprite(follower, entry);
  }
  prevIndex_ = index;
}

void SpriteAnimation::SetSprite(Ref<Graphic> graphic, const SpriteCache& entry) const {
  if (!graphic) return;
  UIExtension::TrySetSprite(graphic, entry);
  if (isAutoNativeSize) graphic->setNativeSize();
}

COMPONENT(SpriteAnimation)

// --- ChangeFileComponent.

void ChangeFileComponent::SetNativeSize() {
  if (!isNotSetNativeSize) graphic->setNativeSize();
}

COMPONENT(ChangeFileComponent)
