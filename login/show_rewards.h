#pragma once
#include "app/popups/notices/notice.h"
#include "app/records/reward.h"

// Gives them to the player, in popups with these texts; ends when these are closed. Nothing is shown for none.
Task ShowRewards(ProvideList, ViewControl::Texts);
