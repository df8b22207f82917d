#include "carddata/rules/anniversary.h"

#include "app/texts/date_text.h"
#include "app/texts/locale.h"

using namespace std::chrono_literals;

namespace {

bool IsLeapYear(int year) { return std::chrono::year(year).is_leap(); }

DateTime InYear(DateTime date, int year) { return DateTime(year, date.Month(), date.Day()) + (date - date.Date()); }

}  // namespace

DateTime AnniversaryInForce(DateTime date, DateTime now, int32_t days) {
  int year = now.Year();
  if (year < 2 || year > 9998) return DateNone;  // the clock isn't known yet
  bool isLeapDay = date.Month() == 2 && date.Day() == 29;
  auto around = std::chrono::days(days);
  for (int candidate : {year, year - 1, year + 1}) {
    if (isLeapDay && (candidate != year || !IsLeapYear(year))) continue;
    auto anniversary = InYear(date, candidate);
    if (now >= anniversary - around && now < anniversary + around + 24h - 1s) return anniversary;
  }
  return DateNone;
}

std::string PeriodAround(DateTime day, int32_t days) {
  auto around = std::chrono::days(days);
  auto pattern = LocaleControl::GetString(100102005);
  return Text::Format(LocaleControl::GetString(120806008), DateText(day - around, pattern),
                      DateText(day + around, pattern));
}
