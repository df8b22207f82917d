#pragma once
#include "engine/std.h"

// Brings the files of an artist pack onto the device, as the player agrees to it. True: they are there.
class InstallArtistPackAssist {
 public:
  static void Open(int16_t code, std::function<void(bool isOk)>);
};
