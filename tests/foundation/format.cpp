/*
 * Checks text formatting, dates and UTF-8 handling by comparing results with tables of expected
 * values. Formatting runs while its table is being built, so the loop afterwards merely compares
 * finished strings. Date checks go from calendar limits through leap-day arithmetic to clamping.
 * Text checks send the same bytes through counting, repair and a trip to UTF-16 and back, and the
 * three must agree on what a broken byte becomes.
 */
#include "foundation/format.h"

#include "tests/support/test.h"

using namespace std::literals;

TEST(Format, placeholders) {
  struct Case {
    std::string text, expected;
  } cases[] = {
      {Text::Format("{0}-{1}", 3, "x"), "3-x"},
      {Text::Format("{1}{0}{1}", 'a', std::string("b")), "bab"},
      {Text::Format("{{x:{0}, y:{1}}}", 3, 4), "{x:3, y:4}"},
      {Text::Format("{0} {1} {2}", true, nullptr, std::optional(7)), "True  7"},
      {Text::Format("{0} {1} {2} {3}", 0.1f, 0.1, 2.0, -0.0), "0.1 0.1 2 0"},
      {Text::Format("{0}", std::runtime_error("broken")), "broken"},
      {Text::Format("{0}", DateTime(2024, 2, 29, 1, 2, 3)), "2024-02-29 01:02:03"},
      {Text::Format("{0:D4}.{1:D2} {2:00}", 24, -7, 5), "0024.-07 05"},
      {Text::Format("{0:F1} {1:F0} {2:F2} {3:F}", 0.25, 2.5, -0.001, 1), "0.3 3 0.00 1.00"},
      {Text::Format("{0:N0} {1:P} {1:P0}", -1234567, 0.5), "-1,234,567 50.00 % 50 %"},
      {Text::Format("{0:0.00} {0:#,##0.##} {0:#.#}", 0.999), "1.00 1 1"},
      {Text::Format("{0:D2}", "text"), "text"},
      {Text::Format("{0,3} : {1:00}|{0,-3}|{2,3}|{2,1}|{1,4:00}", 7, 5, "가나"), "  7 : 05|7  | 가나|가나|  05"},
      // Patterns come from downloaded tables: whatever is wrong in them stays visible.
      {Text::Format("{0} {1} {3} {-1} {x}", 1), "1 {1} {3} {-1} {x}"},
      {Text::Format("{", 1) + Text::Format("}{0", 1), "{}{0"},
      {Text::Format("{0:Q} {0:D999} {0:} {0:0.0.0} {0 } {99999999999} {0,} {0,100}", 1),
       "{0:Q} {0:D999} {0:} {0:0.0.0} {0 } {99999999999} {0,} {0,100}"},
      {Text::Format("{a {0}}", 1), "{a 1}"},
      {Text::Format("{0}%s%n"), "{0}%s%n"},
  };
  for (auto& c : cases) EXPECT_EQ(c.text, c.expected);
}

TEST(Types, dates) {
  EXPECT_EQ(DateNone.ToString(), "0001-01-01 00:00:00");
  EXPECT_EQ(DateLast.ToString(), "9999-12-31 23:59:59");
  EXPECT_EQ(DateLast.Millisecond(), 999);
  DateTime leap(2024, 2, 29, 23, 59, 58);
  EXPECT_EQ((std::vector{leap.Year(), leap.Month(), leap.Day(), leap.Hour(), leap.Minute(), leap.Second()}),
            (std::vector{2024, 2, 29, 23, 59, 58}));
  // 29 February 2024 was a Thursday: 4 whether Sunday counts as 0 or Monday as 1.
  EXPECT_EQ(leap.DayOfWeek(), 4);
  EXPECT_EQ((leap + std::chrono::seconds(2)).ToString(), "2024-03-01 00:00:00");
  EXPECT_EQ(leap.Date(), DateTime(2024, 2, 29));
  // The leap day lies between the two dates, so this is 2 x 24 hours.
  EXPECT_EQ(DateTime(2024, 3, 1) - DateTime(2024, 2, 28), std::chrono::hours(48));
  // Spans too large for the calendar stop at its nearest end instead of overflowing. Subtracting
  // the smallest, negative span goes forward and so ends at DateLast.
  EXPECT_EQ(leap - TimeSpan::max(), DateNone);
  EXPECT_EQ(leap - TimeSpan::min(), DateLast);
  EXPECT_EQ(DateLast + TimeSpan::max(), DateLast);
  EXPECT_THROW(DateTime(2023, 2, 29), std::out_of_range);
}

TEST(Types, texts) {
  // length counts UTF-16 units, so 😀 is 2. A broken byte counts 1, like the U+FFFD put in its
  // place: F0 9F 98 before ( gives three of them and the bracket, 4 in all.
  struct Case {
    std::string text;
    int32_t length;
    std::string valid;
  } cases[] = {
      {"",                 0, ""                        },
      {"a\0b"s,            3, "a\0b"s                   },
      {"가é",              2, "가é"                     },
      {"😀",               2, "😀"                      },
      {"\xC3",             1, "\uFFFD"                  },
      {"\xED\xA0\x80",     3, "\uFFFD\uFFFD\uFFFD"      }, // half of a pair
      {"\xF0\x9F\x98(",    4, "\uFFFD\uFFFD\uFFFD("     },
      {"\xC0\xAF\xFF",     3, "\uFFFD\uFFFD\uFFFD"      },
      {"\xF4\x90\x80\x80", 4, "\uFFFD\uFFFD\uFFFD\uFFFD"},
  };
  for (auto& c : cases) {
    EXPECT_EQ(TextLength(c.text), c.length) << c.text;
    EXPECT_EQ(ToValidUtf8(c.text), c.valid);
    EXPECT_EQ(ToUtf8(ToUtf16(c.text)), c.valid);
  }
  EXPECT_EQ(ToUtf8(u"\xD83D"), "\uFFFD");
}
