#pragma once
#include "engine/std.h"

// Frees room on the device: deletes older files of songs. Answers whether some were deleted.
class ClearDataAssist {
 public:
  static void Open(std::function<void(bool isOk)>);
};
