#pragma once
#include "engine/engine.h"

// One colour over the screen, which comes or goes. While it is up, the back key does nothing.
class Fade {
 public:
  enum class STATE : int32_t { None, FadeIn, FadeOut };

  // What it covers, as `depth`. Over the scene it still lies behind the popups.
  static constexpr double OverScene = 0, OverPopups = -100, OverAll = -10001;

  // Only the latest callback comes, and none before the overlay exists. The colour's alpha doesn't matter.
  static void In(Color, double timeLength, std::function<void()> callback = {}, double depth = OverScene);
  // Stays up when it is done, until Close or In.
  static void Out(Color, double timeLength, std::function<void()> callback = {}, double depth = OverScene);
  static void Close();     // at once, without a callback
  static void Complete();  // calls back now
  static void Stop();      // stays as it is; Complete still calls back
  static bool IsActive();  // it is up
  static bool IsRunning() { return State() != STATE::None; }
  static STATE State();
};
