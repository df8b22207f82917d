#pragma once
#include "engine/graphics.h"

// What the rest of the engine asks of the canvases.
namespace engine {

// The topmost graphic that takes a touch at this pixel. Masks, canvas groups and transparent pixels let touches pass.
Ref<Graphic> graphicAt(Vec2 screen);

const Camera& canvasCamera(const Object&);  // that shows the canvas of this object

// This pixel in the units of an object on a canvas.
Vec2 placeIn(const Object&, Vec2 screen);

// Hidden things stay active and merely stand that far up, or to the right, in their parent.
constexpr double hiddenFrom = 1000000;
bool isMovedAway(const Object&);

}  // namespace engine
