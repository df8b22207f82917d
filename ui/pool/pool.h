#pragma once
#include "foundation/collections/pools.h"
#include "ui/animation_clips.h"
#include "ui/sprites.h"

// Prepared elements, all authored on the layout, that are handed out and taken back without making or destroying
// anything. A free one is switched off, never merely moved out of sight.
//
//   if (auto spark = pool->ShowCache(pool->NextIndex())) ...
class Pool;

class PoolCache : public ManagedComponent {
 public:
  int Index() const { return index_; }
  int64_t UniqueKey() const { return uniqueKey_; }  // tells apart two uses of the same entry
  Ref<Pool> OwnPool() const { return pool_; }
  bool Use() const { return use_; }
  virtual std::string ToString() const;

  void Show() override { Active(); }
  void Hide() override { Inactive(); }
  FIELDS(PoolCache, ManagedComponent)

 private:
  friend class Pool;
  int index_ = -1;
  int64_t uniqueKey_ = 0;
  Ref<Pool> pool_;
  bool use_ = false;
  void SetUse(bool);
};

class Pool : public ManagedComponent {
 public:
  Ref<Object> cacheBase;  // the entries lie below it
  std::vector<Ref<PoolCache>> pool;

  int Count() const { return int(pool.size()); }
  Ref<PoolCache> operator[](int index) const;  // null for a bad index, as in all that take one
  auto begin() const { return pool.begin(); }
  auto end() const { return pool.end(); }

  int NextIndex();  // of a free one, in turn; -1 when all are in use, which is logged
  int VisibledCount() const { return visibledList_.Count(); }
  int RemainCount() const { return Count() - VisibledCount(); }
  CachedList<Ref<PoolCache>>::Node* VisibledFirstNode() const { return visibledList_.First(); }  // taken longest ago

  Ref<PoolCache> ShowCache(int index);  // takes it
  bool HideCache(int index);            // gives it back; false when it was free
  void HideAll();
  virtual std::string ToString() const;

  void whenCreated() override;
  FIELDS(Pool, ManagedComponent, cacheBase, pool)

 private:
  int nextIndexCounter_ = 0;
  CachedList<Ref<PoolCache>> visibledList_;
};

// --- Entries that show something.

class GraphicCache : public PoolCache {
 public:
  Ref<engine::Graphic> graphic;

  Ref<engine::Graphic> Graphic() const { return graphic; }
  FIELDS(GraphicCache, PoolCache, graphic)
};

class GraphicPool : public Pool {
 public:
  Ref<GraphicCache> operator[](int index) const { return Pool::operator[](index).as<GraphicCache>(); }
  using Pool::ShowCache;
  Ref<GraphicCache> ShowCache(int index, Vec2 position);
  FIELDS(GraphicPool, Pool)
};

// --- Entries that show a picture of a set that the whole pool shares.

class ImagePool : public GraphicPool {
 public:
  Ref<SpritesComponent> sprites;

  std::string ToString() const override;
  FIELDS(ImagePool, GraphicPool, sprites)
};

class ImageCache : public GraphicCache {
 public:
  Ref<engine::Image> Image() const { return graphic.as<engine::Image>(); }
  Ref<SpritesComponent> SharedSprites() const;
  int SpriteIndex() const { return spriteIndex_; }
  void SetSpriteIndex(int);

  std::string ToString() const override;
  FIELDS(ImageCache, GraphicCache)

 private:
  int spriteIndex_ = -1;
};

// --- And with clips of their own.

class AnimatedImagePool : public ImagePool {
 public:
  FIELDS(AnimatedImagePool, ImagePool)
};

class AnimatedImageCache : public ImageCache {
 public:
  Ref<AnimationClips> anims;

  int AnimationIndex() const { return animIndex_; }
  void SetAnimationIndex(int);  // selects, plays nothing
  bool Play() const;
  void SetPlay(bool);  // from the clip's start

  std::string ToString() const override;
  FIELDS(AnimatedImageCache, ImageCache, anims)

 private:
  int animIndex_ = -1;
};
