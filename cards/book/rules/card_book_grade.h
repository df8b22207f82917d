#pragma once
#include "net/enums.h"

// How far a group is in a card book.
struct CardbookGradeInfo {
  CardGrade grade = CardGrade::NON;        // NON: it has no card
  int32_t currentLevel = 0, maxLevel = 0;  // of grade R: one for each theme
  int32_t currentPoint = 0, nextPoint = 0;
  int32_t cardCount = 0;  // that can be collected
  bool isMaxLevel = false;
};

struct BookTally {
  int32_t cardCount = 0, themeCount = 0;
  int32_t rCount = 0;    // cards of grade R: one is enough for that grade
  int32_t valueSum = 0;  // what the others are worth
};
// `values`: what a card of each grade is worth, C first; none for a grade that the tables lack.
using BookValues = std::array<std::optional<int32_t>, 5>;
CardbookGradeInfo GradeOfBook(const BookTally&, const BookValues& values);

// How full the gauge towards the next grade is.
float GaugeOfBook(const CardbookGradeInfo&);
