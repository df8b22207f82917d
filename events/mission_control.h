#pragma once
#include "engine/std.h"

// Daily and weekly missions.
class MissionControl {
 public:
  static void GetMissionList(std::function<void(int32_t result)>);  // asks for them anew
};

// Missions of events.
class EventMissionControl {
 public:
  static void GetEventMissionList(std::function<void(int32_t result)>);  // asks for them anew
};
