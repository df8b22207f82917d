#pragma once
#include "ui/managed_component.h"

// What lies on layouts so that an element follows the device's screen.

// Hears of a new screen size, in pixels, while it is enabled.
class ScreenFollower : public Component {
 public:
  virtual void OnScreenSize(Vec2 size) = 0;

  void whenEnabled() override;
  void whenDisabled() override;
  FIELDS(ScreenFollower, Component)
};

// Takes the size of the screen, as its rule says. A plain element of one unit is scaled to it.
class ResolutionInspection : public ScreenFollower {
 public:
  enum ChangeType : int { Invalid, Auto, Fixed_All, Fixed_Width, Fixed_Height, HalfSize_Auto, HalfSize_Fixed, MaxSize };
  ChangeType mChangeType = Invalid;

  void Inspection(Vec2 size);
  void OnScreenSize(Vec2 size) override { Inspection(size); }

  void whenEnabled() override;
  FIELDS(ResolutionInspection, ScreenFollower, mChangeType)
};

// Covers the screen, in the proportions of the design screen: a picture behind everything keeps its shape. A growing
// window would show its edges until the followers hear of the new size, so it looks in each frame.
class ScreenCover : public Component {
 public:
  void Cover();

  void whenEnabled() override;
  void eachFrame() override { Cover(); }
  FIELDS(ScreenCover, Component)
};

// Contents as high as their parent: they keep the height of their layout and are scaled. So on a high screen they are
// larger and have less width for themselves.
class GrowingContents : public Component {
 public:
  void whenEnabled() override;
  void eachFrameLate() override { Fill(); }
  FIELDS(GrowingContents, Component)

 private:
  Vec2 room_;
  void Fill();
};

// Stands at an edge or in a corner of the screen.
class ZVSAnchor : public ScreenFollower {
 public:
  enum AnchorPoint : int { Top, Top_Left, Top_Right, Left, Center, Right, Bottom_Left, Bottom, Bottom_Right };
  AnchorPoint anchorPosition = Center;
  Vec2 offset;

  void Excute(Vec2 size);
  void OnScreenSize(Vec2 size) override { Excute(size); }

  void whenCreated() override;
  FIELDS(ZVSAnchor, ScreenFollower, anchorPosition, offset)
};

// Keeps a canvas out of the notch, with the same margin on both sides.
class CanvasPadding : public ScreenFollower {
 public:
  void Check(Vec2 size);
  void OnScreenSize(Vec2 size) override { Check(size); }
  Rect GetSafeArea() const;  // pixels
  void OrientationCheck();

  void whenCreated() override;
  void whenFirstFrame() override;
  FIELDS(CanvasPadding, ScreenFollower)

 private:
  Orientation lastOrientation_ = Orientation::LandscapeLeft;
};

// A panel turned by 90 degrees that fills its parent.
class RotatedObjectFitToParent : public Component {
 public:
  void RotateContentPanel();
  void FitToScreenSize();

  void whenEnabled() override;
  void whenDisabled() override;
  FIELDS(RotatedObjectFitToParent, Component)

 private:
  std::optional<Quat> authored_;
  Vec2 parentSize_;
  Task KeepFitting();
};

// Lets a frame grow around a picture that was loaded. It never gets smaller than the default values.
class TargetImageSizeConvert : public Component {
 public:
  Ref<Object> targetTransform, convertTransform;
  bool widthConvert = false, heightConvert = false;
  int paddingWidthValue = 0, paddingHeightValue = 0, defaultWidthValue = 0, defaultHeightValue = 0;

  void ConvertImageSize(Ref<Object> target);  // none: the one from before
  FIELDS(TargetImageSizeConvert, Component, targetTransform, convertTransform, widthConvert, heightConvert,
         paddingWidthValue, paddingHeightValue, defaultWidthValue, defaultHeightValue, ConvertImageSize)
};

// Scales a background so that it covers the screen.
class AutoResizer : public ManagedComponent {
 public:
  enum TYPE : int { Expand };
  TYPE type_ = Expand;  // `type` in layouts
  Ref<Object> target;
  Ref<BoxCollider> collider;

  void UpdateScreenSize();

  void whenEnabled() override;
  FIELDS(AutoResizer, ManagedComponent, type_, target, collider)
};
