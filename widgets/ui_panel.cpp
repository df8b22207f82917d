/*
 * Gathers widgets by material and gives each material one draw call. Widgets enter through
 * AddWidget, which files them in a RenderSet; changes only set flags there. Once a frame
 * eachFrameLate works these off in a fixed order: transforms and visibility, layer, sorting, room
 * in the buffers, filling, and at last the placing of the draw calls. The state Finished keeps
 * this from running twice, and Refresh sets it back to Ready to force a pass. The rest finds the
 * panel's root and camera, works out the clip area, and moves content back into it.
 */
#include "widgets/ui_panel.h"

#include "widgets/kit/spring_motion.h"
#include "widgets/kit/widget_math.h"
#include "widgets/ui_camera.h"
#include "widgets/ui_rect_culling.h"
#include "widgets/ui_root.h"

COMPONENT(UIPanel)

namespace {

Ref<Camera> CameraFor(int layer) {
  if (auto own = UICamera::FindCameraForLayer(layer)) return own->CachedCamera();
  // Without an input camera for the layer, the first active camera whose mask has the layer's bit
  // is taken: for layer 5 that is bit 32.
  for (auto camera : Camera::active)
    if (camera->cullingMask >> layer & 1) return camera;
  return {};
}

double SquaredDistance(Vec4 a, Vec4 b) {
  double x = a.x - b.x, y = a.y - b.y, z = a.z - b.z, w = a.w - b.w;
  return x * x + y * y + z * z + w * w;
}

}  // namespace

// --- Its widgets.

UIPanel::RenderSet* UIPanel::FindRenderSet(const Shared<Material>& material) const {
  // Materials are compared by identity: two that look alike still get a set and a draw call each.
  for (auto& set : renderSets_)
    if (set->mat == material) return set.get();
  return nullptr;
}

Ref<UIDrawCall> UIPanel::FindDrawCallByMaterial(const Shared<Material>& material) const {
  auto set = FindRenderSet(material);
  return set ? set->drawCall : Ref<UIDrawCall>();
}

void UIPanel::AddWidget(UIWidget& widget) {
  if (!widget.GetMaterial()) return;
  // Adding a widget twice does no harm, as both lists are searched first. whenEnabled relies on
  // that.
  if (!widgets_.Contains(&widget)) widgets_.Add(&widget);
  RegistRenderSet(widget);
}

void UIPanel::RegistRenderSet(UIWidget& widget) {
  auto material = widget.GetMaterial();
  auto set = FindRenderSet(material);
  if (!set) {
    set = renderSets_.emplace_back(std::make_unique<RenderSet>()).get();
    set->mat = material;
  }
  if (set->wds.Contains(&widget)) return;
  set->wds.Add(&widget);
  // The set's own flag tells which list to sort, the panel's whether UpdateSort has to look at
  // all.
  set->changed = set->depthChanged = depthChanged_ = true;
}

void UIPanel::RemoveWidget(UIWidget& widget) {
  widgets_.Remove(&widget);
  // All sets are searched, not just that of the widget's present material, which may have changed
  // since it was added.
  for (auto& set : renderSets_)
    if (set->wds.Remove(&widget)) set->changed = true;
  widget.panel_ = nullptr;
}

// Nobody is told when a widget is destroyed that never was active.
void UIPanel::DropGoneWidgets() {
  if (!widgets_.RemoveAll(nullptr)) return;
  for (auto& set : renderSets_)
    if (set->wds.RemoveAll(nullptr)) set->changed = true;
}

void UIPanel::MarkMaterialAsChanged(const Shared<Material>& material, bool sort) {
  auto set = FindRenderSet(material);
  if (!set) return;
  set->changed = true;
  if (sort) set->depthChanged = depthChanged_ = true;
}

// --- A frame.

