#pragma once
#include "engine/std.h"

// The player chooses a group of artists.
class ChangeGroupAssist {
 public:
  // `isOk`: it is another one than before.
  using CompleteCallback = std::function<void(bool isOk, int32_t code)>;

  // The present group, -1 for none. `isInteractable`: while favourites come first, only they can be chosen.
  static void Open(int32_t selectGroupCode, CompleteCallback, bool isInteractable);

  // Then one of its pictures for the profile; `code` is that of the picture that the player has now.
  static void Open(bool isCancellable, CompleteCallback);
};
