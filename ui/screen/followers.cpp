/*
 * Sizes, scales or places objects by the device's screen or by their parent. ScreenFollower
 * listens to the resolution broadcast while it is enabled, and its subclasses compute anew in
 * OnScreenSize. ScreenCover and GrowingContents look in every frame and RotatedObjectFitToParent
 * once a second; these write only when a size has changed. The remaining ones work when enabled or
 * when called.
 */
#include "ui/screen/followers.h"

#include "foundation/event_bus.h"
#include "ui/placement.h"
#include "ui/ports.h"
#include "ui/screen/screen_helper.h"
#include "ui/ui_extension.h"

using ScreenSizes = BroadcastTunnel<std::string, Vec2>;

static Vec2 deviceSize() { return {double(Screen::width()), double(Screen::height())}; }

COMPONENT(ScreenFollower)

void ScreenFollower::whenEnabled() {
  Super::whenEnabled();
  ScreenSizes::Add(EventKeys::ScreenResolution, {this, &ScreenFollower::OnScreenSize});
}
void ScreenFollower::whenDisabled() {
  // The same key, object and method as in whenEnabled; the two calls must be changed together.
  ScreenSizes::Remove(EventKeys::ScreenResolution, {this, &ScreenFollower::OnScreenSize});
  Super::whenDisabled();
}

// --- ResolutionInspection

COMPONENT(ResolutionInspection)

void ResolutionInspection::whenEnabled() {
  Super::whenEnabled();
  // A change of size isn't heard while disabled, so the present size is applied on enabling.
  Inspection(deviceSize());
}

void ResolutionInspection::Inspection(Vec2 size) {
  if (mChangeType == Invalid) return;
  Element own = object();
  Vec2 screen = ScreenHelper::GetScreenPosition(), half = screen * 0.5;
  Vec3 scale = own->localScale();
  // Keeps a mirrored element mirrored under the half-size rules, the only ones that use `half`.
  if (scale.x < 0) half.x = -half.x;
  if (scale.y < 0) half.y = -half.y;

  double ratio = ScreenHelper::GetAspectRatio(size);
  bool isAuto = mChangeType == Auto || mChangeType == HalfSize_Auto;
  // isTall lets the width follow the screen, isWide the height. At exactly 16:9 both hold, and
  // under the rules that aren't automatic neither does.
  bool isTall = isAuto && ratio >= ScreenHelper::RATIO_16V9, isWide = isAuto && ratio <= ScreenHelper::RATIO_16V9;

  bool isLayout = own->isLayout();
  // `to` starts as the present size, so a side that the rule doesn't name is written back as it
  // was.
  Vec2 now = isLayout ? own->sizeDelta() : Vec2{scale.x, scale.y}, to = now;
  switch (mChangeType) {
    case Auto:
      // A layout starts from the design size, so the side that doesn't follow the screen loses any
      // earlier stretch.
      if (isLayout) to = ScreenHelper::BaseSize;
      if (isWide) to.y = screen.y;
      if (isTall) to.x = screen.x;
      break;
    case Fixed_All:
      to = screen;
      break;
    case Fixed_Width:
      to.x = screen.x;
      break;
    case Fixed_Height:
      to.y = screen.y;
      break;
    case HalfSize_Auto:
      // Layout objects keep their size under both half-size rules.
      if (isWide && !isLayout) to.y = half.y;
      if (isTall && !isLayout) to.x = half.x;
      break;
    case HalfSize_Fixed:
      if (!isLayout) to = half;
      break;
    case MaxSize:
      to = ScreenHelper::MaxSize;
      break;
    case Invalid:
      break;
  }
  if (isLayout)
    own->setSizeDelta(to);
  else
    own->setLocalScale({to.x, to.y, scale.z});
}

// --- ScreenCover

COMPONENT(ScreenCover)

void ScreenCover::whenEnabled() {
  Super::whenEnabled();
  Cover();
}

void ScreenCover::Cover() {
  Vec2 screen = deviceSize(), base = ScreenHelper::BaseSize;
  // The braces matter: this form of minmax returns values, while the one with two arguments would
  // return references to temporaries that are gone by the next line.
  auto [fitting, covering] = std::minmax({screen.x / base.x, screen.y / base.y});
  // For a design of 1000 by 500 on a device of 1500 by 500 the ratios are 1.5 and 1, so the size
  // becomes 1500 by 750.
  Vec2 size = base * (covering / fitting);  // canvases show all of the design screen
  if (object()->sizeDelta() != size) object()->setSizeDelta(size);
}

// --- GrowingContents

COMPONENT(GrowingContents)

void GrowingContents::whenEnabled() {
  Super::whenEnabled();
  Fill();
}

void GrowingContents::Fill() {
  Vec2 room = UIExtension::GetSize(object()->parent());
  // exchange stores the new room and returns the old one, so the rest runs only after a change.
  if (room == std::exchange(room_, room)) return;
  // In a room of 600 by 900, a height of 600 gives a scale of 1.5 and a width of 400, which the
  // scale brings back to 600. The height itself is never altered, so later runs start from the
  // same value.
  double height = object()->sizeDelta().y, scale = room.y / height;
  object()->setLocalScale({scale, scale, 1});
  object()->setSizeDelta({room.x / scale, height});
}

// --- ZVSAnchor

COMPONENT(ZVSAnchor)

void ZVSAnchor::whenCreated() {
  Super::whenCreated();
  Excute(deviceSize());
}

