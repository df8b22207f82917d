/*
 * Finds when the running mission day or week ends, by moving the time back two hours and counting
 * whole dates.
 */
#include "events/missions/rules/periods.h"

using std::chrono::days, std::chrono::hours;

namespace {

constexpr hours dayBegins{2};

DateTime MissionDate(DateTime now) { return (now - dayBegins).Date(); }

}  // namespace

DateTime EndOfMissionDay(DateTime now) { return MissionDate(now) + days(1) + dayBegins; }

DateTime EndOfMissionWeek(DateTime now) {
  auto date = MissionDate(now);
  // With Sunday as 0, Wednesday (3) gives 2, so the week ends 5 days after that date.
  int sinceMonday = (date.DayOfWeek() + 6) % 7;
  return date + days(7 - sinceMonday) + dayBegins;
}
