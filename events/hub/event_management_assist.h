#pragma once
#include "engine/std.h"

// The list of all events that run. From it the player opens each.
class EventManagementAssist {
 public:
  using CompleteCallback = std::function<void(bool isOk)>;  // true: some run
  static void Open(CompleteCallback, bool notice);          // `notice`: nobody reads it
};
