#pragma once
#include "app/records/reward.h"
#include "net/enums.h"

// How far a new player is: the first steps are taken once, and the server keeps them. Until they are done, plays are
// free.
class TutorialControl {
 public:
  static void Open();  // with the player
  static void Close();
  static inline bool IsOpened = false;

  static TutorialStep Step();  // the last one that is done; NONE while nobody is signed in
  static void SetStep(TutorialStep);
  static bool IsCompleted() { return Step() > TutorialStep::AUTOSYNC_PLAY; }

  // Tells the server. The rewards' cards are in the card book then; after a failure there are none.
  using StepCompleted = std::function<void(int32_t result, ProvideList rewards)>;
  static void TutorialStepComplete(TutorialStep, StepCompleted);

  static bool InGameTutorialDone();  // the lesson before the first sign-in was played on this device, or declined
  static void SetInGameTutorialDone(bool);

  // --- Plays that teach. They leave the present screen. False: it was done before, so nothing happens.
  static bool PlayInGameTutorial();    // the lesson
  static bool PlayTutorialAutoSync();  // measures when the player touches
};
