/*
 * Ties a widget to the nearest panel above it and makes the geometry that the panel draws.
 * `CreatePanel` joins once there is a material and the widget is visible, or the panel is fixed;
 * changes of material or parent take it out and let it join again. `UpdateChanged` compares the
 * public fields with their last values and sets `changed_`, which `UpdateGeometry` uses up: it
 * fills a unit rectangle, shifts it by the pivot and moves it into the panel's space.
 */
#include "widgets/ui_widget.h"

#include "foundation/log.h"
#include "widgets/ui_panel.h"
#include "widgets/ui_root.h"

COMPONENT(UIWidget)

// --- What it shows.

void UIWidget::SetMaterial(Shared<Material> material) {
  if (material_ == material) return;
  // Leaves while `material_` is still the old one, because the panel keeps its widgets by
  // material.
  if (material_) ResetPanelBegin();
  panel_ = nullptr;
  material_ = std::move(material);
  mainTexture_ = nullptr;
  changed_ = true;
  if (material_) CreatePanel();
}

Shared<Texture> UIWidget::MainTexture() {
  auto material = GetMaterial();
  if (material && material->mainTexture) {
    mainTexture_ = material->mainTexture;
  } else if (material && mainTexture_) {  // somebody took it off the material
    ResetPanelBegin();
    material->mainTexture = mainTexture_;
    if (enabled()) CreatePanel();
  }
  return mainTexture_;
}

void UIWidget::SetMainTexture(Shared<Texture> texture) {
  auto material = GetMaterial();
  if (material && material->mainTexture == texture) return;
  mainTexture_ = texture;
  changed_ = true;
  // Writes into the material itself, so everything else that uses it shows the new texture too.
  if (material) material->mainTexture = std::move(texture);
}

// --- Its rectangle.

Vec2 UIWidget::CalcPivotOffset(int pivot) {
  if (pivot < TopLeft || pivot > BottomRight) return {};
  // Pivots count row by row, three to a row: 5 is column 2 and row 1, which gives -1 and 0.5. The
  // integer division comes first.
  return {pivot % 3 * -0.5, pivot / 3 * 0.5};
}

const std::array<Vec3, 4>& UIWidget::WorldCorners() {
  auto [left, top] = PivotOffset();
  auto& place = object()->toWorld();
  // Bottom left, top left, top right, bottom right. The returned array is overwritten by the next
  // call on this widget.
  corners_ = {place.point({left, top - 1}), place.point({left, top}), place.point({left + 1, top}),
              place.point({left + 1, top - 1})};
  return corners_;
}

void UIWidget::MakePixelPerfect() {
  Vec3 scale = object()->localScale();
  int width = roundEven(scale.x), height = roundEven(scale.y);
  SnapToPixels(width, height);
  object()->setLocalScale({double(width), double(height), 1});
}

void UIWidget::SnapToPixels(int width, int height) {
  Vec3 p = object()->localPosition();
  bool isMiddleColumn = pivot % 3 == 1, isMiddleRow = pivot / 3 == 1;
  // An odd size around its middle needs a half position for its edges to fall on whole units: a
  // width of 5 at x 10.3 moves to 10.5 and reaches from 8 to 13.
  p.x = width % 2 && isMiddleColumn ? std::floor(p.x) + 0.5 : roundEven(p.x);
  p.y = height % 2 && isMiddleRow ? std::ceil(p.y) - 0.5 : roundEven(p.y);
  p.z = roundEven(p.z);
  object()->setLocalPosition(p);
}

// --- Its panel.

Ref<UIPanel> UIWidget::Panel() {
  if (!panel_) CreatePanel();
  return panel_;
}

Ref<UIRoot> UIWidget::Root() {
  // A missing root is remembered as well; only enabling the widget again starts a new search.
  if (!rootSet_) root_ = object()->getInParents<UIRoot>();
  rootSet_ = true;
  return root_;
}

void UIWidget::Join(UIPanel& panel) {
  panel_ = &panel;
  // Needs `panel_`, and so comes after it is set.
  CheckLayer();
  panel.AddWidget(*this);
  changed_ = true;
}

void UIWidget::CreatePanel() {
  if (panel_ || (!fixedRenderMode_ && !Visible()) || !GetMaterial() || panel_) return;  // its material may bring it one
  auto panel = UIPanel::Find(object(), false);
  if (!panel) return;
  // A hidden widget joins only a panel with fixed rendering. Clearing the flag ends the search at
  // the first check until the widget is visible.
  if (!Visible() && !panel->fixedRendering) {
    fixedRenderMode_ = false;
    return;
  }
  fixedRenderMode_ = panel->fixedRendering;
  Join(*panel);
}

void UIWidget::ForceSetFixedRenderPanel(UIPanel& panel) {
  if (panel_) return;
  // Set by hand, so that a hidden widget joins without the checks in `CreatePanel`.
  fixedRenderMode_ = true;
  Join(panel);
}

Ref<UIPanel> UIWidget::ResetPanelBegin() {
  auto left = panel_;
  if (left) {
    left->RemoveWidget(*this);
    changed_ = true;
  }
  return left;
}

void UIWidget::ResetPanelEnd(Ref<UIPanel> panel) {
  if (enabled() && panel)
    Join(*panel);
  else
    CreatePanel();
}

