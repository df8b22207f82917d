#pragma once
#include "engine/engine.h"

// Calls back after a time that no pause of the game stretches. While a wait with lock runs, nothing can be touched;
// while any runs, the back key does nothing.
class Wait {
 public:
  struct Data {
    double TimeStart = 0, TimeLength = 0;  // seconds; without length it ends in the next frame
    bool IsUsingLock = false;
    double Progress = 0;  // 0..1
  };
  using Handle = Shared<Data>;

  // Before the overlay exists, these do nothing and answer null or false.
  static Handle Active(double timeLength, bool isUsingLock, std::function<void()> callback);
  static Handle ActiveWithProgress(double timeLength, bool isUsingLock,
                                   std::function<void(const Data&)> callback);  // in every frame, too
  static bool Stop(const Handle&);      // tells nobody. False: it has ended already
  static bool Complete(const Handle&);  // ends it now
  static void StopAll();
  static void CompleteAll();
  static bool IsActive();  // any runs
};
