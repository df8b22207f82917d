#pragma once
#include "widgets/ui_geometry.h"

class UIPanel;
class UIRoot;

// Something that the play screen shows: it makes quads, and the panel above it draws the quads of all widgets that have
// the same material at once. They are made anew only when the widget, its place or its visibility has changed.
//
// The local scale of a widget's object is its size, so a widget has no children: what belongs together stands below a
// plain object of scale 1. The quads lie in a square from (0, 0), the upper left corner, to (1, -1), which the pivot
// moves.
class UIWidget : public Component {
 public:
  enum Pivot : int { TopLeft, Top, TopRight, Left, Center, Right, BottomLeft, Bottom, BottomRight };

  // Write them, the next frame shows them.
  Color color;
  Pivot pivot = Center;
  int32_t depth = 0;  // among widgets of one material that are equally far away, the larger one lies above

  // Free room in which others keep what belongs to the widget. Emptied with it.
  static constexpr size_t TAG_CAPACITY = 4;
  std::array<Shared<void>, TAG_CAPACITY> uiTag;

  float Alpha() const { return color.a; }
  void SetAlpha(float alpha) { color.a = alpha; }
  bool Visible() const { return active(); }
  bool IsChanged() const { return changed_; }
  virtual void MarkAsChanged() { changed_ = true; }
  virtual void MakePixelPerfect();  // whole pixels for size and place

  virtual const Shared<Material>& GetMaterial() { return material_; }
  virtual void SetMaterial(Shared<Material>);  // none: it leaves its panel and shows nothing
  virtual Shared<Texture> MainTexture();
  virtual void SetMainTexture(Shared<Texture>);

  // --- Its rectangle.
  virtual Vec2 PivotOffset() { return CalcPivotOffset(pivot); }
  static Vec2 CalcPivotOffset(int pivot);  // from the pivot to the upper left corner, in shares of the size
  virtual Vec2 RelativeSize() { return {1, 1}; }
  const std::array<Vec3, 4>& WorldCorners();  // lower left, upper left, upper right, lower right

  // --- The panel that draws it: the nearest one above.
  Ref<UIPanel> Panel();
  Ref<UIRoot> Root();
  void CreatePanel();  // joins it, if it has none and can be seen
  void CheckParent();  // after the object was moved in the tree
  void CheckLayer();   // a widget lies on the layer of its panel
  // Between the two the widget belongs to no panel. Begin gives the one that it left.
  Ref<UIPanel> ResetPanelBegin();
  void ResetPanelEnd(Ref<UIPanel>);
  bool KeepMaterial() const { return OnKeepMaterial() || fixedRenderMode_; }

  void whenCreated() override;
  void whenEnabled() override;
  void whenFirstFrame() override;
  void eachFrameLate() override;
  void whenDestroyed() override;
  FIELDS(UIWidget, Component, color, pivot, depth)

 protected:
  // --- What the kinds of widgets do in their own way.
  virtual void OnAwake() {}
  virtual void OnStart() {}
  virtual void OnLateUpdate() {}
  virtual bool OnUpdate() { return false; }  // before the panel decides on new quads; true: make them
  virtual void OnFill(BetterList<Vec3f>& verts, BetterList<Vec2f>& uvs, BetterList<Color32>& cols);
  virtual void OnApplyTransform(const Matrix& worldToPanel, bool generateNormals);
  virtual bool OnKeepMaterial() const { return false; }     // when it comes below another panel
  virtual int32_t CalcVertexCapacity() const { return 4; }  // the most vertices that it makes
  virtual void UpdateChanged();                             // has it moved, or been shown or hidden?

  // For OnFill: a rectangle in the widget's colour, and the part of the texture that it shows.
  void AddQuad(const Rect& box, const Rect& uv, BetterList<Vec3f>& verts, BetterList<Vec2f>& uvs,
               BetterList<Color32>& cols) const;
  void SnapToPixels(int width, int height);  // the place, for that size
  UIGeometry mGeom;
  Shared<Material> material_;
  Shared<Texture> mainTexture_;  // the material's, remembered

 private:
  friend UIPanel;  // draws it: all that follows is between the two
  Ref<UIPanel> panel_;
  Ref<UIRoot> root_;
  bool rootSet_ = false;
  bool changed_ = true;
  bool fixedRenderMode_ = false;                                    // its panel keeps it while it is hidden
  enum { Undecided = -1, Hidden, Shown } visibleFlag_ = Undecided;  // as the panel decided last
  float z_ = std::numeric_limits<float>::max();                     // of the world, when the quads were made
  std::array<Vec3, 4> corners_;

  struct {  // as it was when changes were looked for last
    Color color;
    Pivot pivot = Center;
    int32_t depth = 0;
    bool visible = false;
    Matrix place;
  } last_;

  void Join(UIPanel&);
  void ForceSetFixedRenderPanel(UIPanel&);
  void SetZ(float);
  void UpdateGeometry(const Matrix& worldToPanel, bool generateNormals);
  int32_t VertexCapacity();
  static int CompareFunc(const Ref<UIWidget>& left, const Ref<UIWidget>& right);  // which one is drawn first
};
