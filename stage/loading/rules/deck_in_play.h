#pragma once
#include "cards/group_item.h"
#include "rhythm/ingame_card.h"

// What a play shows of a deck. Artists who are hidden from view have no place in it.

enum class DeckUse {
  Play,
  Battle,       // without live themes
  Rehearsal,    // the same, and places without a card are left out
  Calibration,  // nobody's cards
};

// A picture that is painted into the atlas of the cards, where the sprite of this name lies: the card ("c00"), the
// frame of its grade ("g00"), its prism ("p00") and its signature ("s00").
struct CardPicture {
  std::string sprite;
  Shared<DownloadPath> path;
};

std::vector<size_t> ShownMembers(const GroupControl::Data&);  // by their place in the deck
std::vector<CardPicture> PicturesOf(const GroupItem&, DeckUse);
IngameCards CardsOf(const GroupItem&, DeckUse);

std::string CardSprite(char letter, size_t number);
