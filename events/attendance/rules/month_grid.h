#pragma once
#include "foundation/types.h"

// A month in rows of seven days, the first of which is a Sunday.
int32_t DaysInMonth(DateTime now);
int32_t FirstDayOfWeek(DateTime now);                  // of the month's first day; 0: Sunday
int32_t NumberOfWeek(DateTime now);                    // how many rows it needs
int32_t CalculateThisDay(DateTime now, int32_t cell);  // below 1 and above the last day: none of this month
int32_t CellOfDay(DateTime now);                       // today's

// The gauge of the days without a gap, on which each bonus stands at its number of days.
struct ConsecutiveGauge {
  double min = 0, max = 0;  // where it begins, and where the last bonus stands
  int32_t last = 0;         // days for that one; 0: there is none

  double PositionOf(int32_t days) const;
  float FillAmount(int32_t days, double width) const;
};
