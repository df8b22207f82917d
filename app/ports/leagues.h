#pragma once
#include "app/ports/port.h"
#include "app/viewdata/params.h"
#include "ui/view.h"

// The leagues.
namespace Ports {

inline Port<int32_t()> LeagueControl_LeagueClass{"LeagueControl_LeagueClass", -1};  // of this week
inline Port<std::string()> LeagueControl_ClassName{"LeagueControl_ClassName"};

// The trophy of a class (-1: none) without its light, and the name of the class.
inline Port<void(Ref<View> leagueClass, int32_t index, std::string className)> LeagueClassView_Set{
    "LeagueClassView_Set"};

// What a rank gets.
inline Port<Shared<LeagueRankReward>(int16_t leagueClass, int32_t rank)> LeagueWeeklyRewardControl_FindDetailInfo{
    "LeagueWeeklyRewardControl_FindDetailInfo"};
inline Port<Shared<ArenaReward>(int32_t rank)> ArenaRewardControl_FindDetailInfo{"ArenaRewardControl_FindDetailInfo"};

}  // namespace Ports
