#pragma once
#include "engine/std.h"

// The leagues' popups, each with its flow. They answer when they are closed, and at once when nothing is due.

enum class LeagueType : int32_t;

class LeagueAssist {  // the rankings, that of the weekly league at first
 public:
  static void Open(std::function<void()> closed, LeagueType = {});
};
class LeagueRewardAssist {  // what last week has brought
 public:
  static void Open(std::function<void(bool isReward)>);
  static void Close();
};
class VimbrelRewardAssist {  // and the last season of the Vimbrel league
 public:
  static void Open(std::function<void(bool isReward)>);
};
class LeagueRewardInfoAssist {  // what the weekly league gives,
 public:
  static void Open(std::function<void()> closed);
};
class StarLeagueRewardAssist {  // and the Vimbrel league
 public:
  static void Open(std::function<void()> closed);
};
class LeagueUserInfoAssist {  // another player
 public:
  enum class TYPE : int32_t { Weekly, Arena };  // whose records are shown
  static void Open(int64_t userObjectID, TYPE, std::function<void(bool isChangeScene)>);
};
