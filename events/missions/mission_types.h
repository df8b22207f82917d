#pragma once
#include "engine/std.h"

// What a mission asks for is its MissionType, in data/records/mission.h; how it counts, only the server decides:
// server/missions.cpp.

// What kind of mission the server speaks of (MissionInfo::category).
enum class MISSION_CATEGORY_TYPE : int32_t {
  Daily,
  Weekly,
  Event,
  StarPass_Daily,
  StarPass_Weekly,
  Newbie,        // of the event for new players
  Comeback,      // of the one for those who return
  MusicContent,  // of a song's pictures and videos
  Max            // of any kind
};

// How far a mission is (MissionInfo::status).
enum class MISSION_RESULT_TPYE : int32_t { Progress, ActiveReward, Complete, Lock };
