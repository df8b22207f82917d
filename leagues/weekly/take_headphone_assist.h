#pragma once
#include "engine/std.h"

// The league gives headphones now and then: shows them, if there are any.
class TakeHeadphoneAssist {
 public:
  static void Open(std::function<void()> closed);
  static void Close();
};
