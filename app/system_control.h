#pragma once
#include "app/scenes/scene_type.h"

// The life of the whole game: opens and closes every control in its order, drives each frame, and starts all over when
// something can't go on.
class SystemControl {
 public:
  static void Reset();  // back to the first scene, as if the game had just been started
  static void Quit();
  static bool IsPaused();  // the game is in the background

  // --- By Startup and the device.
  static void Open();
  static void Close();
  static bool IsOpened();
  static void Start(SCENE_TYPE);
  static void Update();
  static void AppSuspend();
  static void AppResume();
  static void SavePlayTime();  // what was played since it was saved last
  static bool CheckRestart();  // true: it was away for too long, and starts all over

  // A call comes in, or ends. The play sets the callbacks while it runs.
  static void OnAudioInterruptBegin();
  static void OnAudioInterruptEnd();
  static inline Action OnAudioInterruptBeginCallback, OnAudioInterruptEndCallback;

  // The player waits in the login queue: who leaves now has lost the place.
  static inline bool ForcedRestart = false;

  // --- From the configuration.
  static inline float RestartDelay = 1200;  // seconds in the background after which it starts all over
  static inline int32_t BaseSoundFile = 4, SaveSoundFile = 25;  // songs that are kept on the device
  static inline int32_t SaveNewsFile = 14;                      // days that news are kept
};
