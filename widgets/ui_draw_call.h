#pragma once
#include "widgets/better_list.h"

// Draws the quads of one material of one panel, cut off at the panel's clip area. Its panel makes it, on an object of
// its own.
class UIDrawCall : public Component {
 public:
  enum Clipping : int { None, HardClip, AlphaClip, SoftClip };

  Shared<Material> material;  // that of the widgets
  Clipping clipping = None;
  Vec4 clipRange;          // middle and half size in the panel's units
  Vec2 clipSoftness;       // width of the soft edges
  bool depthPass = false;  // hides what is drawn later and lies farther away

  // Shows the first `size` entries of the lists; `norms` and `tans` may be null. Their storage must stay as it is until
  // the next call. Lists that are no whole quads, or too many, show nothing, and the log says so.
  void Set(const BetterList<Vec3f>& verts, const BetterList<Vec3f>* norms, const BetterList<Vec4f>* tans,
           const BetterList<Vec2f>& uvs, const BetterList<Color32>& cols);
  int Triangles() const;
  void SetOrder(int);  // among draw calls of one render queue

  void beforeDraw() override;
  FIELDS(UIDrawCall, Component)

 private:
  Ref<MeshRenderer> renderer_;
  // In turn: the graphics card may still read the last frame's.
  std::array<Shared<Mesh>, 2> meshes_;
  bool even_ = true;
  Shared<Material> clippedMaterial_, depthMaterial_;
  struct Look {  // what the materials were made for
    Shared<Material> material;
    std::string shader;
    Clipping clipping = None;
    bool depthPass = false;
  };
  std::optional<Look> look_;
  std::string fault_;  // why nothing is shown; told once

  MeshRenderer& Renderer();
  void ShowNothing(std::string why);
  void UpdateMaterials();
  void UpdateClipping();
};
