#pragma once
#include "engine/std.h"

// Leads a new player through the first steps: a group, the first cards, the account. Whoever has done them is let
// through at once.
class TutorialAssist {
 public:
  // `isReset`: the player begins anew, so the title comes next.
  using CompleteCallback = std::function<void(bool isReset)>;

  static void Open(CompleteCallback);
  static void Close();  // the lobby was left: nobody hears of the rest
};
