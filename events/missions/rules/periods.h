#pragma once
#include "foundation/types.h"

// A day of missions begins at 02:00, a week of them on Monday at 02:00.
DateTime EndOfMissionDay(DateTime now);
DateTime EndOfMissionWeek(DateTime now);
