#pragma once
#include "data/records/cards.h"

// What may be done with the cards of an artist.
class ArtistTypeControl {
 public:
  struct Data {
    Shared<ArtistTypeData> model;
    ArtistViewType ViewType() const { return model->viewType; }
  };
  static Shared<Data> Find(int16_t type);  // null: there is no such type
};
