#pragma once
#include "data/enums.h"
#include "foundation/record.h"

// A place where an advertisement may be watched.
struct ADInfo {
  ADType code{};
  bool isEnable = false;
  int64_t dateTime = 0;  // when the last one was watched
  int32_t coolTimeHour = 0;
  static const JsonFields& Fields();
};
