#pragma once
#include "engine/engine.h"

class StoreDetailPopup;

// The store's music. What sounded before sinks and plays on unheard; it begins anew when the store closes.
class StoreMusic {
 public:
  static void Begin();
  static void End();         // nothing, when the store wasn't heard
  static void Lower();       // for a voice that speaks; it rises again after that
  static void ResetAudio();  // the game comes back from the background, where all music was ended
  static void Forget();      // the store went without an end: what would have sounded again doesn't

  // While an artist pack is explained, one of its voices can be heard. The music is low then.
  static void OnPreviewListen(const Ref<StoreDetailPopup>&, const std::string& voice);  // a file
};
