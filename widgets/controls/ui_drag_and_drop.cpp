/*
 * Moves an object by touch and keeps it inside a bounds rectangle. OnPress begins and ends a drag,
 * OnDrag adds the movement to the present place, and SetWorldPosition works out the target's
 * rectangle, pushes it inside and lets PlaceCenter write it back on the axes in use. Positions
 * belong to pivots, so whenFirstFrame takes these from the widgets before it first clamps.
 * UIDragAndDropContents passes touches on a child to the same two handlers.
 */
#include "widgets/controls/ui_drag_and_drop.h"

#include "widgets/kit/widget_math.h"
#include "widgets/ui_camera.h"
#include "widgets/widget_position.h"

COMPONENT(UIDragAndDrop)
COMPONENT(UIDragAndDropContents)

namespace {

Vec2 Flat(Vec3 p) { return {p.x, p.y}; }

// From the middle to the pivot, in shares of the size.
Vec2 PivotFromCenter(UIWidget::Pivot pivot) { return {pivot % 3 / 2.0 - 0.5, 0.5 - pivot / 3 / 2.0}; }

}  // namespace

// --- Rectangles.

Vec2 UIDragAndDrop::PivotPosToCenterPos(Vec2 pos, Vec2 size, UIWidget::Pivot pivot) {
  // Pivot 0 has the share {-0.5, 0.5}: at (0, 0) with size 100 by 40 the centre is (50, -20).
  Vec2 share = PivotFromCenter(pivot);
  return {pos.x - share.x * size.x, pos.y - share.y * size.y};
}
Vec2 UIDragAndDrop::CenterPosToPivotPos(Vec2 cenPos, Vec2 size, UIWidget::Pivot pivot) {
  Vec2 share = PivotFromCenter(pivot);
  return {cenPos.x + share.x * size.x, cenPos.y + share.y * size.y};
}
Rect UIDragAndDrop::MakeCenterRect(Vec2 pos, Vec2 size, UIWidget::Pivot pivot) {
  Vec2 center = PivotPosToCenterPos(pos, size, pivot);
  return {center.x - size.x / 2, center.y - size.y / 2, size.x, size.y};
}

Vec2 UIDragAndDrop::TargetSize() const { return Flat(WorldScale(*Moving())); }
Rect UIDragAndDrop::TargetRect() const { return CalcTargetRect(Flat(Moving()->position())); }
Rect UIDragAndDrop::CalcTargetRect(Vec2 worldPos) const { return MakeCenterRect(worldPos, TargetSize(), TargetPivot); }
Rect UIDragAndDrop::BoundsRect() const {
  if (Bounds) return MakeCenterRect(Flat(Bounds->position()), Flat(WorldScale(*Bounds)), BoundsPivot);
  // Without a bounds object it is a rectangle 2 high around the origin. With an aspect ratio of
  // 1.5, x runs from -1.5 to 1.5.
  return MakeCenterRect({}, {2 * WidgetPosition::AspectRatio, 2}, UIWidget::Center);
}

// --- Its place.

void UIDragAndDrop::PlaceCenter(Vec2 center) {
  Vec2 pos = CenterPosToPivotPos(center, TargetSize(), TargetPivot);
  Vec3 now = Moving()->position();
  Moving()->setPosition({UseX ? pos.x : now.x, UseY ? pos.y : now.y, now.z});
}

void UIDragAndDrop::SetWorldPosition(Vec2 worldPos) {
  Rect target = CalcTargetRect(worldPos), bounds = BoundsRect();
  auto inside = [](double at, double size, double least, double most) {
    return std::max(least, std::min(at, most - size));  // what is larger than the bounds begins where they begin
  };
  // With size 2 in bounds from 0 to 10, a left edge of 9 becomes 8.
  target.x = inside(target.x, target.width, bounds.xMin(), bounds.xMax());
  target.y = inside(target.y, target.height, bounds.yMin(), bounds.yMax());
  PlaceCenter(target.center());
}