void UIWidget::CheckParent() {
  if (!panel_ || UIPanel::Find(object(), false) == panel_) return;
  ResetPanelBegin();
  if (!KeepMaterial()) SetMaterial(nullptr);
  CreatePanel();
}

void UIWidget::CheckLayer() {
  if (!panel_ || panel_->object()->layer == object()->layer) return;
  DebugX::LogWarning(
      "You can't place widgets on a layer different than the UIPanel that manages them.\nIf you want to move widgets "
      "to a different layer, parent them to a new panel instead.");
  auto panel = panel_->object();
  DebugX::LogWarning(fmt::format("{}, panel:{}, {}.layer:{}, panel.layer:{}", object()->name, panel->name,
                                 object()->name, object()->layer, panel->layer));
  // The panel's layer wins, so the warning comes once for each mismatch and not in every frame.
  object()->layer = panel->layer;
}

// --- Its quads, as the panel asks for them.

void UIWidget::OnFill(BetterList<Vec3f>&, BetterList<Vec2f>&, BetterList<Color32>&) {}

void UIWidget::AddQuad(const Rect& box, const Rect& uv, BetterList<Vec3f>& verts, BetterList<Vec2f>& uvs,
                       BetterList<Color32>& cols) const {
  // Takes the same side from both rectangles, which keeps positions, texture coordinates and
  // colours in step. The corners run from the top right by way of the bottom right.
  auto corner = [&](auto x, auto y) {
    verts.Add({float((box.*x)()), float((box.*y)()), 0});
    uvs.Add({float((uv.*x)()), float((uv.*y)())});
    cols.Add(color);
  };
  corner(&Rect::xMax, &Rect::yMax);
  corner(&Rect::xMax, &Rect::yMin);
  corner(&Rect::xMin, &Rect::yMin);
  corner(&Rect::xMin, &Rect::yMax);
}

void UIWidget::OnApplyTransform(const Matrix& worldToPanel, bool generateNormals) {
  Vec2 offset = PivotOffset(), size = RelativeSize();
  mGeom.ApplyOffset({offset.x * size.x, offset.y * size.y});
  // The matrix on the right works first: from the widget to the world, then into the panel.
  mGeom.ApplyTransform(worldToPanel * object()->toWorld(), generateNormals);
}

void UIWidget::UpdateChanged() {
  if (color != last_.color || pivot != last_.pivot) changed_ = true;
  last_.color = color;
  last_.pivot = pivot;
  // A new depth changes only the order within the material, so the quads themselves stay as they
  // are.
  if (depth != last_.depth && panel_) panel_->MarkMaterialAsChanged(GetMaterial(), true);
  last_.depth = depth;

  bool isShown = Visible();
  bool isNew = std::exchange(last_.visible, isShown) != isShown;
  // A widget that stays hidden costs nothing more. One that was just hidden goes on, so that
  // `changed_` is set for it too.
  if (!isShown && !isNew) return;
  auto& place = object()->toWorld();
  if (!isNew && place == last_.place) return;
  last_.place = place;
  changed_ = true;
}

void UIWidget::UpdateGeometry(const Matrix& worldToPanel, bool generateNormals) {
  if (!GetMaterial()) return;
  // Asked before `changed_` is tested, since `OnUpdate` may set the flag itself. It also runs when
  // nothing has changed.
  bool isAsked = OnUpdate();
  if (!isAsked && !changed_) return;
  changed_ = false;
  mGeom.Clear();
  OnFill(mGeom.verts, mGeom.uvs, mGeom.cols);
  if (mGeom.HasVertices()) OnApplyTransform(worldToPanel, generateNormals);
  // Comes after the filling, because `SetZ` asks for a new order only if there are vertices.
  SetZ(float(object()->position().z));
}

void UIWidget::SetZ(float z) {
  if (z == z_) return;
  z_ = z;
  if (panel_ && mGeom.HasVertices()) panel_->MarkMaterialAsChanged(GetMaterial(), true);
}

int32_t UIWidget::VertexCapacity() {
  mGeom.Reserve(CalcVertexCapacity());
  return mGeom.verts.Capacity();
}

int UIWidget::CompareFunc(const Ref<UIWidget>& left, const Ref<UIWidget>& right) {
  auto &a = *left, &b = *right;
  // A larger z comes first, and depth decides only between equal ones: z 2 with depth 5 goes
  // before z 1 with depth 0.
  if (a.z_ != b.z_) return a.z_ > b.z_ ? -1 : 1;
  return a.depth < b.depth ? -1 : a.depth > b.depth;
}

// --- Its life.

void UIWidget::whenCreated() {
  Super::whenCreated();
  OnAwake();
}

void UIWidget::whenEnabled() {
  Super::whenEnabled();
  // The widget may have been moved in the tree while it was off.
  rootSet_ = false;
  changed_ = true;
}

void UIWidget::whenFirstFrame() {
  Super::whenFirstFrame();
  // Runs before joining, so that a derived class can prepare its material.
  OnStart();
  CreatePanel();
}

void UIWidget::eachFrameLate() {
  Super::eachFrameLate();
  CheckLayer();
  // Tried again in every frame, for widgets that had no panel or material or were hidden until
  // now.
  CreatePanel();
  if (Vec3 scale = object()->localScale(); scale.z != 1) object()->setLocalScale({scale.x, scale.y, 1});
  OnLateUpdate();
}

void UIWidget::whenDestroyed() {
  ResetPanelBegin();
  uiTag = {};
  Super::whenDestroyed();
}
