#include "device/tracking/tracking_control.h"

void TrackingControl::TrackEvent(TrackedEvent event) {
  if (Observer) Observer(event);
}

void TrackingControl::TrackEvent(const std::string& category, const std::string& name, int64_t value) {
  TrackEvent({category, name, "", "", {{"", value}}});
}

void TrackingControl::TrackEvent(const std::string& category, const std::string& name, const std::string& parameter1,
                                 const std::string& parameter2, int64_t value) {
  TrackEvent({category, name, parameter1, parameter2, {{"", value}}});
}
