#pragma once
#include "engine/std.h"

// The board of events and notices, from its pictures to its end.
class EventBannersAssist {
 public:
  static void Open(std::function<void()> closed);
};
