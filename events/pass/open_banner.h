#pragma once
#include "engine/engine.h"
#include "events/pass/star_pass_assist.h"

// The popup of all season passes that run, from start to end.
Task OpenBanner(StarPassAssist::OpenCallback opened, StarPassAssist::POPUP_EVENT_TYPE& ended);
