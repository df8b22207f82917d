#pragma once
#include "engine/engine.h"

// A scroll view whose content can be kept between two places, and that tells when a drag begins and when the flight
// after it is over.
class ScrollRectExt : public ScrollView {
 public:
  bool useMinClamped = false, useMaxClamped = false;
  Vec2 minClampedPosition, maxClampedPosition;  // where both can't be kept, the least one is
  Action OnBeginDragHandler;
  Delegate<void(float)> OnEndVelocityHandler;  // gets normalized() along its direction

  void beginDrag(const PointerEvent&) override;
  void endDrag(const PointerEvent&) override;
  void placeContent(Vec2 anchored) override;
  FIELDS(ScrollRectExt, ScrollView, useMinClamped, minClampedPosition, useMaxClamped, maxClampedPosition)

 private:
  bool isEndDrag_ = false;  // the flight isn't over yet
  void TellEndOfFlight();
};

// Tells the view that fills a list of drags: it stands beside the list's scroll view.
struct ScrollerDragDelegate {
  virtual ~ScrollerDragDelegate() = default;
  virtual void OnBeginDrag(const PointerEvent&) = 0;
};

class ScrollRectListener : public Component {
 public:
  Ref<ScrollerDragDelegate> scrollDelegate;

  bool pointer(const PointerEvent&) override;
  FIELDS(ScrollRectListener, Component)
};

// Marks what layouts animate while they scroll.
class ScrollAnimation : public Component {
 public:
  FIELDS(ScrollAnimation, Component)
};
