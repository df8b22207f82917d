#pragma once
#include "data/records/cards.h"

// Chance and price of using up one card to enhance another. Both are named by the code of their grade and level: C1 to
// C5, B1 to B5, A1 to A5, S1 to S5 and R1 to R100, counted from 0.
class CardIntensifyControl {
 public:
  struct Item {
    double Rate = 0;    // percent
    int32_t Price = 0;  // rhythm points
  };
  static constexpr int32_t MaterialIntensifyPrice = 0;  // of material cards

  static void Open();
  static void Close();

  static int16_t GetCode(CardGrade, int32_t level);  // -1: there is no such level
  // None for a pair that the table doesn't have.
  static std::optional<Item> Find(int16_t code, int16_t materialCode);
  static std::optional<Item> Find(CardGrade grade, int32_t level, CardGrade materialGrade, int32_t materialLevel) {
    return Find(GetCode(grade, level), GetCode(materialGrade, materialLevel));
  }
};
