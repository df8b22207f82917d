#pragma once
#include "engine/render.h"

// What the pictures of a card lie on: a slab with round corners, one unit high, with its middle at 0.
class CardBody {
 public:
  CardBody(double width, double thickness, double radius);
  CardBody(const CardBody&) = delete;
  const Shared<Mesh>& mesh() const { return mesh_; }  // as long as this lives

 private:
  std::vector<Vec3f> places_, normals_;
  std::vector<uint32_t> indices_;
  Shared<Mesh> mesh_ = std::make_shared<Mesh>();
};
