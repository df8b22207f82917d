#pragma once
#include "ui/managed_component.h"

// The camera of the 2D layers. It shows exactly the design width, whatever the screen. One per app; without it the
// static questions answer 0, false or none.
class _2DSystem : public ManagedComponent {
 public:
  Ref<engine::Camera> camera;
  bool autoResize = false;  // each frame
  int manualWidth = 0, manualHeight = 0;

  static Ref<_2DSystem> instance();
  static Ref<engine::Camera> Camera();
  static bool AutoResize();
  static void SetAutoResize(bool);
  static int ManialWidth();
  static int ManialHeight();
  static bool IsActive();
  static void SetActive(bool);
  static void Resize(int width, int height);

  void DoResize(int width, int height);  // 0: as it was

  void whenCreated() override;
  void eachFrame() override;
  void whenDestroyed() override;
  FIELDS(_2DSystem, ManagedComponent, camera, autoResize, manualWidth, manualHeight)
};

// Keeps as much of a 3D scene in view at the sides as the design screen shows.
class CameraFOV : public Component {
 public:
  Ref<Camera> cam;
  float designTimeVerticalFieldOfView = 26;
  int designTimeWidth = 1136, designTimeHeight = 640;

  void whenFirstFrame() override;
  FIELDS(CameraFOV, Component, cam, designTimeVerticalFieldOfView, designTimeWidth, designTimeHeight)
};

// Looks once a second whether the screen has another size, and announces it on the event bus. One per app.
class ScreenResolutionChecker : public Component {
 public:
  void SetSize();

  void whenEnabled() override;
  FIELDS(ScreenResolutionChecker, Component)

 private:
  Vec2 currentSize_;
  static Task ScreenCheck(Ref<ScreenResolutionChecker>);
};
