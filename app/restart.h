#pragma once
#include "ui/engine_extension.h"

// Starts the game all over: alone in an empty scene, it closes everything and loads the first scene again.
class Restart : public Component {
 public:
  static void Open();
  static void Complete();
  static void Abandon();  // the program ends in the middle of it, and closes everything as usual
  static bool IsRestarting();
  static int32_t Generation();  // restarts of this run

  void whenCreated() override;
  void whenFirstFrame() override;
  void eachFrame() override;
  void whenQuit() override;
  FIELDS(Restart, Component)

 private:
  int32_t FrameCount = 0;
  Ref<Object> MainObj;  // of the Startup from before
};