void ZVSAnchor::Excute(Vec2) {
  struct Side {
    int x, y;
    bool isBesideNotch = false;
  };
  // Indexed by AnchorPoint, so the order must match the enum in the header. The numbers are
  // multiplied by half the screen.
  static constexpr Side sides[] = {
      {0, 1},
      {-1, 1, true},
      {1, 1, true},
      {-1, 0},
      {0, 0},
      {1, 0},
      {-1, -1},
      {0, -1},
      {1, -1},
  };
  auto& side = sides[anchorPosition];
  Vec2 half = ScreenHelper::GetScreenPosition() * 0.5;
  // Shrunk before the sign is applied, so both upper corners move inwards alike.
  if (side.isBesideNotch) half.x -= Screen::safeArea().x / 2;
  object()->setLocalPosition({side.x * half.x + offset.x, side.y * half.y + offset.y, 0});
}

// --- CanvasPadding

COMPONENT(CanvasPadding)

void CanvasPadding::whenCreated() {
  Super::whenCreated();
  lastOrientation_ = Screen::orientation();
}
void CanvasPadding::whenFirstFrame() {
  Super::whenFirstFrame();
  Check(deviceSize());
}

Rect CanvasPadding::GetSafeArea() const {
  Rect safe = Screen::safeArea();
  // With a screen of 2400 and a safe width of 2300 the inset is 100. A safe x of 100 stays, and in
  // LandscapeRight a safe x of 0 becomes 100; either way the area runs from 100 to 2300.
  double inset = Screen::width() - safe.width;
  double x = Screen::orientation() == Orientation::LandscapeRight ? safe.x + inset : safe.x;
  return {x, 0, safe.width - inset, double(Screen::height())};
}

void CanvasPadding::Check(Vec2 size) {
  Rect safe = GetSafeArea();
  // Anchors are fractions, so `size` must be in pixels like the safe area.
  object()->setAnchorMin({safe.xMin() / size.x, safe.yMin() / size.y});
  object()->setAnchorMax({safe.xMax() / size.x, safe.yMax() / size.y});
}

void CanvasPadding::OrientationCheck() {
  // Compares with the orientation of the last call and stores the new one, so a turn is handled
  // once.
  if (std::exchange(lastOrientation_, Screen::orientation()) != Screen::orientation()) Check(deviceSize());
}

// --- RotatedObjectFitToParent

COMPONENT(RotatedObjectFitToParent)

void RotatedObjectFitToParent::whenEnabled() {
  Super::whenEnabled();
  RotateContentPanel();
  startTask(KeepFitting());
}
void RotatedObjectFitToParent::whenDisabled() {
  // KeepFitting has no end of its own; left running, it would be joined by a second loop at the
  // next enabling.
  stopTasks();
  Super::whenDisabled();
}

Task RotatedObjectFitToParent::KeepFitting() {
  for (;; co_await seconds(1)) FitToScreenSize();
}

void RotatedObjectFitToParent::RotateContentPanel() {
  if (!authored_) authored_ = object()->rotation();  // turned from there each time, not from the last result
  double turn = Screen::orientation() == Orientation::LandscapeRight ? -90 : 90;
  object()->setRotation(Quat::degrees({0, 0, turn}) * *authored_);
}

void RotatedObjectFitToParent::FitToScreenSize() {
  Vec2 room = UIExtension::GetSize(object()->parent()), own = UIExtension::GetSize(object());
  Vec2 change = room - parentSize_;
  // Compares the squared distance, so shifts below 0.00001 are ignored. Only the parent's size is
  // watched, not the panel's own.
  if (change.x * change.x + change.y * change.y < 1e-10) return;
  parentSize_ = room;
  // After a quarter turn the panel's width lies along the parent's height. A panel of 800 by 400
  // in a room of 400 by 1000 gives 1.25 and 1; the smaller keeps it inside.
  double scale = std::min(room.y / own.x, room.x / own.y);
  object()->setLocalScale({scale, scale, scale});
}

// --- TargetImageSizeConvert

COMPONENT(TargetImageSizeConvert)

void TargetImageSizeConvert::ConvertImageSize(Ref<Object> target) {
  if (target) targetTransform = target;
  if (!targetTransform || !convertTransform) return;
  Vec2 size = UIExtension::GetSize(targetTransform);
  double width = size.x * targetTransform->localScale().x + paddingWidthValue;
  // Strictly above the default: with a default of 100 and a padding of 20, a picture 80 wide
  // changes nothing, and one 90 wide gives 110.
  if (widthConvert && width > defaultWidthValue)
    UIExtension::SetWidth(convertTransform, width * convertTransform->localScale().x);
  double height = size.y * targetTransform->localScale().y + paddingHeightValue;
  if (heightConvert && height > defaultHeightValue)
    UIExtension::SetHeight(convertTransform, height * convertTransform->localScale().y);
}

// --- AutoResizer

COMPONENT(AutoResizer)

void AutoResizer::whenEnabled() {
  Super::whenEnabled();
  UpdateScreenSize();
}

void AutoResizer::UpdateScreenSize() {
  if (type_ != Expand || !target) return;
  // Reads the size delta, which the scale doesn't alter, so repeated calls don't build on each
  // other.
  Vec2 scale = EngineExtension::CalcExpandAspectScale(target->sizeDelta());
  target->setLocalScale({scale.x, scale.y, 0});
}
