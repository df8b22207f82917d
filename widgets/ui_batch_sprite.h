#pragma once
#include "foundation/collections/pools.h"
#include "widgets/better_list.h"
#include "widgets/kit/ui_atlas.h"
#include "widgets/ui_widget.h"

// Hundreds of sprites as one widget. They are entries of a pool, taken anew in every frame:
//
//   sorter->BeginUpdate();
//   notes->BeginUpdate();
//   for (each note that is seen, while notes->IsAvailablePool()) {
//     auto& sprite = notes->RenderSprite(order);  // as its last user left it
//     sprite.UpdatePosition(x, y, width, height, notes->SpriteDefaultPivot);
//     if (sprite.sprIdx != index) sprite.UpdateUV(*notes, index);
//   }
//   notes->EndUpdate(sorter->UpdateRenderingOrder());
//   sorter->EndUpdate();
class UIBatchSprite : public Component {
 public:
  // One entry: quads of four vertices, upper right, lower right, lower left, upper left.
  struct IBatchSpritable {
    int32_t Order = 0;  // a smaller one is drawn first

    virtual ~IBatchSpritable() = default;
    virtual int32_t Count() const = 0;                    // the quad behind the last one that shows; not how many
    virtual int32_t Start() const = 0;                    // the first quad that shows
    virtual Vec2f GetPosition(int32_t vertex) const = 0;  // in the sorter's space
    virtual Vec2f GetUV(int32_t vertex) const = 0;
    virtual Color32 GetColor(int32_t vertex) const = 0;
    // Appends the quads that show. The entries of this folder do the same as this one, only quicker.
    virtual void Fill(BetterList<Vec3f>& verts, BetterList<Vec2f>& uvs, BetterList<Color32>& cols) const;
  };
  using RenderOrder = BetterList<Shared<const IBatchSpritable>>;

  struct DefaultSpriteCache final : IBatchSpritable {  // one quad
    float deltaTime = 0;                               // for its user
    int32_t sprIdx = -1;                               // whose coordinates `uv` holds
    std::array<Vec2f, 4> pos{}, uv{};
    Color32 color;

    // (x, y) is the point of the quad that the pivot names.
    void UpdatePosition(double x, double y, double w, double h, UIWidget::Pivot);
    void UpdatePosition(Vec2 place, Vec2 size, UIWidget::Pivot pivot) {
      UpdatePosition(place.x, place.y, size.x, size.y, pivot);
    }
    void UpdatePositionAndRotation(double x, double y, double w, double h, UIWidget::Pivot, Quat rotation);
    void UpdatePositionAndRotation(Vec2 place, Vec2 size, UIWidget::Pivot pivot, Quat rotation) {
      UpdatePositionAndRotation(place.x, place.y, size.x, size.y, pivot, rotation);
    }
    void UpdateUV(const UIBatchSprite&, int32_t sprIdx);
    void UpdateUV(const UIBatchSprite&, int32_t sprIdx, int xMinOffset, int xMaxOffset, int yMinOffset, int yMaxOffset);
    void UpdateColor(Color32 c) { color = c; }

    int32_t Count() const override { return 1; }
    int32_t Start() const override { return 0; }
    Vec2f GetPosition(int32_t vertex) const override { return pos.at(size_t(vertex)); }
    Vec2f GetUV(int32_t vertex) const override { return uv.at(size_t(vertex)); }
    Color32 GetColor(int32_t) const override { return color; }
    void Fill(BetterList<Vec3f>& verts, BetterList<Vec2f>& uvs, BetterList<Color32>& cols) const override;
  };

  // A part of the texture that is prepared once: a sprite whose edges are moved, in the atlas's measure.
  struct UVSet {
    int32_t Index = 0;
    int32_t xMinOffset = 0, xMaxOffset = 0, yMinOffset = 0, yMaxOffset = 0;
    Rect UV;
    void Reset(const UIBatchSprite&);
    GROUP_FIELDS(UVSet, Index, xMinOffset, xMaxOffset, yMinOffset, yMaxOffset)
  };

  Shared<UIAtlas> Atlas;
  int32_t SpriteMaxCount = 0;     // the most entries in a frame
  std::vector<Name> SpriteNames;  // an entry's sprite is a position in this list
  std::string SpriteNamePrefix;
  UIWidget::Pivot SpriteDefaultPivot = UIWidget::Center;  // for those who place entries
  std::vector<UVSet> UVSets;

  void Reset();  // begins anew with these values; throws InvalidOperation without room for an entry
  void ChangeSpriteNames();
  void ResetUVSets();
  Shared<UIAtlas> ChangeAtlas(Shared<UIAtlas>);  // gives the former one; prepared parts stay until the next Reset

  // --- A frame.
  void BeginUpdate() { Clear(); }
  void Clear() { Pool.Clear(); }
  bool IsAvailablePool() const { return Pool.IsAvailablePool(); }
  DefaultSpriteCache& RenderSprite(int32_t order);  // throws std::overflow_error when all are in use
  int32_t SpriteRenderCount() const { return Pool.Count(); }
  void EndUpdate(RenderOrder& buffer);  // appends them in the order in which they were taken

  // The part of the texture that shows a sprite. Empty for an unknown one, which then shows a single point.
  Rect GetSpriteUV(int32_t sprIdx) const { return CalcSpriteUV(sprIdx, 0, 0, 0, 0); }
  Rect CalcSpriteUV(int32_t sprIdx, int xMinOffset, int xMaxOffset, int yMinOffset, int yMaxOffset) const;
  static Vec2 CalcPivotOffset(int pivot) { return UIWidget::CalcPivotOffset(pivot); }

  void whenFirstFrame() override;
  FIELDS(UIBatchSprite, Component, Atlas, SpriteMaxCount, SpriteNames, SpriteNamePrefix, SpriteDefaultPivot, UVSets)

 protected:
  FixedPool<Shared<IBatchSpritable>> Pool;  // without room until Reset
  virtual Shared<IBatchSpritable> AllocateSprite() const { return std::make_shared<DefaultSpriteCache>(); }
  IBatchSpritable& Take(int32_t order);

 private:
  std::vector<Name> spriteNamesFinished_;  // with the prefix
  std::vector<int32_t> spriteIndexes_;     // of each name in the atlas; -1: absent
  void LoadIndexes();
};
