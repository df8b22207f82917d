#pragma once
#include "carddata/master/card_control.h"

// Several groups may share a theme. A profile shows the members of one: the main card's group when that card is of the
// theme, else the group with the most of them among the player's cards, else the first one. `theme`: all its cards.
int32_t GroupShownFor(const CardControl::DataList& theme, const Shared<CardControl::Data>& mainCard,
                      const CardControl::DataList& owned);
