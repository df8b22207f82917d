/*
 * Scales, multiplies or replaces chosen parts of vectors and of an element's scale, position,
 * anchored position and size delta. The Multiply helpers funnel into one vector form per property,
 * with 1 as the factor of an unnamed axis. They read the present value and write the product back,
 * so repeated calls add up. Apart from SetSize, SetWidth and SetHeight, the functions need an
 * element that exists.
 */
#pragma once
#include "ui/engine_extension.h"

// Places and sizes, part by part: what a name doesn't mention stays as it is.
namespace EngineExtension {

// --- Vectors.
inline Vec2 ScaleXY(Vec2 v, double x, double y) { return {v.x * x, v.y * y}; }
// A factor of 1 keeps an axis: {3, 4} with an x of 2 becomes {6, 4}.
inline Vec2 ScaleX(Vec2 v, double x) { return ScaleXY(v, x, 1); }
inline Vec2 ScaleY(Vec2 v, double y) { return ScaleXY(v, 1, y); }
inline Vec3 ScaleXYZ(Vec3 v, double x, double y, double z) { return {v.x * x, v.y * y, v.z * z}; }
// The type of the first argument picks between this and the Vec2 form; here z is carried through
// unchanged.
inline Vec3 ScaleXY(Vec3 v, double x, double y) { return ScaleXYZ(v, x, y, 1); }
inline Vec3 ScaleYZ(Vec3 v, double y, double z) { return ScaleXYZ(v, 1, y, z); }
inline Vec3 ScaleXZ(Vec3 v, double x, double z) { return ScaleXYZ(v, x, 1, z); }
inline Vec3 ScaleX(Vec3 v, double x) { return ScaleXYZ(v, x, 1, 1); }
inline Vec3 ScaleY(Vec3 v, double y) { return ScaleXYZ(v, 1, y, 1); }
inline Vec3 ScaleZ(Vec3 v, double z) { return ScaleXYZ(v, 1, 1, z); }

// Works on the scale that is there: two calls with 2 turn a scale of 1 into 4, and a mirrored axis
// stays mirrored under a positive factor.
inline void MultiplyLocalScale(Element e, Vec3 by) { e->setLocalScale(ScaleXYZ(e->localScale(), by.x, by.y, by.z)); }
// Three braced numbers can't become a double, so this reaches the Vec3 overload and not itself.
inline void MultiplyLocalScale(Element e, double by) { MultiplyLocalScale(e, {by, by, by}); }
inline void MultiplyLocalScaleX(Element e, double x) { MultiplyLocalScale(e, {x, 1, 1}); }
inline void MultiplyLocalScaleY(Element e, double y) { MultiplyLocalScale(e, {1, y, 1}); }
inline void MultiplyLocalScaleZ(Element e, double z) { MultiplyLocalScale(e, {1, 1, z}); }
inline void MultiplyLocalScaleXY(Element e, double x, double y) { MultiplyLocalScale(e, {x, y, 1}); }
inline void MultiplyLocalScaleYZ(Element e, double y, double z) { MultiplyLocalScale(e, {1, y, z}); }
inline void MultiplyLocalScaleXZ(Element e, double x, double z) { MultiplyLocalScale(e, {x, 1, z}); }

// Multiplies the distance from the parent's origin, so an element standing there doesn't move. It
// uses the local position for layout objects too, unlike SetLocalPositionXY.
inline void MultiplyLocalPosition(Element e, Vec3 by) {
  e->setLocalPosition(ScaleXYZ(e->localPosition(), by.x, by.y, by.z));
}
inline void MultiplyLocalPosition(Element e, double by) { MultiplyLocalPosition(e, {by, by, by}); }
inline void MultiplyLocalPositionX(Element e, double x) { MultiplyLocalPosition(e, {x, 1, 1}); }
inline void MultiplyLocalPositionY(Element e, double y) { MultiplyLocalPosition(e, {1, y, 1}); }
inline void MultiplyLocalPositionZ(Element e, double z) { MultiplyLocalPosition(e, {1, 1, z}); }
inline void MultiplyLocalPositionXY(Element e, double x, double y) { MultiplyLocalPosition(e, {x, y, 1}); }
inline void MultiplyLocalPositionYZ(Element e, double y, double z) { MultiplyLocalPosition(e, {1, y, z}); }
inline void MultiplyLocalPositionXZ(Element e, double x, double z) { MultiplyLocalPosition(e, {x, 1, z}); }

// Measured from the world's origin, not the parent's: {10, 0, 0} by 2 goes to {20, 0, 0} wherever
// the parent stands.
inline void MultiplyWorldPosition(Element e, Vec3 by) { e->setPosition(ScaleXYZ(e->position(), by.x, by.y, by.z)); }
inline void MultiplyWorldPosition(Element e, double by) { MultiplyWorldPosition(e, {by, by, by}); }
inline void MultiplyWorldPositionX(Element e, double x) { MultiplyWorldPosition(e, {x, 1, 1}); }
inline void MultiplyWorldPositionY(Element e, double y) { MultiplyWorldPosition(e, {1, y, 1}); }
inline void MultiplyWorldPositionZ(Element e, double z) { MultiplyWorldPosition(e, {1, 1, z}); }
inline void MultiplyWorldPositionXY(Element e, double x, double y) { MultiplyWorldPosition(e, {x, y, 1}); }
inline void MultiplyWorldPositionYZ(Element e, double y, double z) { MultiplyWorldPosition(e, {1, y, z}); }
inline void MultiplyWorldPositionXZ(Element e, double x, double z) { MultiplyWorldPosition(e, {x, 1, z}); }

// The kept coordinates are read before the single write, so the element makes one move and not one
// per axis.
inline void SetWorldPositionX(Element e, double x) { e->setPosition({x, e->position().y, e->position().z}); }
inline void SetWorldPositionY(Element e, double y) { e->setPosition({e->position().x, y, e->position().z}); }
inline void SetWorldPositionZ(Element e, double z) { e->setPosition({e->position().x, e->position().y, z}); }
inline void SetWorldPositionXY(Element e, double x, double y) { e->setPosition({x, y, e->position().z}); }
inline void SetWorldPositionYZ(Element e, double y, double z) { e->setPosition({e->position().x, y, z}); }
inline void SetWorldPositionXZ(Element e, double x, double z) { e->setPosition({x, e->position().y, z}); }

// Writes the anchored position without asking isLayout(); SetLocalPositionXY is the one that
// chooses.
inline void SetAnchoredPositionXY(Element e, double x, double y) { e->setAnchoredPosition({x, y}); }
inline void SetAnchoredPositionX(Element e, double x) { e->setAnchoredPosition({x, e->anchoredPosition().y}); }
inline void SetAnchoredPositionY(Element e, double y) { e->setAnchoredPosition({e->anchoredPosition().x, y}); }
// A size delta of {100, 50} with a width of 80 becomes {80, 50}.
inline void SetSizeDeltaWidth(Element e, double width) { e->setSizeDelta({width, e->sizeDelta().y}); }
inline void SetSizeDeltaHeight(Element e, double height) { e->setSizeDelta({e->sizeDelta().x, height}); }

// Of a layout object x and y are those of its anchored position.
void SetLocalPositionXY(Element, double x, double y);
void SetLocalPositionX(Element, double x);
void SetLocalPositionY(Element, double y);
// Depth goes through the local position even for a layout object, as the anchored position has no
// z. SetLocalPositionYZ and SetLocalPositionXZ therefore write two different properties there.
inline void SetLocalPositionZ(Element e, double z) {
  e->setLocalPosition({e->localPosition().x, e->localPosition().y, z});
}
void SetLocalPositionYZ(Element, double y, double z);
void SetLocalPositionXZ(Element, double x, double z);

// The local scale, with a z of 0: for pictures whose mesh is one unit large. Nothing happens without an element.
void SetSize(Element, Vec2 size);
// Goes through SetSize, so z becomes 0 whatever it was, and a later MultiplyLocalScale can't bring
// it back.
void SetWidth(Element, double width);
void SetHeight(Element, double height);

}  // namespace EngineExtension
