#pragma once
#include "foundation/types.h"

// The server's clock.
class TimeControl {
 public:
  static DateTime CurrentTime();  // the same during a frame; DateNone until the server has told it
};
