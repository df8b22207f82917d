#pragma once
#include "engine/std.h"

// Another player, with his records and cards.
class LeagueUserInfoAssist {
 public:
  enum class TYPE : int32_t { Weekly, Arena };  // whose records are shown
  static void Open(int64_t userObjectID, TYPE, std::function<void(bool isChangeScene)>);
};
