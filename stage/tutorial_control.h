#pragma once
#include "net/enums.h"

// How far a new player is: the first steps are taken once, and the server keeps them. Until they are done, plays are
// free.
class TutorialControl {
 public:
  static void Open();  // with the player
  static void Close();

  static TutorialStep Step();  // the last one that is done; NONE while nobody is signed in
  static void SetStep(TutorialStep);
  static bool IsCompleted() { return Step() > TutorialStep::AUTOSYNC_PLAY; }

  static bool InGameTutorialDone();  // the lesson before the first sign-in was played on this device, or declined
  static void SetInGameTutorialDone(bool);
};
