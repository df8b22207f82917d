#include "app/texts/date_text.h"

#include "app/texts/locale.h"
#include "tests/support/test.h"

TEST(DateText, patterns) {
  DateTime evening(2026, 3, 5, 21, 5, 7), midnight(2026, 12, 24);
  struct Case {
    DateTime date;
    const char *pattern, *english, *korean;
  } cases[] = {
      {evening,  "yyyy.MM.dd HH:mm:ss",  "2026.03.05 21:05:07",   "2026.03.05 21:05:07"  },
      {evening,  "MMM d (ddd) h:mm tt",  "Mar 5 (Thu) 9:05 PM",   "3 5 (목) 9:05 오후"   },
      {evening,  "dddd, MMMM d, yy",     "Thursday, March 5, 26", "목요일, 3월 5, 26"    },
      {midnight, "hh 'o''clock' tt",     "12 oclock AM",          "12 oclock 오전"       },
      {midnight, "yyyy년 M월 d일 'open", "2026년 12월 24일 open", "2026년 12월 24일 open"},
  };
  Headless game;
  for (auto& c : cases) {
    LocaleControl::SetLanguageCode(Language::enUS);
    EXPECT_EQ(DateText(c.date, c.pattern), c.english);
    LocaleControl::SetLanguageCode(Language::koKR);
    EXPECT_EQ(DateText(c.date, c.pattern), c.korean);
  }
}
