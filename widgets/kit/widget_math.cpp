/*
 * Converts rectangles between pixels and texture coordinates, and measures objects and widgets in
 * the scene. A Rect holds a corner and a size, so the functions compute edges and FromEdges turns
 * these back into one.
 */
#include "widgets/kit/widget_math.h"

#include "widgets/ui_widget.h"

Rect FromEdges(double xMin, double yMin, double xMax, double yMax) { return {xMin, yMin, xMax - xMin, yMax - yMin}; }

Rect AddEdges(const Rect& r, const Rect& offsets) {
  return FromEdges(r.xMin() + offsets.xMin(), r.yMin() + offsets.yMin(), r.xMax() + offsets.xMax(),
                   r.yMax() + offsets.yMax());
}

Rect ToTexCoords(const Rect& r, int width, int height) {
  if (width == 0 || height == 0) return r;
  // The vertical axis flips, so the two edges swap: with a height of 100, pixels 10 to 30 become
  // 0.7 to 0.9.
  return FromEdges(r.xMin() / width, 1 - r.yMax() / height, r.xMax() / width, 1 - r.yMin() / height);
}

Rect ToPixels(const Rect& r, int width, int height, bool round) {
  if (width == 0 || height == 0) return r;
  std::array edges{r.xMin() * width, (1 - r.yMax()) * height, r.xMax() * width, (1 - r.yMin()) * height};
  // Rounding the edges and not the size lets rectangles that share an edge still share it.
  if (round)
    for (auto& edge : edges) edge = roundEven(edge);
  return FromEdges(edges[0], edges[1], edges[2], edges[3]);
}

Vec3 WorldScale(const Object& object) {
  // The conjugate undoes the turn of a unit quaternion, which leaves each axis with its scale.
  Quat turned = object.rotation(), back{-turned.x, -turned.y, -turned.z, turned.w};
  auto& place = object.toWorld();
  return {(back * place.direction({1, 0, 0})).x, (back * place.direction({0, 1, 0})).y,
          (back * place.direction({0, 0, 1})).z};
}

void Enclose(std::optional<Rect>& bounds, Vec3 p) {
  // Beginning at the first point keeps the origin out of the bounds.
  if (!bounds) bounds = Rect{p.x, p.y, 0, 0};
  bounds = FromEdges(std::min(bounds->xMin(), p.x), std::min(bounds->yMin(), p.y), std::max(bounds->xMax(), p.x),
                     std::max(bounds->yMax(), p.y));
}

Rect RelativeWidgetBounds(Ref<Object> root, Ref<Object> child) {
  std::optional<Rect> bounds;
  for (auto& widget : child->allInChildren<UIWidget>())
    if (widget->Visible())
      for (Vec3 corner : widget->WorldCorners()) Enclose(bounds, root->toLocal().point(corner));
  return bounds.value_or(Rect());
}
