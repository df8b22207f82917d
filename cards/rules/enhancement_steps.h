#pragma once
#include "cards/card_item.h"

// One enhancement may raise a card by several levels. The player sees them one by one, though the server tells only the
// last one.

// What the card is after one more success, from what was shown before: one level higher, with stats from the middle of
// that level's bounds; or, when nothing lies between, the card as it is now.
Shared<CardItem> NextLevel(const CardItem& shown, const Shared<CardItem>& now);
