#pragma once
#include "ui/managed_component.h"

// One picture of a set. In a layout it is the sprite's name: sprites="badges/gold;badges/silver".
struct SpriteCache {
  Shared<Sprite> sprite;
  Rect uvRect;  // the part of its texture that a raw image shows

  SpriteCache() = default;
  explicit SpriteCache(Shared<Sprite>, Vec4 pixelOffset = {});
  static SpriteCache FromText(std::string_view spriteName);
  static bool IsValid(const SpriteCache& entry) { return bool(entry); }
  explicit operator bool() const { return bool(sprite); }
  std::string ToString() const;

  GROUP_FIELDS(SpriteCache, sprite, uvRect)
};

// Pictures that a screen picks by number or by name: badges by grade, digits by value, icons by currency.
class SpritesComponent : public ManagedComponent {
 public:
  std::string spriteListName;  // what the set is, for people
  std::vector<SpriteCache> sprites;

  int SpriteCount() const { return int(sprites.size()); }
  int SpriteLast() const { return std::max(SpriteCount() - 1, 0); }
  const SpriteCache& GetSpriteCache(int index) const;  // an empty one when there is none
  const SpriteCache& GetSpriteCache(std::string_view name) const;
  Shared<Sprite> GetSprite(int index) const { return GetSpriteCache(index).sprite; }
  Shared<Sprite> GetSprite(std::string_view name) const { return GetSpriteCache(name).sprite; }
  static Shared<Sprite> GetSprite(Ref<SpritesComponent> set, std::string_view name);  // also without a set

  virtual Vec4 AccessPixelOffset(int) const { return {}; }  // what is cut off the entry: see UIExtension::GetUVRect
  void ResetPixelOffset();

  FIELDS(SpritesComponent, ManagedComponent, spriteListName, sprites)

 private:
  // Made at the first look-up by name, which doesn't see later changes of `sprites`.
  mutable std::map<std::string, SpriteCache, std::less<>> spriteMap_;
};

// Shows the picture at an index that clips can move.
class SpriteAnimation : public ManagedComponent {
 public:
  Ref<Graphic> target;
  std::vector<Ref<Graphic>> followers;  // they show the same
  Ref<SpritesComponent> sprites;
  float currentIndex = 0;         // clips write it
  bool isCircular = false;        // an index outside the set counts on from its other end; else it stops there
  bool isAutoNativeSize = false;  // graphics become as large as their picture

  int CurrentIndex() const { return int(currentIndex); }
  void SetCurrentIndex(int);       // shows it at once
  int CurrentSpriteIndex() const;  // the one to show; -1 without a set
  void SetSprite(Ref<Graphic>, const SpriteCache&) const;

  void eachFrameLate() override;  // after the clips, so that their index shows in the same frame
  FIELDS(SpriteAnimation, ManagedComponent, target, followers, sprites, currentIndex, isCircular, isAutoNativeSize)

 private:
  int prevIndex_ = -1;
  void ShowCurrent();
};

// Lets a clip's event make a graphic as large as the picture that the clip has given it.
class ChangeFileComponent final : public ManagedComponent {
 public:
  Ref<Graphic> graphic;
  bool isNotSetNativeSize = false;

  void SetNativeSize();
  FIELDS(ChangeFileComponent, ManagedComponent, graphic, isNotSetNativeSize, SetNativeSize)
};
