#pragma once
#include "engine/std.h"

// Shows what is new in the game.
class UpdateNoticeAssist {
 public:
  // isForce: else nothing is shown. checkBoxActive: the player may close it for today, and then isn't asked again.
  // Answers true when it was shown, once it is closed.
  static void Open(bool isForce, bool checkBoxActive, std::function<void(bool isOk)>);
  static void Close();  // who opened it has left: nobody is told
};
