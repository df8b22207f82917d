#pragma once
#include "engine/std.h"

// The guide, opened at one of its topics.
class GuideAssist {
 public:
  enum class GuideType : int32_t { Inventory = 2, MyInfo = 6, CardBook = 10, SelectTheme = 16, MusicBattle };
  static void Open(GuideType, std::function<void(bool isOk)> closed);  // isOk: it leads the player elsewhere
};
