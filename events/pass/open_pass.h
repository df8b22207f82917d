#pragma once
#include "events/pass/star_pass_assist.h"
#include "events/pass/star_pass_control.h"

// The popup of one season pass, from start to end.
Task OpenPass(StarPassAssist::OPEN_TYPE, StarPassAssist::OpenCallback opened, int32_t id,
              StarPassAssist::POPUP_EVENT_TYPE& ended);

// --- What time brings to whoever looks at passes.
bool IsOver(const StarPassControl::AssetData&);
answered<> ToldThatItIsOver();
Task TellNewDay(int32_t& result);  // and asks for its missions; gives the server's code
