#pragma once
#include "app/ports/port.h"
#include "app/viewdata/params.h"

// The leagues.
namespace Ports {

inline Port<int32_t()> LeagueControl_LeagueClass{"LeagueControl_LeagueClass", -1};  // of this week
inline Port<std::string()> LeagueControl_ClassName{"LeagueControl_ClassName"};

// What a rank gets.
inline Port<Shared<LeagueRankReward>(int16_t leagueClass, int32_t rank)> LeagueWeeklyRewardControl_FindDetailInfo{
    "LeagueWeeklyRewardControl_FindDetailInfo"};
inline Port<Shared<ArenaReward>(int32_t rank)> ArenaRewardControl_FindDetailInfo{"ArenaRewardControl_FindDetailInfo"};

}  // namespace Ports
