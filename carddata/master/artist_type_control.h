#pragma once
#include "data/records/cards.h"

// What may be done with the cards of an artist, by the artist's type.
class ArtistTypeControl {
 public:
  struct Data {
    explicit Data(Shared<ArtistTypeData> row);
    Shared<ArtistTypeData> model;

    int16_t Code() const { return model->code; }
    bool IsEquip() const { return model->equipType; }
    bool CardUseType() const { return model->cardUseType; }  // to enhance others, and to exchange themes
    ArtistViewType ViewType() const { return model->viewType; }
    ArtistCardAppearType CardAppearType() const { return model->cardAppearType; }
    ArtistCardBookScoreType CardBookScoreType() const { return model->cardBookScoreType; }
  };

  static void Open();
  static void Close();
  static Shared<Data> Find(int16_t code);  // null: there is no such type
};
