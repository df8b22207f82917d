#pragma once
#include "events/missions/mission_control.h"

// What a mission of the day or the week says, and where it can be done. The tables have both with places for group,
// song and difficulty, which may be others for each player.
std::string DescriptionOf(const MissionControl::Data&);
std::string UriOf(const MissionControl::Data&);
