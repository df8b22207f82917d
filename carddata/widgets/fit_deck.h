#pragma once
#include "engine/engine.h"

// Puts a deck into the middle of its room. `places`: of its cards. The fewer there are, the larger they can be.
void FitDeck(const Ref<Object>& deck, const std::vector<Vec2>& places, Vec2 cardInterval);
