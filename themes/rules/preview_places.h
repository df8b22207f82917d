#pragma once
#include "engine/math.h"

// Where the cards stand in the popup that shows a deck. `interval`: from one card to the next, and to the next row.
Vec2 PreviewPlace(int32_t card, int32_t cardCount, bool hasSummary, Vec2 interval);
