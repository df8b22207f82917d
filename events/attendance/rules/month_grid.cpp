#include "events/attendance/rules/month_grid.h"

#include "ui/engine_extension.h"

using namespace std::chrono_literals;

namespace {

constexpr int32_t daysOfWeek = 7;

DateTime FirstOf(DateTime now) { return {now.Year(), now.Month(), 1}; }

}  // namespace

int32_t DaysInMonth(DateTime now) {
  auto next = FirstOf(now) + 31 * 24h;
  return int32_t((FirstOf(next) - FirstOf(now)) / 24h);
}
int32_t FirstDayOfWeek(DateTime now) { return FirstOf(now).DayOfWeek(); }
int32_t NumberOfWeek(DateTime now) { return (FirstDayOfWeek(now) + DaysInMonth(now) + daysOfWeek - 1) / daysOfWeek; }
int32_t CalculateThisDay(DateTime now, int32_t cell) { return cell - FirstDayOfWeek(now) + 1; }
int32_t CellOfDay(DateTime now) { return FirstDayOfWeek(now) + now.Day() - 1; }

double ConsecutiveGauge::PositionOf(int32_t days) const {
  if (days >= last) return max;
  return EngineExtension::Floor(min + (max - min) / last * days, 2);
}

float ConsecutiveGauge::FillAmount(int32_t days, double width) const {
  if (days >= last) return last > 0 ? 1 : 0;
  return float(std::min((max - min) / last * days / width, 1.));
}
