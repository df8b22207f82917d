#pragma once
#include "settings/help_control.h"

// Explains a part of the game on the whole screen, when the player comes there for the first time on this device.
class HelpAssist {
 public:
  static void Open(HelpControl::STATE, std::function<void()> closed);  // at once when there is nothing to show
  static void Close();                                                 // who opened it has left: nobody is told

  static bool IsSeen(HelpControl::STATE);
  static void MarkSeen(HelpControl::STATE);
};
