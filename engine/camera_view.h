#pragma once
#include "engine/render.h"

// How a camera turns the world into pixels.
namespace engine {

struct CameraView {
  explicit CameraView(const Camera&);

  Vec3 position;
  Quat rotation;
  Matrix fromWorld;  // x to the right, y up, z away from the camera
  Rect pixels;       // its part of the screen or of its target
  Vec2 half;         // half of what it sees, in world units; perspective: at a distance of 1
  double nearest, farthest;
};

}  // namespace engine
