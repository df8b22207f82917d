#pragma once
#include "engine/engine.h"

// The player looks at two pictures of the result screen, and shares or saves one of them.
class ResultShareAssist {
 public:
  // The pictures go when the popup closes; then it calls back.
  static void Open(Shared<Texture> fullCapture, Shared<Texture> withoutTopBottom, std::function<void()> completed = {});
};
