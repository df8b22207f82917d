/*
 * Restarts the clock when a drag begins, then lowers the scroll view's slowing each frame until
 * Stop.
 */
#include "ui/list/scroll_flight.h"

COMPONENT(ScrollFlight)

bool ScrollFlight::pointer(const PointerEvent& event) {
  if (event.kind == PointerEvent::BeginDrag) {
    time_ = 0;
    View()->slowing = 1;
  }
  return Super::pointer(event);
}
void ScrollFlight::Stop() {
  time_.reset();
  View()->slowing = minRate;
}
void ScrollFlight::eachFrame() {
  if (!time_) return;
  *time_ += Time::delta();
  // By default this reaches minRate after 1.73 seconds, before maxTime.
  double rate = 1 - *time_ * speed;
  if (rate <= minRate || *time_ > maxTime)
    Stop();
  else
    View()->slowing = rate;
}
