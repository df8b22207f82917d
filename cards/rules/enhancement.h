#pragma once
#include <cmath>

#include "net/enums.h"

// What enhancing costs, and how likely it is. The stand-in server reckons with it too.

// Cards of all grades and levels in one row: C1 to C5, B1 to B5, A1 to A5, S1 to S5 and R1 to R100, counted from 0. -1:
// there is no such level.
constexpr int16_t EnhancementCode(CardGrade grade, int32_t level) {
  constexpr int32_t levels = 5, levelsOfR = 100;
  if (grade < CardGrade::C || grade > CardGrade::R) return -1;
  if (level < 1 || level > (grade == CardGrade::R ? levelsOfR : levels)) return -1;
  return int16_t(int32_t(grade) * levels + level - 1);
}

// The price of one material, in rhythm points. `priceRate` is the discount of an event, in percent; exactly 1 means
// that there is none.
inline int32_t EnhancementPrice(int32_t price, double priceRate) {
  double discount = priceRate == 1 ? 0 : priceRate * 0.01;
  return int32_t(price - discount * price);
}

// The chance of one material, 0 to 1. `rate`: in percent, as the tables have it; `probabilityRate`: 1, or during an
// event the percentage that the material is worth: with 200 it counts like two tries.
inline double EnhancementChance(double rate, double probabilityRate) {
  double tries = probabilityRate > 1 ? probabilityRate * 0.01 : probabilityRate;
  return 1 - std::pow(1 - rate / 100, tries);
}
