#pragma once
#include "ui/engine_extension.h"

// Starts the game all over: alone in an empty scene, it closes everything and loads the first scene again.
class Restart : public Component {
 public:
  static void Open();
  static void Complete();
  static bool IsRestarting();
  static int32_t Generation();  // restarts of this run

  void whenCreated() override;
  void whenFirstFrame() override;
  void eachFrame() override;
  FIELDS(Restart, Component)

 private:
  int32_t FrameCount = 0;
  Ref<Object> MainObj;  // of the Startup from before
};
