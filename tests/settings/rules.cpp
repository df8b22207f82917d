#include "foundation/string.h"
#include "settings/rules/next_notice.h"
#include "settings/rules/note_passage.h"
#include "settings/rules/support_mail.h"
#include "tests/support/test.h"

namespace {

using namespace std::chrono_literals;

const DateTime noon(2024, 3, 5, 12);

Shared<Announcement> every(int minutes, const char* text, Term shownIn = {}) {
  SimpleNotice notice;
  notice.commentEN = text;
  notice.intervalTime = int16_t(minutes);
  return std::make_shared<Announcement>(notice, shownIn);
}

}  // namespace

TEST(Announcements, runInTurn) {
  Announcements all = {every(3, "over", Term(DateNone, noon - 1s, 0, 0)), every(3, "first"), every(1, "second")};
  struct Case {
    TimeSpan after;
    std::string text;
  } cases[] = {
      {0s,         "first" },
      {1s,         "second"},
      {2s,         ""      }, // both have run just now
      {61s,        ""      }, // not before the whole minute is over
      {61s + 1ms,  "second"},
      {3min,       "second"},
      {3min + 1ms, "first" },
      {3min + 2ms, ""      },
  };
  for (auto& c : cases) {
    auto next = NextNotice(all, noon + c.after);
    EXPECT_EQ(next ? next->notice.commentEN : "", c.text) << c.after.count();
  }
}

TEST(Announcements, oneWithoutIntervalKeepsTheOthersBack) {
  Announcements all = {every(0, "always"), every(0, "never")};
  for (int i = 0; i < 3; ++i) EXPECT_EQ(NextNotice(all, noon + i * 1s)->notice.commentEN, "always");
}

TEST(SupportMail, whatIsTypedStaysAsItIs) {
  auto link = MailLink("help@example.invalid", "A question", "{4}: {5}\nfrom {0}",
                       {"Linux 6", "phone", "Korean", "1.0", "a & {0} 민아", 4'294'967'296});
  EXPECT_EQ(link, "mailto:help@example.invalid?subject=A%20question&body=" +
                      StringExtension::EscapeURL("a & {0} 민아: 4294967296\nfrom Linux 6"));
  EXPECT_EQ(link.find(' '), link.npos);
  EXPECT_EQ(std::ranges::count(link, '&'), 1);
}

// Whatever the frame rate and the marker's place, none is lost where the row starts anew.
TEST(LatencyRow, eachNoteClicksOnce) {
  constexpr double withoutDelay = -90;  // where the popup's layout has the marker
  for (double rate : {10.0, 60.0, 144.0})
    for (int step = 0; step <= 20; ++step) {
      NoteRow row;
      double last = 0;
      for (int frame = 1; frame <= int(60 * rate); ++frame) {
        if (!row.Advance(1 / rate, withoutDelay + NoteRow::markerStep * step)) continue;
        double now = frame / rate, between = NoteRow::distance / 195;
        if (last > 0) EXPECT_NEAR(now - last, between, 2 / rate + 0.01) << rate << " " << step;
        last = now;
      }
      EXPECT_GT(last, 58) << rate << " " << step;
    }
}

TEST(LatencyRow, theMarkerHasAPlaceForEachDelay) {
  for (int step = 0; step <= 20; ++step) EXPECT_EQ(NoteRow::StepsOf(float(step * 0.05)), step);
}