void UIDragAndDrop::SetPosition(Vec2 pos) {
  SetWorldPosition(WidgetPosition::ConvertWidgetLocalPosToWorldPos(WidgetPosition::GamePosToWidgetLocalPos(pos)));
}

Vec2 UIDragAndDrop::NormalizedPos() const {
  Rect target = TargetRect(), bounds = BoundsRect();
  // A target as large as its bounds has no room to move; 0 avoids the division by zero.
  auto share = [](double moved, double room) { return room == 0 ? 0 : moved / room; };
  return {UseX ? share(target.x - bounds.x, bounds.width - target.width) : 0,
          UseY ? share(target.y - bounds.y, bounds.height - target.height) : 0};
}

void UIDragAndDrop::SetNormalizedPos(Vec2 share) {
  Rect bounds = BoundsRect();
  Vec2 size = TargetSize();
  // Undoes NormalizedPos: with bounds from 0 to 10, size 2 and share 0.5 the centre is 1 + 0.5 * 8
  // = 5.
  PlaceCenter({bounds.x + size.x / 2 + clamp01(share.x) * (bounds.width - size.x),
               bounds.y + size.y / 2 + clamp01(share.y) * (bounds.height - size.y)});
}

// --- Touches.

void UIDragAndDrop::OnPress(bool isPressed) {
  // A repeated state is ignored, so a drag isn't started or dropped twice. A release counts even
  // when inactive, or the drag would stay open.
  if (isPressed == isPressed_ || (isPressed && !active())) return;
  isPressed_ = isPressed;
  if (!isPressed) return OnEventDrop(*this);
  isDragHold_ = DragHoldDistance > 0;
  if (isDragHold_) pressedAt_ = WidgetPosition::TouchPosToWidgetLocalPos(UICamera::currentTouch->pos);
  OnEventDragStart(*this);
}

void UIDragAndDrop::OnDrag(Vec2 delta) {
  if (!active()) return;
  auto& touch = *UICamera::currentTouch;
  touch.clickNotification = UICamera::ClickNotification::BasedOnDelta;
  delta = delta * WidgetPosition::CurrentRate;
  if (isDragHold_) {
    Vec2 moved = WidgetPosition::TouchPosToWidgetLocalPos(touch.pos) - pressedAt_;
    double distance = length(moved);
    if (distance < DragHoldDistance) return;
    isDragHold_ = false;
    // The first step covers all movement since the press, less the hold distance, so the object
    // doesn't jump: with a hold distance of 10, a move of (30, 40) is 50 long, the factor is 0.8
    // and the step (24, 32).
    delta = moved * (1 - DragHoldDistance / distance);
  }
  SetWorldPosition(Flat(Moving()->position()) + WidgetPosition::ConvertWidgetLocalPosToWorldPos(delta));
  OnEventDragging(*this);
}

void UIDragAndDrop::SetIsEnabled(bool value) {
  setEnabled(value);
  for (auto& collider : Moving()->allInChildren<BoxCollider>(true)) collider->setEnabled(value);
}

void UIDragAndDrop::TakePivots() {
  if (auto widget = object()->get<UIWidget>()) TargetPivot = widget->pivot;
  if (auto widget = Bounds ? Bounds->get<UIWidget>() : Ref<UIWidget>()) BoundsPivot = widget->pivot;
}

void UIDragAndDrop::whenFirstFrame() {
  Super::whenFirstFrame();
  TakePivots();
  SetWorldPosition(Flat(Moving()->position()));
}

// --- A child's.

void UIDragAndDropContents::whenFirstFrame() {
  Super::whenFirstFrame();
  if (!DragAndDropObject) DragAndDropObject = object()->getInParents<UIDragAndDrop>();
}
void UIDragAndDropContents::OnPress(bool isPressed) {
  // A release gets through even from an inactive child, so that a begun drag ends.
  if ((active() || !isPressed) && DragAndDropObject) DragAndDropObject->OnPress(isPressed);
}
void UIDragAndDropContents::OnDrag(Vec2 delta) {
  if (active() && DragAndDropObject) DragAndDropObject->OnDrag(delta);
}
