/*
 * Switches between prepared variants by index: reference resolutions for a canvas scaler, or whole
 * placements for an object. Both Apply methods return false and change nothing when the index is
 * outside their list. TransformData records an element in Setup and writes the same values back in
 * its own Apply.
 */
#include "ui/screen/multi_applicable.h"

COMPONENT(MultiApplicable)
COMPONENT(MultiResolutionCanvasScaler)
COMPONENT(MultiTransform)

bool MultiResolutionCanvasScaler::TryGetResolution(int index, Vec2& size) const {
  bool isThere = index >= 0 && size_t(index) < resolutions.size();
  // Written in either case, so after a false result the caller holds a zero size.
  size = isThere ? resolutions[size_t(index)] : Vec2{};
  return isThere;
}

bool MultiResolutionCanvasScaler::Apply(int index) {
  Vec2 size;
  if (!canvasScaler || !TryGetResolution(index, size)) return false;
  canvasScaler->reference = size;
  return true;
}

MultiTransform::TransformData::TransformData(Element element) {
  if (element) Setup(element);
}

void MultiTransform::TransformData::Setup(Element e) {
  position = e->localPosition(), scale = e->localScale(), rotation = e->localRotation();
  // From a plain element these aren't recorded, and Apply likewise stops before them.
  if (e->isLayout())
    sizeDelta = e->sizeDelta(), pivot = e->pivot(), anchorMin = e->anchorMin(), anchorMax = e->anchorMax();
}

void MultiTransform::TransformData::Apply(Element e) const {
  e->setLocalPosition(position);
  e->setLocalScale(scale);
  e->setLocalRotation(rotation);
  if (!e->isLayout()) return;
  e->setSizeDelta(sizeDelta);
  e->setPivot(pivot);
  e->setAnchorMin(anchorMin);
  e->setAnchorMax(anchorMax);
}

const MultiTransform::TransformData* MultiTransform::GetTransform(int index) const {
  // Points into the vector, so it holds only until `transforms` is changed.
  return index >= 0 && size_t(index) < transforms.size() ? &transforms[size_t(index)] : nullptr;
}

bool MultiTransform::Apply(int index) {
  auto transform = GetTransform(index);
  if (transform) transform->Apply(object());
  return transform;
}
