#pragma once
#include "data/records/cards.h"

// How many theme points the card book gives for a theme.
class CollectionPointDataControl {
 public:
  struct Data {
    Shared<CollectionPointData> model;

    int16_t Code() const { return model->code; }
    int16_t CollectionPointType() const { return model->collectionPointType; }
    ::CardGrade CardGrade() const { return ::CardGrade(model->cardGrade.value_or(0)); }
    int32_t PointValue() const { return model->pointValue; }
  };

  static void Open();
  static void Close();
  static Shared<Data> Find(int16_t code);  // null: there is no such row
  static const std::map<CardGrade, int32_t>& BasicGradePoint();
  static int32_t ThemeTotalPoint();  // of a theme that is complete in every grade
};
