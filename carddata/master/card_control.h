#pragma once
#include "app/viewdata/params.h"
#include "data/records/cards.h"

// All cards that there are.
class CardControl {
 public:
  struct Data {
    Shared<CardData> model;

    int32_t Code() const { return model->code32; }
    int32_t ArtistCode() const { return model->artist; }
    bool IsPrism() const { return model->type == CardDataType::PRISM; }
    bool IsMaterial() const;  // serves to enhance others
    std::optional<int16_t> IntensifyPercentage() const { return model->intensifyPercentage; }
    Shared<DownloadPath> LargeImagePath() const;
  };

  static Shared<Data> Find(int32_t code);          // null: there is no such card
  static bool IsUnExposeGroup(int32_t groupCode);  // all of its members are hidden from view
};
