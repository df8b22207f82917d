#pragma once
#include "engine/std.h"

enum class LeagueType : int32_t;

// The rankings, that of the weekly league at first. Answers when they are closed.
class LeagueAssist {
 public:
  static void Open(std::function<void()> closed, LeagueType = {});
};
