#pragma once
#include "device/tracking/tracked_event.h"

// Where every event of the game arrives. No service takes them: only an observer can see them.
class TrackingControl {
 public:
  static void TrackEvent(TrackedEvent);
  static void TrackEvent(const std::string& category, const std::string& name, int64_t value);
  static void TrackEvent(const std::string& category, const std::string& name, const std::string& parameter1,
                         const std::string& parameter2, int64_t value);
  static inline std::function<void(const TrackedEvent&)> Observer;
};
