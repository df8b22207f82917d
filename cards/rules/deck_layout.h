#pragma once
#include "engine/std.h"

constexpr size_t placesInDeck = 14;

// Where the cards of a deck stand, by how many there are: up to six in one row, more in two. `interval`: from one card
// to the next, and from one row to the next.
Vec2 PlaceOfDeckCard(int32_t card, int32_t cardCount, bool hasSummary, Vec2 interval);

// Where the labels above small decks stand, which say what their members do.
float PlaceOfDeckSummary(int32_t label, int32_t labelCount, float interval);
