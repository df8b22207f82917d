#pragma once
#include "engine/std.h"

// Lets the player set by ear how late wireless earphones sound. Answers whether the delay was saved.
class BluetoothAssist {
 public:
  static void Open(std::function<void(bool isOk)>);
};
