#pragma once
#include "data/enums.h"
#include "rhythm/ingame_loading_datas.h"

// The play that the loading prepares and the play scene takes over. There is one at a time, and it is emptied between
// two plays, never replaced.
const Shared<IngameLoadingDatas>& PreparedPlay();

DIFFICULT_MODE ModeOf(Difficult);
