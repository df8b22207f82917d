#pragma once
#include "engine/std.h"

// Asks for the date of birth, of which only the age group is kept.
class DateOfBirthAssist {
 public:
  static void Open(std::function<void(bool isOk)>);
};
