#pragma once
#include "foundation/types.h"

// Rectangles of the widgets.

// From pixels, counted from a texture's upper left corner, to texture coordinates, counted from its lower left one, and
// back. A texture without size leaves the rectangle as it is.
Rect ToTexCoords(const Rect& pixels, int width, int height);
Rect ToPixels(const Rect& texCoords, int width, int height, bool round);

Rect FromEdges(double xMin, double yMin, double xMax, double yMax);
Rect AddEdges(const Rect&, const Rect& offsets);  // edge by edge

Vec3 WorldScale(const Object&);  // how large its unit is in the world

void Enclose(std::optional<Rect>& bounds, Vec3 point);  // grows, or begins, with the point

// What encloses all active widgets on the object and below it, in the space of `root`. Empty without widgets.
Rect RelativeWidgetBounds(Ref<Object> root, Ref<Object> child);
inline Rect RelativeWidgetBounds(Ref<Object> root) { return RelativeWidgetBounds(root, root); }
