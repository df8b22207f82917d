/*
 * Checks Term, a span with optional ends and an offset in seconds for each, and the conversion
 * between Unix milliseconds and DateTime. Local time is nine hours ahead of UTC, so 0 ms is 09:00.
 * Times that don't fit are clamped to DateNone and DateLast.
 */
#include "foundation/term.h"

#include "foundation/time.h"
#include "tests/support/test.h"

using namespace std::chrono_literals;

TEST(Term, bounds) {
  // For example 1000 ms is 09:00:01, and an offset of -60 makes it 08:59:01. An open end is not
  // shifted by its offset. A term with both ends open is invalid.
  struct Case {
    Term term;
    std::string start, end;
    bool isValid = true;
  } cases[] = {
      {Term(), "0001-01-01 00:00:00", "9999-12-31 23:59:59", false},
      {Term({}, std::optional<int64_t>(), 60, 60), "0001-01-01 00:00:00", "9999-12-31 23:59:59", false},
      {TypeUtility::ToTerm({1000, 0}, -60, 5), "1970-01-01 08:59:01", "1970-01-01 09:00:05"},
      {TypeUtility::ToTerm({{}, 0}, 0, 0), "0001-01-01 00:00:00", "1970-01-01 09:00:00"},
      {Term(INT64_MIN, INT64_MAX, -1, 1), "0001-01-01 00:00:00", "9999-12-31 23:59:59", false},
      {Term({}, INT64_MIN, 0, 0), "0001-01-01 00:00:00", "0001-01-01 00:00:00"}, // over long ago, not open
      {Term(DateTime(2024, 2, 29), DateNone, 1, 1), "2024-02-29 00:00:01", "9999-12-31 23:59:59"},
      {Term(DateNone, DateTime(2024, 2, 29), INT32_MIN, INT32_MIN), "0001-01-01 00:00:00", "1956-02-10 20:45:52"},
  };
  for (auto& c : cases) {
    EXPECT_EQ(c.term.ToString(), "{startAt:" + c.start + ", endAt:" + c.end + "}");
    EXPECT_EQ(c.term.IsValid(), c.isValid) << c.term.ToString();
  }
}

TEST(Term, contains) {
  DateTime start(2024, 2, 29), end(2024, 3, 1);
  Term term;
  // Though invalid, a term without bounds contains every moment.
  EXPECT_TRUE(term.Contains(DateNone) && term.Contains(DateLast));
  term.Set(start, end, 0, 0);
  // Both ends belong to the term; the smallest step outside is already future or old.
  EXPECT_TRUE(term.Contains(start) && term.Contains(end));
  EXPECT_TRUE(term.IsFuture(start - TimeSpan(1)) && !term.Contains(start - TimeSpan(1)));
  EXPECT_TRUE(term.IsOld(end + TimeSpan(1)) && !term.Contains(end + TimeSpan(1)));
}

TEST(Time, thereAndBack) {
  EXPECT_EQ(TimeExtension::MsToDateTime(0), DateTime(1970, 1, 1, 9));
  EXPECT_EQ(TimeExtension::MsToDateTime(INT64_MAX), DateLast);
  EXPECT_EQ(TimeExtension::MsToDateTime(INT64_MIN), DateNone);
  // The last value is the final millisecond of the year 9999 in local time, the largest that comes
  // back unclamped.
  for (int64_t ms : {0l, -1l, 1l, 1'700'000'000'123l, -30'000'000'000'001l, 253'402'268'399'999l})
    EXPECT_EQ(TimeExtension::DateTimeToUnixTimeMs(TimeExtension::MsToDateTime(ms)), ms);
}
