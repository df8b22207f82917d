#include "cards/book/rules/card_book_grade.h"

namespace {

// Every theme's share of the cards is a level. Single precision, as the server shows them to others: 13 cards over 11
// themes end at 12.
void SetLevel(const BookTally& tally, CardbookGradeInfo& info) {
  float share = float(tally.cardCount) / float(tally.themeCount);
  auto threshold = [share](int32_t level) { return int32_t(share * float(level)); };
  info.currentLevel = 1;
  while (info.currentLevel < tally.themeCount && threshold(info.currentLevel) < tally.rCount) ++info.currentLevel;
  info.isMaxLevel = info.currentLevel >= tally.themeCount;
  info.nextPoint = info.isMaxLevel ? tally.cardCount : threshold(info.currentLevel) + 1;
  info.currentPoint = tally.rCount;
}

// By what a card is worth on average.
void SetGrade(const BookTally& tally, const BookValues& values, CardbookGradeInfo& info) {
  float average = float(tally.valueSum) / float(tally.cardCount);
  info.grade = CardGrade::C;
  for (size_t grade = 0; grade + 1 < values.size(); ++grade) {
    if (!values[grade + 1]) info.grade = CardGrade::S;
    if (!values[grade] || !values[grade + 1] || average > float(*values[grade])) continue;
    info.grade = CardGrade(*values[grade] - 1);
    info.nextPoint = *values[grade] * tally.cardCount;
    info.currentPoint = tally.valueSum;
    return;
  }
}

}  // namespace

CardbookGradeInfo GradeOfBook(const BookTally& tally, const BookValues& values) {
  CardbookGradeInfo info;
  info.maxLevel = tally.themeCount;
  info.cardCount = info.nextPoint = tally.cardCount;
  if (tally.cardCount < 1) return info;
  if (tally.rCount > 0) {
    info.grade = CardGrade::R;
    SetLevel(tally, info);
  } else if (tally.valueSum > 0) {
    info.nextPoint = 0;
    SetGrade(tally, values, info);
  }
  return info;
}

float GaugeOfBook(const CardbookGradeInfo& info) {
  if (info.currentPoint < 1 || info.nextPoint < 1) return 0;
  constexpr int32_t wide = 60;
  float part = float(info.currentPoint) / float(info.nextPoint);
  bool looksFull = info.grade != CardGrade::R && part > 0.95f && part < 1 && info.nextPoint >= wide;
  return looksFull ? part - 0.015f : part;
}
