/*
 * Fits cameras to the screen's shape and reports changes of its size. The static functions of
 * _2DSystem forward to the instance created last, which sets its camera's size on creation, on
 * Resize and, with autoResize, each frame. CameraFOV adjusts a 3D camera once, on its first frame,
 * using the screen type from ScreenHelper. ScreenResolutionChecker runs a coroutine that compares
 * sizes and notifies the event bus.
 */
#include "ui/screen/two_d_system.h"

#include "foundation/event_bus.h"
#include "foundation/task_manager.h"
#include "ui/screen/screen_helper.h"

// --- _2DSystem

COMPONENT(_2DSystem)

static Ref<_2DSystem> latest;

Ref<_2DSystem> _2DSystem::instance() { return latest; }
Ref<Camera> _2DSystem::Camera() { return latest ? latest->camera : nullptr; }
bool _2DSystem::AutoResize() { return latest && latest->autoResize; }
void _2DSystem::SetAutoResize(bool yes) {
  if (latest) latest->autoResize = yes;
}
int _2DSystem::ManialWidth() { return latest ? latest->manualWidth : 0; }
int _2DSystem::ManialHeight() { return latest ? latest->manualHeight : 0; }
bool _2DSystem::IsActive() { return latest && latest->IsActivate(); }
void _2DSystem::SetActive(bool yes) {
  if (latest) latest->object()->setActive(yes);
}
void _2DSystem::Resize(int width, int height) {
  if (latest) latest->DoResize(width, height);
}

void _2DSystem::DoResize(int width, int height) {
  if (width) manualWidth = width;
  if (height) manualHeight = height;
  // New sizes are stored even when there is no camera yet. With a width of 1136 on 2160 x 1080,
  // the camera's size becomes 0.5 * 1136 * 1080 / 2160 = 284.
  if (!camera || !manualWidth || !manualHeight) return;
  // Half the screen's height, in units of which the design width fills the screen's width.
  camera->size = 0.5 * manualWidth * Screen::height() / Screen::width();
}

void _2DSystem::whenCreated() {
  Super::whenCreated();
  latest = this;
  DoResize(manualWidth, manualHeight);
}
void _2DSystem::eachFrame() {
  Super::eachFrame();
  if (autoResize) DoResize(manualWidth, manualHeight);
}
void _2DSystem::whenDestroyed() {
  // An older instance that goes away must not clear a newer one that has taken its place.
  if (latest == this) latest = nullptr;
  Super::whenDestroyed();
}

// --- CameraFOV

COMPONENT(CameraFOV)

static double fieldOfViewFactor() {
  switch (ScreenHelper::GetScreenRatio()) {
    case ScreenHelper::ratio_3v2:
    case ScreenHelper::ratio_4v3:
      return 0.7;
    case ScreenHelper::ratio_16v10:
    case ScreenHelper::ratio_16v9:
      return 1;
    case ScreenHelper::ratio_18v9:
    case ScreenHelper::ratio_18_5v9:
      return 1.05;
    // Takes in both 19:9 types and the unknown screens.
    default:
      return 1.1;
  }
}

void CameraFOV::whenFirstFrame() {
  Super::whenFirstFrame();
  // At exactly the design size the camera keeps the field of view it has, without any factor.
  if (Screen::width() == designTimeWidth && Screen::height() == designTimeHeight) return;
  constexpr double degree = std::numbers::pi / 180;
  // tan of half the horizontal field of view of the design, and from it the vertical one of this screen.
  double across = double(designTimeWidth) / designTimeHeight * std::tan(designTimeVerticalFieldOfView * degree / 2);
  // With the default fields on 2160 x 1080, across is 1.775 * tan(13°) = 0.410, up is 1.05 * 0.410
  // / 2 = 0.215, and the field of view about 24.3 degrees.
  double up = fieldOfViewFactor() * across / (double(Screen::width()) / Screen::height());
  cam->fieldOfView = 2 * std::atan(up) / degree;
}

// --- ScreenResolutionChecker

COMPONENT(ScreenResolutionChecker)

void ScreenResolutionChecker::SetSize() { currentSize_ = {double(Screen::width()), double(Screen::height())}; }

void ScreenResolutionChecker::whenEnabled() {
  Super::whenEnabled();
  // Taken before the task starts, so that the initial size isn't announced as a change.
  SetSize();
  CoroutineTaskManager::AddTask(ScreenCheck(this));
}

Task ScreenResolutionChecker::ScreenCheck(Ref<ScreenResolutionChecker> self) {
  // The reference is tested again after each wait, which ends the loop once the component is gone.
  for (; self; co_await seconds(1)) {
    Vec2 before = self->currentSize_;
    self->SetSize();
    if (self->currentSize_ != before)
      BroadcastTunnel<std::string, Vec2>::Notify(EventKeys::ScreenResolution, self->currentSize_);
  }
}
