#pragma once
#include "widgets/ui_widget.h"

// Lets the player drag a widget about, within bounds. Sizes and places are those of the world.
class UIDragAndDrop : public Component {
 public:
  Ref<Object> Target;                              // what moves; unset: its own object
  UIWidget::Pivot TargetPivot = UIWidget::Center;  // with a widget on its object: that one's
  Ref<Object> Bounds;                              // unset: the whole design
  UIWidget::Pivot BoundsPivot = UIWidget::Center;  // with a widget on them: that one's
  bool UseX = true, UseY = true;                   // the directions in which it moves
  float DragHoldDistance = 0;                      // widget units that the finger moves before the target follows

  using OnEventCallback = Delegate<void(UIDragAndDrop&)>;
  OnEventCallback OnEventDragStart, OnEventDragging, OnEventDrop;  // pressed; moved; let go

  // Where the target stands within its bounds: 0..1 from the left and from below; 0 in a direction that isn't used or
  // has no room.
  Vec2 NormalizedPos() const;
  void SetNormalizedPos(Vec2);
  void SetWorldPosition(Vec2);  // or as near as the bounds allow
  void SetPosition(Vec2);       // the same, in game space

  Rect TargetRect() const;
  Rect CalcTargetRect(Vec2 worldPos) const;  // if it stood there
  Rect BoundsRect() const;

  bool IsEnabled() const { return enabled(); }
  void SetIsEnabled(bool);  // with all that takes touches on it
  void TakePivots();        // from the widgets; its first frame does it, for those that have one

  // Told by the input camera.
  void OnPress(bool isPressed);
  void OnDrag(Vec2 delta);

  void whenFirstFrame() override;
  FIELDS(UIDragAndDrop, Component, Target, TargetPivot, Bounds, BoundsPivot, UseX, UseY, DragHoldDistance, OnPress,
         OnDrag)

  static Vec2 PivotPosToCenterPos(Vec2 pos, Vec2 size, UIWidget::Pivot);
  static Vec2 CenterPosToPivotPos(Vec2 cenPos, Vec2 size, UIWidget::Pivot);
  static Rect MakeCenterRect(Vec2 pos, Vec2 size, UIWidget::Pivot);

 private:
  bool isPressed_ = false;
  bool isDragHold_ = false;  // the finger hasn't moved far enough yet
  Vec2 pressedAt_;           // widget units
  Ref<Object> Moving() const { return Target ? Target : object(); }
  Vec2 TargetSize() const;
  void PlaceCenter(Vec2 center);
};

// On a child of something that can be dragged: whoever drags the child drags that.
class UIDragAndDropContents : public Component {
 public:
  Ref<UIDragAndDrop> DragAndDropObject;  // unset: the nearest one above

  void OnPress(bool isPressed);
  void OnDrag(Vec2 delta);

  void whenFirstFrame() override;
  FIELDS(UIDragAndDropContents, Component, DragAndDropObject, OnPress, OnDrag)
};
