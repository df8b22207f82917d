#pragma once
#include "login/title/rules/queue_wait.h"

// Lets the player wait in the login queue for as long as its last answer says.
class SequentialLoginAssist {
 public:
  static QueueWait Verdict();
  static void Open(std::function<void(bool)> callback);  // true when the wait is over
  static void Close();                                   // nobody waits any more
};
