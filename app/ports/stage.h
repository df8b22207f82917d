#pragma once
#include "app/ports/port.h"
#include "net/records.h"

// Plays and their results.
namespace Ports {

// --- The next play.
inline constexpr int32_t weeklyLeague = 0, vimbrelLeague = 1;
inline Port<int32_t()> GameControl_LeagueMode{"GameControl_LeagueMode"};
inline Port<void(int32_t league)> GameControl_SetLeagueMode{"GameControl_SetLeagueMode"};

// 0: easy, 1: normal, 2: hard.
inline Port<int32_t()> GameControl_SelectedDifficult{"GameControl_SelectedDifficult"};
inline Port<void(int32_t difficult)> GameControl_SetSelectedDifficult{"GameControl_SetSelectedDifficult"};

// What the selection of songs jumps to.
enum class UriMusicType : int32_t { None, Music, Group };
inline Port<void(UriMusicType, int32_t code)> GameControl_SetUriMusic{"GameControl_SetUriMusic"};

// --- What the player has reached.
inline Port<int32_t()> TutorialControl_Step{"TutorialControl_Step"};  // -1: the player hasn't begun
inline Port<int32_t(int32_t music, int32_t difficult)> GameControl_GetMusicStarCount{"GameControl_GetMusicStarCount"};
inline Port<bool(int32_t music, int32_t difficult)> GameControl_IsCleared{"GameControl_IsCleared"};
inline Port<bool(int32_t music, int32_t difficult)> GameControl_IsAllSuperPerfectCleared{
    "GameControl_IsAllSuperPerfectCleared"};

// --- The result.
inline Port<void()> ResultScene_OnLobby{"ResultScene_OnLobby"};  // leaves it for the lobby
inline Port<void(std::function<void(int32_t result, std::vector<RecentProvide>)>)> GameControl_ProvideRewardAgain{
    "GameControl_ProvideRewardAgain"};

}  // namespace Ports
