#pragma once
#include "net/records.h"

// A profile as the game keeps and shows it: codes that the server left out are -1, and of each artist there is one
// card.
PlayerInfo CopyOf(const PlayerInfo&);

// The best card of each artist, in the order in which the artists come. Unknown cards are left out.
std::vector<CardInfo> CheckThemeCardList(const std::vector<CardInfo>&);
