#pragma once
#include "app/records/reward.h"
#include "net/records.h"
#include "stage/game_control.h"

// A play begins and ends with the server. Codes that the error router answers itself, such as lost connections, don't
// come here: it repeats the request or starts the game anew.
namespace GameControl {

// Asks the server for the play that is selected, and pays for it: 1000, or why the server refused.
void StageStart(std::function<void(int32_t result)>);

// Sends ResultsInstance and gives what the play earned. `count`: headphones won from rivals of the league.
using StageCompleteCallback = std::function<void(int32_t result, ProvideList rewards, int32_t count)>;
void StageComplete(StageCompleteCallback);          // also of a rehearsal, which earns nothing
void VimbrelLeagueComplete(StageCompleteCallback);  // of the Vimbrel league
void ArenaLeagueComplete(StageCompleteCallback);
// The last play's rewards once more, after an advertisement.
void ProvideRewardAgain(std::function<void(int32_t result, std::vector<RecentProvide>)>);

// Reads the player's records and the challenge. Part of the sign-in.
void GetStageStatus(std::function<void(int32_t result)>);

}  // namespace GameControl
