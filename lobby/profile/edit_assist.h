#pragma once
#include "engine/std.h"

// The menu of all that the player can change of the own profile.
class EditAssist {
 public:
  // When it closes. True: the player wants to choose a background in its store, or a card and a theme in the inventory.
  using CompleteCallback = std::function<void(bool goToBGStore, bool goToInven)>;
  static void Open(CompleteCallback);
};
