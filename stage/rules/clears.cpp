#include "stage/rules/clears.h"

#include "stage/rules/stars.h"

bool GameControl::ContainsGrade(const Shared<Record>& record, Difficult difficult, bool clearLowDiffcult) {
  if (!record || difficult < Difficult::EASY || difficult > Difficult::HARD) return false;
  if (GradeOf(*record, difficult)) return true;
  bool hasHarder = clearLowDiffcult && difficult < Difficult::HARD;
  return hasHarder && ContainsGrade(record, Difficult(int32_t(difficult) + 1));
}
