/*
 * Keeps local values in each object's node and works out world matrix and rectangle only when
 * asked. Setters go through change(), which has Core::moved() mark the object and all below it as
 * out of date; readers go through placed(), which brings the parent up to date first. Layout
 * objects store an offset from an anchor point instead of a plain x and y, so their place also
 * follows the parent's rectangle.
 */
#include "engine/core.h"

// Where objects are: in their parent, in the world, and on a canvas.
namespace engine {

namespace {

constexpr Vec2 reference{1136, 640};

Vec2 times(Vec2 a, Vec2 b) { return {a.x * b.x, a.y * b.y}; }
Vec2 sizeOf(const Rect& r) { return {r.width, r.height}; }
// The conjugate, which is the inverse only for a quaternion of length 1.
Quat inverse(Quat q) { return {-q.x, -q.y, -q.z, q.w}; }

const Object* layoutAbove(const Object& o) {
  auto above = o.parent().get();
  return above && above->isLayout() ? above : nullptr;
}

Rect areaAround(const Object& o) {  // what its anchors refer to
  auto above = layoutAbove(o);
  return above ? above->rect() : Core::screenCanvas();
}

Vec2 anchorPoint(const Object& o) {  // from where its anchored position counts
  auto& n = Core::node(o);
  if (n.canvas) return {};
  Rect area = areaAround(o);
  // The pivot picks a point between the anchors: with anchors 0 and 1 and pivot 0.5 the share is
  // 0.5, and in an area from -100 to 100 that is 0.
  Vec2 share = n.anchorMin + times(n.anchorMax - n.anchorMin, n.pivot);
  return Vec2{area.x, area.y} + times(sizeOf(area), share);
}

// From what its local values mean to the world.
Matrix placeBelow(const Object& o) {
  auto above = o.parent().get();
  Matrix m = above ? above->toWorld() : Matrix::identity();
  // Only the outermost layout object, if no canvas itself, takes the screen canvas's scale here;
  // those below inherit it through their parent's matrix.
  if (!o.isLayout() || Core::node(o).canvas || layoutAbove(o)) return m;
  double scale = Core::screenCanvasScale();
  return scale == 1 ? m : m * Matrix::placed({}, {}, {scale, scale, scale});
}

const auto& placed(const Object& o) {  // its node, with the computed part up to date
  auto& n = Core::node(o);
  if (n.placed) return n;
  n.toWorld = placeBelow(o) * Matrix::placed(o.localPosition(), n.rotation, n.scale);
  Vec2 size = n.sizeDelta;
  // The size adds to the span between the anchors: anchors 0 and 1 in a parent 200 wide, with a
  // sizeDelta of -20, give 180.
  if (!n.canvas) size = size + times(n.anchorMax - n.anchorMin, sizeOf(areaAround(o)));
  n.rect = n.layout ? Rect{-n.pivot.x * size.x, -n.pivot.y * size.y, size.x, size.y} : Rect{};
  n.placed = true;
  // The inverse is left until toLocal() asks for it.
  n.hasToLocal = false;
  return n;
}

template <class T>
void change(Object& o, T& value, const T& to) {
  // An equal value leaves the whole subtree's computed places valid.
  if (value == to) return;
  value = to;
  Core::moved(o);
}
void changeLayout(Object& o, Vec2& value, Vec2 to) {
  if (o.isLayout()) change(o, value, to);
}

}  // namespace

void Core::moved(Object& o) {
  auto& n = node(o);
  // Whatever is below an outdated object is outdated too, since placed() computes parents first.
  // So the walk can stop here.
  if (!n.placed) return;
  n.placed = false;
  for (auto& child : n.children) moved(*child);
}

Rect Core::screenCanvas() {
  // The canvas covers at least the reference size and grows along one side to match the screen's
  // shape: 1280 x 960 gives 1136 x 852, and 2000 x 1000 gives 1280 x 640. Without a screen height
  // it keeps the reference shape.
  double shape = Screen::height() > 0 ? double(Screen::width()) / Screen::height() : reference.x / reference.y;
  Vec2 size{std::max(reference.x, reference.y * shape), std::max(reference.y, reference.x / shape)};
  return {-size.x / 2, -size.y / 2, size.x, size.y};
}
// Makes the canvas 640 units high in the world, whatever its own height.
double Core::screenCanvasScale() { return reference.y / screenCanvas().height; }

void Core::setCanvas(Object& o, Vec2 size, double scale) {
  auto& n = node(o);
  if (!n.canvas) {
    n.canvas = n.layout = true;
    moved(o);
  }
  change(o, n.sizeDelta, size);
  change(o, n.scale, Vec3(scale, scale, scale));
}

Vec3 Object::localPosition() const {
  if (!node_->layout) return node_->position;
  Vec2 p = anchorPoint(*this) + node_->anchored;
  return {p.x, p.y, node_->position.z};
}
void Object::setLocalPosition(Vec3 p) {
  if (!node_->layout) return change(*this, node_->position, p);
  // Undoes the sum in localPosition(); depth has no anchor and is stored as it is.
  change(*this, node_->anchored, Vec2{p.x, p.y} - anchorPoint(*this));
  change(*this, node_->position.z, p.z);
}
Vec3 Object::localScale() const { return node_->scale; }
void Object::setLocalScale(Vec3 scale) { change(*this, node_->scale, scale); }
Quat Object::localRotation() const { return node_->rotation; }
void Object::setLocalRotation(Quat rotation) { change(*this, node_->rotation, rotation); }

Vec3 Object::position() const { return toWorld().point({}); }
void Object::setPosition(Vec3 p) { setLocalPosition(placeBelow(*this).inverse().point(p)); }
Quat Object::rotation() const {
  auto above = node_->parent.get();
  return above ? above->rotation() * node_->rotation : node_->rotation;
}
void Object::setRotation(Quat rotation) {
  auto above = node_->parent.get();
  // Solves above * local = rotation for the local part.
  setLocalRotation(above ? inverse(above->rotation()) * rotation : rotation);
}

const Matrix& Object::toWorld() const { return placed(*this).toWorld; }
const Matrix& Object::toLocal() const {
  auto& n = placed(*this);
  if (!n.hasToLocal) {
    node_->toLocal = n.toWorld.inverse();
    node_->hasToLocal = true;
  }
  return n.toLocal;
}

// Stays where it is while its parent changes.
void Core::keepPlace(Object& o, const Matrix& world, Quat rotation) {
  o.setPosition(world.point({}));
  o.setRotation(rotation);
  Matrix local = placeBelow(o).inverse() * world;
  // Rotation must be set by now: turned back by it, each axis lies along itself again and its
  // length is the scale. An x axis that arrives as (0, 2, 0) under a quarter turn about z becomes
  // (2, 0, 0), scale 2. Any skew is dropped.
  Quat back = inverse(o.localRotation());
  o.setLocalScale({(back * local.direction({1, 0, 0})).x, (back * local.direction({0, 1, 0})).y,
                   (back * local.direction({0, 0, 1})).z});
}

bool Object::isLayout() const { return node_->layout; }
Vec2 Object::anchorMin() const { return node_->layout ? node_->anchorMin : Vec2(); }
void Object::setAnchorMin(Vec2 v) { changeLayout(*this, node_->anchorMin, v); }
Vec2 Object::anchorMax() const { return node_->layout ? node_->anchorMax : Vec2(); }
void Object::setAnchorMax(Vec2 v) { changeLayout(*this, node_->anchorMax, v); }
Vec2 Object::pivot() const { return node_->layout ? node_->pivot : Vec2(); }
void Object::setPivot(Vec2 v) { changeLayout(*this, node_->pivot, v); }
Vec2 Object::sizeDelta() const { return node_->layout ? node_->sizeDelta : Vec2(); }
void Object::setSizeDelta(Vec2 v) { changeLayout(*this, node_->sizeDelta, v); }
Vec2 Object::anchoredPosition() const { return node_->layout ? node_->anchored : Vec2(); }
void Object::setAnchoredPosition(Vec2 v) { changeLayout(*this, node_->anchored, v); }

Vec2 Object::offsetMin() const { return anchoredPosition() - times(sizeDelta(), pivot()); }
void Object::setOffsetMin(Vec2 v) {
  // Moves one corner and keeps the other. With position 0, size 100 and pivot 0.5 the corners are
  // -50 and 50; setting -30 gives by = 20, size 80, position 10, so the upper corner stays at 50.
  Vec2 by = v - offsetMin();
  setSizeDelta(sizeDelta() - by);
  setAnchoredPosition(anchoredPosition() + by - times(by, pivot()));
}
Vec2 Object::offsetMax() const { return offsetMin() + sizeDelta(); }
void Object::setOffsetMax(Vec2 v) {
  // Taken before the setters below, which change what offsetMax() returns.
  Vec2 by = v - offsetMax();
  setSizeDelta(sizeDelta() + by);
  setAnchoredPosition(anchoredPosition() + times(by, pivot()));
}

Rect Object::rect() const { return placed(*this).rect; }

}  // namespace engine
