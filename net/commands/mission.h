#pragma once
#include "net/commands/command.h"
#include "net/records.h"

class Mission : public ICommand {
 public:
  static Handle getMissionList(Reply<std::vector<MissionInfo>> callback);  // daily and weekly
  static Handle getEventMissionList(Reply<std::vector<MissionInfo>> callback);
  static Handle getContentMissionList(Reply<std::vector<MissionInfo>> callback, std::vector<int16_t> contentsCodeList);
  static Handle getMissionReward(Reply<std::vector<RecentProvide>> callback, int64_t progressId);
};
