/*
 * Each frame, switches listed elements on or off by whether their rectangle overlaps the viewing
 * one. Size, scale and rotation are cached by UpdateTransform, and the late frame step adds only
 * the current position, so a change of the cached values needs UpdateTransforms or a re-enabling
 * of the culler. Entries that aren't enabled are skipped and keep their visibility.
 */
#include "ui/list/rect_culling.h"

namespace {

Rect Around(Vec2 middle, double width, double height) {
  return {middle.x - width / 2, middle.y - height / 2, width, height};
}

}  // namespace

RectCulling::CullData::CullData(Element element) : target(element) {
  UpdateEnable();
  UpdateTransform();
}

bool RectCulling::CullData::IsActivate() const { return target && target->activeSelf(); }

void RectCulling::CullData::SetEnableAndActivate(bool value) {
  isEnabled = value;
  if (target) target->setActive(value);
}

// An element that culling has just switched off counts as inactive here too, and then drops out
// until isEnabled is set again.
void RectCulling::CullData::UpdateEnable() { isEnabled = IsActivate(); }

void RectCulling::CullData::UpdateTransform() {
  if (!target) return;
  auto& toLocal = target->toLocal();
  m00_ = toLocal.at(0, 0), m01_ = toLocal.at(0, 1);
  m10_ = toLocal.at(1, 0), m11_ = toLocal.at(1, 1);
  rect = target->rect();
  // With a pivot of 0 and a width of 100, the middle lies 50 to the right of the pivot.
  offset_ = {(0.5 - target->pivot().x) * rect.width, (0.5 - target->pivot().y) * rect.height};
}

void RectCulling::CullData::Update() {
  Vec3 at = target->position();
  Vec2 middle = Vec2{m00_ * at.x + m01_ * at.y, m10_ * at.x + m11_ * at.y} + offset_;
  rect = Around(middle, rect.width, rect.height);
}

void RectCulling::UpdateTransforms() {
  for (auto& data : list) data.UpdateTransform();
}
void RectCulling::UpdateEnables() {
  for (auto& data : list) data.UpdateEnable();
}
void RectCulling::SetEnableAll(bool value) {
  for (auto& data : list) data.isEnabled = value;
}
void RectCulling::SetEnableAndActivateAll(bool value) {
  for (auto& data : list) data.SetEnableAndActivate(value);
}

void RectCulling::Add(Element element) { list.emplace_back(element); }
RectCulling::CullData* RectCulling::Find(Element element) { return GetAt(IndexOf(element)); }
int RectCulling::IndexOf(Element element) const {
  auto found = std::find_if(list.begin(), list.end(), [&](auto& data) { return data.target == Ref<Object>(element); });
  return found == list.end() ? -1 : int(found - list.begin());
}
// The pointer leads into the vector, so an Add or Clear can make it invalid.
RectCulling::CullData* RectCulling::GetAt(int index) {
  return index >= 0 && index < int(list.size()) ? &list[size_t(index)] : nullptr;
}

Rect RectCulling::CullRect() const {
  if (!cullRectTrans) return {};
  Vec2 size{cullRectTrans->rect().width, cullRectTrans->rect().height}, pivot = cullRectTrans->pivot();
  if (type_ == Fixed) return Around({}, size.x, size.y);
  Vec2 whole = EngineExtension::CalcExpandAspectSize(size);
  // With a pivot of 0.5, a height of 100 and a whole of 140, the middle drops to -20: the
  // rectangle spans -90 to 50 and keeps its upper edge.
  return Around({(0.5 - pivot.x) * (size.x - whole.x), (1 - pivot.y) * (size.y - whole.y)}, whole.x, whole.y);
}

void RectCulling::whenEnabled() {
  Super::whenEnabled();
  UpdateTransforms();
}

void RectCulling::eachFrameLate() {
  Super::eachFrameLate();
  Rect view = CullRect();
  for (size_t i = 0; i < list.size(); ++i) {  // what is switched on may add more
    // The reference isn't used after setActive, which may grow the list and move its entries.
    auto& data = list[i];
    if (!data.isEnabled || !data.target) continue;
    data.Update();
    if (!isScriptable) data.target->setActive(data.rect.overlaps(view));
  }
}

COMPONENT(RectCulling)
