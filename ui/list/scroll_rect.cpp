/*
 * Reports the beginning of a drag at once, but notices the end of the flight only when content is
 * placed after the release. The same placing keeps the content within its limits.
 */
#include "ui/list/scroll_rect.h"

void ScrollRectExt::beginDrag(const PointerEvent& event) {
  Super::beginDrag(event);
  OnBeginDragHandler();
}

void ScrollRectExt::endDrag(const PointerEvent& event) {
  Super::endDrag(event);
  isEndDrag_ = true;
}

void ScrollRectExt::placeContent(Vec2 anchored) {
  // Comes before the move, so the handler gets the place that the content is leaving.
  if (isEndDrag_) TellEndOfFlight();
  if (useMaxClamped)
    anchored = {std::min(anchored.x, maxClampedPosition.x), std::min(anchored.y, maxClampedPosition.y)};
  if (useMinClamped)
    anchored = {std::max(anchored.x, minClampedPosition.x), std::max(anchored.y, minClampedPosition.y)};
  Super::placeContent(anchored);
}

void ScrollRectExt::TellEndOfFlight() {
  double speed = vertical ? velocity.y : horizontal ? velocity.x : 0;
  double place = vertical ? normalized().y : horizontal ? normalized().x : 0;
  if (std::abs(speed) >= 1.5) return;
  // Cleared first, so that a handler which places the content isn't called again.
  isEndDrag_ = false;
  OnEndVelocityHandler(float(place));
}

bool ScrollRectListener::pointer(const PointerEvent& event) {
  if (event.kind == PointerEvent::BeginDrag && scrollDelegate) scrollDelegate->OnBeginDrag(event);
  return Super::pointer(event);
}

COMPONENT(ScrollRectExt)
COMPONENT(ScrollRectListener)
COMPONENT(ScrollAnimation)
