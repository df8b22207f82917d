#pragma once
#include "ar/tracking/match.h"

// Where a flat thing lies before the camera: x to the right, y up, z away from it. Its own x runs along its lower edge,
// y along its left one, and what stands out of it has a negative z.
struct Pose {
  Vec3 position;  // of its middle
  Quat rotation;
};

// Of the camera's frames, by its outline there.
std::optional<Pose> PoseOf(const Matching::Outline&, Vec2 size);
Matching::Outline OutlineOf(const Pose&, Vec2 size);
Pose Between(const Pose&, const Pose&);  // half way
