#pragma once

// The store's music. What sounded before sinks and plays on unheard; it begins anew when the store closes.
class StoreMusic {
 public:
  static void Begin();
  static void End();
  static void ResetAudio();  // the game comes back from the background, where all music was ended
};
