#pragma once

// How far the player is in the tutorial.
class TutorialControl {
 public:
  static void Open();  // with the player
  static void Close();
};
