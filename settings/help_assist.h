#pragma once
#include "engine/std.h"

struct HelpControl {
  enum class STATE : int32_t { League, Music, Card, StarLeague = 8, Store_LobbyBG = 11, MusicBattle };
};

// Explains a part of the game on the whole screen, once.
class HelpAssist {
 public:
  static void Open(HelpControl::STATE, std::function<void()> closed);
  static void Close();
};
