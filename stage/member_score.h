#pragma once
#include "carddata/master/artist_control.h"
#include "cards/card_item.h"

// What one member of a group has brought to the score of a play.
struct CardScore {
  int32_t Score = 0;
  Shared<ArtistControl::Data> ArtistData;
  Shared<::CardItem> CardItem;  // null: the member had no card
};
