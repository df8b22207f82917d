#pragma once
#include "engine/task.h"
#include "wallet/rewards/provide_control.h"

// The popups of what AddRewards got, in the usual words. The answer: whether the player went to use something at once.
answered<bool> RewardsShown();