void UIPanel::eachFrameLate() {
  Super::eachFrameLate();
  if (updateState_ == Finished) return;
  DropGoneWidgets();
  // Refresh sets isSetUp_ and calls this method again, which then gets past this line.
  if (fixedRendering && !isSetUp_) return Refresh();
  if (!fixedRendering) {
    isSetUp_ = false;
    // Backwards, because RemoveWidget shortens the list. The gone widgets were dropped above, so
    // no entry is null.
    for (int32_t i = widgets_.size - 1; i >= 0; --i)
      if (auto& widget = *widgets_[i]; !widget.Visible() || !widget.GetMaterial()) RemoveWidget(widget);
  }

  NoteChanges();
  UpdateTransforms();
  if (updateState_ == Finished) return;  // a widget had all of this done
  UpdateLayer();
  UpdateSort();
  // This must come before the filling, which writes into the room made here.
  if (capacityChanged_) MakeRoom();
  for (auto& set : renderSets_)
    if (fixedRendering || set->changed || checkVisibility_) Fill(*set);
  // Only after the filling, which destroys the draw call of a set that has no widgets left.
  std::erase_if(renderSets_, [](auto& set) { return !set->drawCall && set->wds.size == 0; });
  UpdateDrawcalls();
  checkVisibility_ = false;
  updateState_ = Finished;
}

// When the panel itself has changed, all of its widgets must be looked at.
void UIPanel::NoteChanges() {
  constexpr double least = 1e-10;
  auto& toLocal = object()->toLocal();
  Vec4 area = ClipArea();
  // The limit is a squared distance: less than 0.00001 units of change in the clip area doesn't
  // count. Where the area takes the screen's size, a resized screen is noticed here too.
  bool isSame = toLocal == last_.toLocal && clipping == last_.clipping && SquaredDistance(area, last_.clipArea) < least;
  if (isSame) return;
  last_ = {toLocal, clipping, area};
  checkVisibility_ = true;
}

void UIPanel::UpdateTransforms() {
  // Widgets may come or go while one is updated. New ones are not visited in this loop, and the
  // smaller count keeps the index inside a list that has shrunk.
  for (int32_t i = 0, count = widgets_.size; i < std::min(count, widgets_.size) && updateState_ == Ready; ++i) {
    auto widget = widgets_[i].get();
    if (!widget) continue;
    auto before = widget->visibleFlag_;
    widget->UpdateChanged();
    bool isDue = widget->changed_ || checkVisibility_;
    if (isDue) widget->visibleFlag_ = IsVisible(*widget) ? UIWidget::Shown : UIWidget::Hidden;
    if (!widget->Visible()) widget->visibleFlag_ = UIWidget::Hidden;
    // Skips what stays hidden, and what stays shown without a change. A widget that has just
    // become hidden goes on, so that its set is filled again without it.
    if (widget->visibleFlag_ == before && (before == UIWidget::Hidden || !isDue)) continue;
    MarkMaterialAsChanged(widget->GetMaterial(), false);
    widget->changed_ |= checkVisibility_;
    widget->UpdateGeometry(last_.toLocal, generateNormals);
  }
}

void UIPanel::UpdateLayer() {
  int layer = object()->layer;
  if (std::exchange(layer_, layer) == layer) return;
  SetChildLayer(object(), layer);
  for (auto& set : renderSets_)
    if (set->drawCall) set->drawCall->object()->layer = layer;
}

void UIPanel::UpdateSort() {
  if (!depthChanged_ && !checkVisibility_) return;
  depthChanged_ = false;
  // The exchange stands first, so that the set's flag is cleared even when checkVisibility_ alone
  // would have it sorted.
  for (auto& set : renderSets_)
    if (std::exchange(set->depthChanged, false) || checkVisibility_) set->wds.Sort(UIWidget::CompareFunc);
}

void UIPanel::Fill(RenderSet& set) {
  auto norms = generateNormals ? &set.norms : nullptr;
  auto tans = generateNormals ? &set.tans : nullptr;
  for (auto& widget : set.wds)
    if (widget && widget->visibleFlag_ == UIWidget::Shown)
      widget->mGeom.WriteToBuffers(set.verts, set.uvs, set.cols, norms, tans);

  // What fell away since the last time stays once more, as a point. With fixed rendering the whole room is submitted,
  // so that the mesh always has the same size; what was never filled is zero.
  int32_t filled = set.verts.size, before = std::exchange(set.prevVertexCount, filled);
  // With 12 vertices before and 8 now, 12 are submitted and the last 4 are zero. `changed` then
  // stays set, and the next fill finds 8 and 8 and submits 8.
  int32_t submitted = !set.wds.size ? 0 : fixedRendering ? set.verts.Capacity() : std::max(filled, before);
  // With fixed rendering this is needed as well: the whole room is submitted, and old quads would
  // show up again.
  for (int32_t i = filled; i < before; ++i) set.verts[i] = {};
  // If a widget wrote unequal numbers of vertices, uvs and colors, nothing is extended.
  // UIDrawCall::Set then finds the mismatch, shows nothing and logs it.
  if (set.uvs.size == filled && set.cols.size == filled) {
    auto extend = [&](auto& list) {
      list.Reserve(submitted);
      list.size = submitted;
    };
    extend(set.verts);
    extend(set.uvs);
    extend(set.cols);
    if (generateNormals) extend(set.norms), extend(set.tans);
  }

  if (set.verts.size)
    DrawCallOf(set).Set(set.verts, norms, tans, set.uvs, set.cols);
  else
    DestroyDrawCall(set);
  set.changed = !fixedRendering && submitted > filled;
  // Emptied for the next fill. The draw call still needs the storage, so it must not be freed
  // here.
  set.verts.Clear();
  set.uvs.Clear();
  set.cols.Clear();
  set.norms.Clear();
  set.tans.Clear();
}

