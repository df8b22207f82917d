#pragma once
#include "engine/std.h"

// How a pack chooses among the clips of one situation.
enum class ClipOrder : int16_t { First, InTurn, Any };

// `next`: the turn of this situation, which moves on. `random`: a number from 0 up to, without, the given one; it isn't
// asked where there is no choice.
int32_t ChooseClip(ClipOrder, size_t count, int16_t& next, const std::function<int32_t(int32_t below)>& random);
