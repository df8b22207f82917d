#pragma once
#include "foundation/record.h"

// A place where an advertisement may be watched.
struct ADInfo {
  int16_t code = 0;  // ADType
  bool isEnable = false;
  int64_t dateTime = 0;  // when the last one was watched
  int32_t coolTimeHour = 0;
  static const JsonFields& Fields();
};
