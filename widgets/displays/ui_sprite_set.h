#pragma once
#include "foundation/collections/pools.h"
#include "widgets/ui_panel.h"
#include "widgets/ui_sprite.h"

// Sprites by number. In each frame its owner shows those that it needs, between BeginUpdate and EndUpdate; the others
// disappear. They are made once and used again.
class UISpriteSet : public Component {
 public:
  struct SpriteCache {
    int32_t key = 0;
    bool use = false;     // shown in this frame
    float deltaTime = 0;  // since its picture changed
    int32_t sprIdx = 0;
    Ref<UISprite> sprite;
  };

  Shared<UIAtlas> Atlas;
  Ref<UIPanel> Panel;
  Ref<Object> ObjectBase;  // the sprites stand below it; unset: below the panel
  int32_t SpriteMaxCount = 0;
  std::string SpriteNamePrefix;   // comes before each of the names at the start
  std::vector<Name> SpriteNames;  // `sprIdx` counts them
  UIWidget::Pivot SpritePivot = UIWidget::Center;

  void BeginUpdate();
  Ref<UISprite> RenderSprite(int32_t key, Vec2 pos, double w, double h, int32_t sprIdx, int32_t depth);
  // Shows all names in turn, `fps` a second. Fails with fewer than two.
  Ref<UISprite> RenderSpriteAutoAnim(int32_t key, Vec2 pos, double w, double h, double fps, int32_t depth);
  void EndUpdate();
  int32_t SpriteRenderCount() const { return pool_.Count(); }

  SpriteCache& GetSpriteCache(int32_t key);  // shows it, too
  // What a sprite shows of the texture, its edges moved. Empty when the atlas lacks it.
  Rect CalcSpriteUV(int32_t sprIdx, double xMinOffset, double yMinOffset, double xMaxOffset, double yMaxOffset) const;

  void whenFirstFrame() override;
  FIELDS(UISpriteSet, Component, Atlas, Panel, ObjectBase, SpriteMaxCount, SpriteNamePrefix, SpriteNames, SpritePivot)

 protected:
  virtual void OnMakePool();

 private:
  using Pool = Ext::Collection::AntiGC::CachedPool<SpriteCache>;
  Pool pool_;
  SpriteCache MakeSprite(const Pool&) const;
};
