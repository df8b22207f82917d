#pragma once
#include "engine/std.h"

// The player chooses an artist's picture: the older form, in which an artist has one picture, and its code is the
// artist's.
class ChangeProfileAssist {
 public:
  // `code`: the artist whose picture the player has now. False: it is still the one of before.
  using CompleteCallback = std::function<void(bool isOk, int32_t code)>;
  static void Open(int32_t code, bool isCancellable, CompleteCallback);
};