// --- Room for what the widgets can draw at most.

void UIPanel::MakeRoom() {
  capacityChanged_ = false;
  for (auto& set : renderSets_) {
    int32_t vertices = 0;
    for (auto& widget : set->wds) vertices += widget->VertexCapacity();
    // Rounded up to whole quads, with one at least: 10 gives 12, and 0 gives 4.
    vertices = std::max(4, (vertices + 3) / 4 * 4);
    set->changed |= vertices > set->verts.Capacity();  // the mesh shows the old room
    set->verts.Reserve(vertices);
    set->uvs.Reserve(vertices);
    set->cols.Reserve(vertices);
    if (generateNormals) set->norms.Reserve(vertices), set->tans.Reserve(vertices);
    set->wds.Reserve(widgets_.size);
  }
}

void UIPanel::Refresh() {
  if (!active()) return;  // everything is made anew anyway when it is switched on
  auto widgets = object()->allInChildren<UIWidget>(fixedRendering);
  // The widgets take their late step first, so that what they change in it is part of the pass
  // below.
  for (auto& widget : widgets) widget->eachFrameLate();
  checkVisibility_ = true;
  if (fixedRendering) RefreshFixedRenderMode(widgets);
  // Without this, eachFrameLate would return at once if the panel had already finished its frame.
  updateState_ = Ready;
  eachFrameLate();
}

void UIPanel::RefreshFixedRenderMode(const std::vector<Ref<UIWidget>>& widgets) {
  isSetUp_ = true;
  for (auto& widget : widgets)
    if (Find(widget->object(), false) == this) widget->ForceSetFixedRenderPanel(*this);  // others have a panel between
  MakeRoom();
  for (auto& set : renderSets_) DrawCallOf(*set);
}

// --- Its draw calls. They stand at the top of the scene, where the panel stands.

UIDrawCall& UIPanel::DrawCallOf(RenderSet& set) {
  if (!set.drawCall) {
    auto object = Object::create(fmt::format("_UIDrawCall [{}]", set.mat->name));
    // The object has no parent and outlives a change of scene, so nothing but the panel removes
    // it. A set must not be dropped before DestroyDrawCall.
    object->keepAcrossScenes();
    object->layer = this->object()->layer;
    set.drawCall = object->add<UIDrawCall>();
    set.drawCall->material = set.mat;
    // An empty orderedAt_ differs from every depth, so UpdateDrawcalls orders anew and the new
    // draw call gets its number.
    orderedAt_.reset();
  }
  return *set.drawCall;
}

void UIPanel::DestroyDrawCall(RenderSet& set) {
  if (set.drawCall) set.drawCall->object()->destroyNow();
  set.drawCall = nullptr;
}

void UIPanel::UpdateDrawcalls() {
  Vec4 range;
  if (clipping != UIDrawCall::None) range = ClipArea();
  Vec3 place = object()->position(), scale = WorldScale(*object());
  Quat rotation = object()->rotation();
  for (auto& set : renderSets_) {
    auto call = set->drawCall.get();
    if (!call) continue;
    call->clipping = clipping;
    // The panel keeps whole sizes, the draw call half ones: a width of 200 becomes 100.
    call->clipRange = {range.x, range.y, range.z / 2, range.w / 2};
    call->clipSoftness = clipSoftness;
    call->depthPass = depthPass;
    // World values can be set as local ones because the draw call's object has no parent.
    call->object()->setLocalPosition(place);
    call->object()->setLocalRotation(rotation);
    call->object()->setLocalScale(scale);
  }
  // The numbers run through all panels, so one that moves in depth has all of them ordered anew.
  // Otherwise the order stays as it is.
  if (std::exchange(orderedAt_, float(place.z)) != float(place.z)) OrderDrawCalls();
}

