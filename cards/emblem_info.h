#pragma once
#include "foundation/signal.h"

// The emblems of the groups, all on one texture.
class EmblemInfo {
 public:
  static void BuildEmblemsRuntime(Shared<CancellableSignal>);
  static bool IsLoaded();
};
