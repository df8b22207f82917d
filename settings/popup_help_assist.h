#pragma once
#include "engine/std.h"

// Opens one of PopupHelpControl's explanations.
class PopupHelpAssist {
 public:
  static void Open(int16_t code, std::function<void()> closed);  // at once when there is none of that code
};