// Of two panels the one farther away is drawn first, then the one that was enabled first; in a panel the material that
// came first.
void UIPanel::OrderDrawCalls() {
  static std::vector<std::pair<float, UIPanel*>> panels;  // keeps its storage
  panels.clear();
  for (auto& panel : UIRoot::Panels())
    if (panel) panels.push_back({float(panel->object()->position().z), panel.get()});
  // Larger z comes first: panels at 5 and 2 are drawn in that order. Equal ones compare as 0, and
  // the stable sort leaves them in the order of the root's list.
  StableSort(panels, [](auto& a, auto& b) { return a.first > b.first ? -1 : a.first < b.first; });
  int order = 0;
  for (auto& [z, panel] : panels)
    for (auto& set : panel->renderSets_)
      if (set->drawCall) set->drawCall->SetOrder(order++);
}

// --- Its life.

void UIPanel::whenEnabled() {
  Super::whenEnabled();
  UIRoot::AddPanel(*this);
  // whenDisabled may have cleared the sets but leaves widgets_ alone, so the sets are built again
  // from it, by the materials of now.
  for (auto& widget : widgets_)
    if (widget) AddWidget(*widget);
  checkVisibility_ = true;
}

void UIPanel::whenFirstFrame() {
  Super::whenFirstFrame();
  // Takes the present layer as known, so that a later UpdateLayer leaves the children's layers
  // alone until the panel's own changes.
  layer_ = object()->layer;
}

void UIPanel::whenDisabled() {
  UIRoot::RemovePanel(*this);
  for (auto& set : renderSets_) DestroyDrawCall(*set);
  // With fixed rendering the sets keep their widgets and room, and Fill makes new draw calls for
  // them later.
  if (!fixedRendering) renderSets_.clear();
  Super::whenDisabled();
}

// --- Its place in the tree.

Ref<UIRoot> UIPanel::Root() {
  // That no root was found is remembered too. After a move in the tree ResetRoot must be called,
  // or the old answer stays.
  if (!rootSet_) ResetRoot();
  return root_;
}

void UIPanel::ResetRoot() {
  root_ = object()->getInParents<UIRoot>();
  rootSet_ = true;
}

Ref<UIPanel> UIPanel::Find(Ref<Object> object, bool createIfMissing) {
  auto panel = object->getInParents<UIPanel>();
  // An object without a parent gets null even when a panel may be created. Otherwise the new panel
  // goes to the topmost ancestor, whose layer is passed down.
  if (panel || !createIfMissing || !object->parent()) return panel;
  auto top = object->parent();
  while (top->parent()) top = top->parent();
  panel = top->add<UIPanel>();
  SetChildLayer(top, top->layer);
  return panel;
}

void UIPanel::SetChildLayer(Ref<Object> object, int layer) {
  for (auto& child : object->children()) {
    // A child with a panel of its own keeps its layer, and so does everything below it.
    if (child->get<UIPanel>()) continue;
    child->layer = layer;
    SetChildLayer(child, layer);
  }
}

// --- Its clip area.

Vec2 UIPanel::ScreenSize() const {
  auto camera = CameraFor(object()->layer);
  auto root = object()->getInParents<UIRoot>();
  Vec2 share = camera ? Vec2{camera->viewport.width, camera->viewport.height} : Vec2{1, 1};
  // A screen 1000 pixels wide, a viewport share of 0.5 and a unit of 1.5 give a width of 750.
  // Without a camera the share is the whole screen.
  double unit = root ? root->PixelSizeAdjustment() : 1;
  return {Screen::width() * share.x * unit, Screen::height() * share.y * unit};
}

Vec4 UIPanel::ClipArea() const {
  // A size of 0 stands for the screen's, for width and height separately.
  if (clipRange.z != 0 && clipRange.w != 0) return clipRange;
  Vec2 screen = ScreenSize();
  return {clipRange.x, clipRange.y, clipRange.z != 0 ? clipRange.z : screen.x,
          clipRange.w != 0 ? clipRange.w : screen.y};
}

bool UIPanel::IsVisible(UIWidget& widget) const { return widget.Visible() && CheckVisible(widget); }

