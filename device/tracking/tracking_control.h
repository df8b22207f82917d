#pragma once
#include "device/tracking/tracked_event.h"

// The service that reports how the game is played and shows offers in placements. No service takes the events: only an
// observer can see them.
class TrackingControl {
 public:
  static void Open();
  static void Close() {}
  static void SetUserID(const std::string& userID);  // tried three times at most

  // --- Placements of offers. One request and one show wait for their answer at a time: the latest.
  using OnContent = std::function<void(bool)>;
  static bool HasPlacementContent(const std::string& name);
  static void RequestPlacementContent(const std::string& name, OnContent);
  // Answers at once, and again when it shows or doesn't.
  static void ShowPlacementContent(const std::string& name, OnContent, std::function<void()> closed);

  // --- Events.
  static void TrackEvent(TrackedEvent);
  static void TrackEvent(const std::string& category, const std::string& name, int64_t value);
  static void TrackEvent(const std::string& category, const std::string& name, const std::string& parameter1,
                         const std::string& parameter2, int64_t value);
  static inline std::function<void(const TrackedEvent&)> Observer;

  // --- Nobody takes these, either.
  static void TrackPurchase(const TrackedPurchase&) {}
  static void SetTargetingData(const std::string& /*userGroup*/, const std::string& /*userData*/) {}
  static void StartSession() {}
  static void EndSession() {}
};
