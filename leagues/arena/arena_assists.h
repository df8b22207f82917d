#pragma once
#include "data/records/league.h"
#include "engine/std.h"

// The arena's popups, each with its flow.

class ArenaJoinAssist {  // the way in
 public:
  using CompleteEnter = std::function<void(bool okBtn, int32_t enter, std::optional<ArenaWeeklyClass>)>;
  static void Open(CompleteEnter);  // tells at once whether the player may enter, as 1000 or why not
  static int32_t CheckArenaJoinResponseCode();
  static void OpenArenaJoinPopup(CompleteEnter = {});  // asks him and takes the fee. Without one, the last hears of it
};
class ArenaRewardAssist {  // what an arena that is over has brought
 public:
  static void Open(std::function<void()> closed);
};
class ArenaRewardInfoAssist {  // what the arena is, and what it gives
 public:
  static void Open(std::function<void()> closed);
};
