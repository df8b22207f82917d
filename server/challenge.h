#pragma once
#include "server/world.h"

// A score that a player shall reach in some song within three tries. There is always one: the next comes with the next
// sign-in.
namespace standin {

Json challengeOf(World&, Player&);  // a new one when there is none; null in a world without songs

// After a clear: whether it was reached. If not, one try is gone.
enum class ChallengeEnd { NotMeant, Reached, Missed };
ChallengeEnd tryChallenge(Player&, int64_t music, int64_t difficulty, int64_t score);
void endChallenge(Player&);

}  // namespace standin
