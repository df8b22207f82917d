#pragma once
#include "widgets/ui_draw_call.h"
#include "widgets/ui_widget.h"

class UIRectCulling;

// Draws the widgets below it, with one draw call for each material. Only what has changed is made anew.
//
// With fixed rendering the panel takes all widgets below it at its start, hidden ones too, makes room for the most that
// they can draw, and fills that room anew in every frame. Showing and hiding them then costs nothing, and nothing is
// allocated: the play's panels are of this kind.
class UIPanel : public Component {
 public:
  enum UPDATE_STATE : int { Ready, Finished };
  static constexpr int lateOrder = 100;

  bool fixedRendering = false;
  bool generateNormals = false;  // for lit shaders
  bool depthPass = false;

  // --- The area outside of which nothing shows and nothing is touched. Write it, the next frame shows it.
  UIDrawCall::Clipping clipping = UIDrawCall::None;
  Vec4 clipRange;             // middle, width and height in the panel's units; a width or height of 0: the screen's
  Vec2 clipSoftness{40, 40};  // width of the soft edges
  bool isHit = false;         // the last touch fell into it; written by the input camera

  Vec2 ScreenSize() const;             // in the panel's units
  bool IsVisible(UIWidget&) const;     // it is shown, and not all of it is cut off
  bool CheckVisible(UIWidget&) const;  // the latter alone
  bool IsVisible(const std::array<Vec3, 4>& worldCorners) const;

  // --- A frame. The panel works once in a frame, after its root has made it ready.
  UPDATE_STATE UpdateState() const { return updateState_; }
  void SetUpdateState(UPDATE_STATE state) { updateState_ = state; }
  void Refresh();  // makes everything anew, now
  Ref<UIRoot> Root();
  void ResetRoot();  // looks for it again: the panel was moved in the tree

  // The nearest one, on the object or above it. A missing one is made on the topmost object.
  static Ref<UIPanel> Find(Ref<Object>, bool createIfMissing = true);
  static void SetChildLayer(Ref<Object>, int layer);  // of all below it that belong to no other panel

  // --- What is dragged about stays in the clip area.
  Vec3 CalculateConstrainOffset(Vec2 min, Vec2 max) const;  // what brings this rectangle inside
  // False: it is inside. `bounds` is the target's rectangle in the panel; it moves with it.
  bool ConstrainTargetToBounds(Ref<Object> target, Rect& bounds, bool immediate);
  bool ConstrainTargetToBounds(Ref<Object> target, bool immediate);

  // --- Groups of widgets that are switched off while they lie outside of the clip area.
  Ref<UIRectCulling> RectCulling() const;  // null: not in use
  Ref<UIRectCulling> OpenRectCulling();    // puts it into use
  void CloseRectCulling();
  void ResetRectCulling();  // in use, without groups
  void AddCullingObject(Ref<Object>, bool includeInactive);
  void AddCullingObjects(const std::vector<Ref<Object>>&, bool includeInactive);

  // --- For widgets.
  void AddWidget(UIWidget&);
  void RemoveWidget(UIWidget&);
  void MarkMaterialAsChanged(const Shared<Material>&, bool sort);
  const BetterList<Ref<UIWidget>>& Widgets() const { return widgets_; }
  Ref<UIDrawCall> FindDrawCallByMaterial(const Shared<Material>&) const;

  void whenEnabled() override;
  void whenFirstFrame() override;
  void eachFrameLate() override;
  void whenDisabled() override;
  FIELDS(UIPanel, Component, fixedRendering, generateNormals, depthPass, clipping, clipRange, clipSoftness)

 private:
  struct RenderSet {  // the widgets of one material, and what they draw
    Shared<Material> mat;
    BetterList<Ref<UIWidget>> wds{16};  // in the order in which they are drawn
    BetterList<Vec3f> verts{4}, norms{4};
    BetterList<Vec4f> tans{4};
    BetterList<Vec2f> uvs{4};
    BetterList<Color32> cols{4};
    bool depthChanged = false, changed = false;
    int32_t prevVertexCount = 0;
    Ref<UIDrawCall> drawCall;
  };

  std::vector<std::unique_ptr<RenderSet>> renderSets_;  // in the order of their creation
  BetterList<Ref<UIWidget>> widgets_{16};
  UPDATE_STATE updateState_ = Ready;
  bool isSetUp_ = false;          // for fixed rendering
  bool capacityChanged_ = true;   // room must be made before the next filling
  bool checkVisibility_ = false;  // of every widget, and all quads anew
  bool depthChanged_ = false;     // in some set
  int layer_ = -1;
  Ref<UIRoot> root_;
  bool rootSet_ = false;

  struct {  // as it was when the widgets were looked at last
    Matrix toLocal;
    UIDrawCall::Clipping clipping = UIDrawCall::None;
    Vec4 clipArea;
  } last_;
  std::optional<float> orderedAt_;  // its depth in the world when the draw calls were put in order

  RenderSet* FindRenderSet(const Shared<Material>&) const;
  void RegistRenderSet(UIWidget&);
  void DropGoneWidgets();

  void RefreshFixedRenderMode(const std::vector<Ref<UIWidget>>&);
  void MakeRoom();
  void NoteChanges();
  void UpdateTransforms();
  void UpdateLayer();
  void UpdateSort();
  void Fill(RenderSet&);
  void UpdateDrawcalls();
  UIDrawCall& DrawCallOf(RenderSet&);
  static void OrderDrawCalls();
  static void DestroyDrawCall(RenderSet&);
  Vec4 ClipArea() const;  // the clip range, with the screen's size in place of 0
};
