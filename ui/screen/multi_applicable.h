#pragma once
#include "ui/managed_component.h"

// Switches an element among authored layouts, by number.
class MultiApplicable : public ManagedComponent {
 public:
  virtual bool Apply(int index) = 0;  // false when there is none of that number
  FIELDS(MultiApplicable, ManagedComponent)
};

class MultiResolutionCanvasScaler : public MultiApplicable {
 public:
  Ref<Canvas> canvasScaler;
  std::vector<Vec2> resolutions;

  bool TryGetResolution(int index, Vec2& size) const;
  bool Apply(int index) override;
  FIELDS(MultiResolutionCanvasScaler, MultiApplicable, canvasScaler, resolutions)
};

class MultiTransform : public MultiApplicable {
 public:
  struct TransformData {
    Vec3 position, scale{1, 1, 1};
    Quat rotation;
    Vec2 sizeDelta, pivot{0.5, 0.5}, anchorMin, anchorMax;

    TransformData() = default;
    explicit TransformData(Element);  // none: as above
    void Setup(Element);
    void Identity() { *this = {}; }
    void Apply(Element) const;
    GROUP_FIELDS(TransformData, position, scale, rotation, sizeDelta, pivot, anchorMin, anchorMax)
  };
  std::vector<TransformData> transforms;

  const TransformData* GetTransform(int index) const;  // null when there is none of that number
  bool Apply(int index) override;
  FIELDS(MultiTransform, MultiApplicable, transforms)
};
