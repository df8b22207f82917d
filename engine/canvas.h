#pragma once
#include "engine/graphics.h"

// What the event system and the frame loop ask of the canvases.
namespace engine {

// The topmost graphic that takes a touch at this pixel. Masks, canvas groups and transparent pixels let touches pass.
Ref<Graphic> graphicAt(Vec2 screen);

}  // namespace engine
