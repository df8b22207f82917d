#pragma once
#include "engine/std.h"

// Boxes for what was collected, while such an event runs.
class CollectEventAssist {
 public:
  static void Open(std::function<void()> closed);
};