bool UIPanel::CheckVisible(UIWidget& widget) const {
  if (clipping == UIDrawCall::None) return true;
  Vec2 size = widget.RelativeSize(), offset = widget.PivotOffset();
  // A size of 100 by 40 with an offset of (-0.5, 0.5) spans -50 to 50 across and 20 down to -20.
  double left = size.x * offset.x, top = size.y * offset.y;
  auto& place = widget.object()->toWorld();
  return IsVisible({place.point({left + size.x, top - size.y}), place.point({left + size.x, top}),
                    place.point({left, top - size.y}), place.point({left, top})});
}

bool UIPanel::IsVisible(const std::array<Vec3, 4>& worldCorners) const {
  auto& toLocal = object()->toLocal();
  Vec3 first = toLocal.point(worldCorners[0]), least = first, most = first;
  for (Vec3 corner : worldCorners) {
    Vec3 p = toLocal.point(corner);
    least = {std::min(least.x, p.x), std::min(least.y, p.y)};
    most = {std::max(most.x, p.x), std::max(most.y, p.y)};
  }
  Vec4 area = ClipArea();
  // Compares upright boxes in the panel's space. Touching the edge counts as visible, and so may a
  // turned widget whose box alone reaches into the area.
  return most.x >= area.x - area.z / 2 && most.y >= area.y - area.w / 2 && least.x <= area.x + area.z / 2 &&
         least.y <= area.y + area.w / 2;
}

Vec3 UIPanel::CalculateConstrainOffset(Vec2 min, Vec2 max) const {
  Vec4 area = ClipArea();
  // What is larger than the area covers it.
  auto along = [](double min, double max, double middle, double size) {
    // In an area from -50 to 50, content from 40 to 80 has the limits -90 and -30 and moves by
    // -30. Content from -30 to 170 has them the other way round, -20 and -120, and moves by -20 to
    // cover the area. Hence the sorting, without which the clamp would get its limits reversed.
    auto [low, high] = std::minmax({middle - size / 2 - min, middle + size / 2 - max});
    return std::clamp(0.0, low, high);
  };
  return {along(min.x, max.x, area.x, area.z), along(min.y, max.y, area.y, area.w)};
}

bool UIPanel::ConstrainTargetToBounds(Ref<Object> target, Rect& bounds, bool immediate) {
  Vec3 offset = CalculateConstrainOffset({bounds.xMin(), bounds.yMin()}, {bounds.xMax(), bounds.yMax()});
  if (offset == Vec3()) return false;
  constexpr double strength = 13;
  Vec3 place = target->localPosition() + offset;
  if (!immediate) {
    // The target has not moved yet, so `bounds` stays as it was.
    SpringMotion::Start(target, place, strength);
    return true;
  }
  target->setLocalPosition(place);
  bounds.x += offset.x;
  bounds.y += offset.y;
  // A spring still running from an earlier call would pull the target away again.
  if (auto spring = target->get<SpringMotion>()) spring->setEnabled(false);
  return true;
}

bool UIPanel::ConstrainTargetToBounds(Ref<Object> target, bool immediate) {
  Rect bounds = RelativeWidgetBounds(object(), target);
  return ConstrainTargetToBounds(target, bounds, immediate);
}

// --- Groups outside of it.

Ref<UIRectCulling> UIPanel::RectCulling() const {
  auto culling = object()->get<UIRectCulling>();
  // One that is switched off counts as none here, while OpenRectCulling finds it and uses it
  // again.
  return culling && culling->enabled() ? culling : Ref<UIRectCulling>();
}

Ref<UIRectCulling> UIPanel::OpenRectCulling() {
  auto culling = object()->get<UIRectCulling>();
  if (!culling) culling = object()->add<UIRectCulling>();
  // The panel is set before the component is switched on, also when an existing one is used again.
  culling->Panel = this;
  culling->setEnabled(true);
  return culling;
}

void UIPanel::CloseRectCulling() {
  auto culling = RectCulling();
  if (!culling) return;
  culling->Clear();
  culling->setEnabled(false);
}

// This switches culling on if it was off; CloseRectCulling is the one that ends it.
void UIPanel::ResetRectCulling() { OpenRectCulling()->Clear(); }

void UIPanel::AddCullingObject(Ref<Object> group, bool includeInactive) {
  OpenRectCulling()->Add(group, includeInactive);
}
void UIPanel::AddCullingObjects(const std::vector<Ref<Object>>& groups, bool includeInactive) {
  for (auto& group : groups) AddCullingObject(group, includeInactive);
}
