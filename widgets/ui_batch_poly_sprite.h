#pragma once
#include "widgets/ui_batch_sprite.h"

// A batch whose entries have several quads, of any shape: the lines of long notes, particles.
class UIBatchPolySprite : public UIBatchSprite {
 public:
  // Its user writes the vertices, and which quads show. All quads show the first four texture coordinates.
  struct PolyCache final : IBatchSpritable {
    float deltaTime = 0;
    int32_t sprIdx = -1;
    std::vector<Vec2f> pos, uv;
    Color32 color;
    int32_t count = 0, start = 0;  // from `start` up to, but not including, `count`

    PolyCache(int32_t quads, int32_t uvQuads) : pos(size_t(quads) * 4), uv(size_t(uvQuads) * 4) {}
    int32_t Count() const override { return count; }
    int32_t Start() const override { return start; }
    Vec2f GetPosition(int32_t vertex) const override { return pos.at(size_t(vertex)); }
    Vec2f GetUV(int32_t vertex) const override { return uv.at(size_t(vertex % 4)); }
    Color32 GetColor(int32_t) const override { return color; }
    void Fill(BetterList<Vec3f>& verts, BetterList<Vec2f>& uvs, BetterList<Color32>& cols) const override;
  };

  int32_t QuadCapacity = 16;  // of an entry
  int32_t UVCapacity = 1;     // quads of texture coordinates of an entry

  PolyCache& RenderSprite(int32_t order) { return static_cast<PolyCache&>(Take(order)); }
  FIELDS(UIBatchPolySprite, UIBatchSprite, QuadCapacity, UVCapacity)

 protected:
  Shared<IBatchSpritable> AllocateSprite() const override;
};
