/*
 * Checks a clock that takes its start from one server timestamp and then runs on the game's own
 * frames, apart from the device's date. It is reached through static calls: a test places a reply
 * in the scripted server, opens the control and steps the game until the answer is in. Later
 * questions may fail, time out or move the clock. The last two tests turn numbers, text and times
 * into dates and words without asking for the time.
 */
#include "net/time_control.h"

#include "foundation/format.h"
#include "net/error_router.h"
#include "net/ports.h"
#include "tests/net/scripted_server.h"
#include "tests/support/test.h"

using namespace std::chrono_literals;

namespace {

// The reply has to stand in the server before Open asks for it. Doubled braces come out as single
// ones, so 5000 becomes {"code":1000,"result":5000}. No callback is given, so the game is stepped
// until IsSynced turns true.
void Sync(ScriptedServer& server, int64_t ms) {
  server.replies["Platform.getTimestamp"] = Text::Format("{{\"code\":1000,\"result\":{0}}}", ms);
  TimeControl::Open(nullptr);
  server.game.runUntil(&TimeControl::IsSynced);
}

}  // namespace

TEST(TimeControl, serverTimeFlowsOn) {
  ScriptedServer server;
  EXPECT_EQ(TimeControl::CurrentTimeMs(), -1);
  EXPECT_EQ(TimeControl::CurrentTimeUnixMs(), -1);
  EXPECT_EQ(TimeControl::CurrentTime(), DateNone);
  EXPECT_EQ(TimeControl::CurrentDay() + TimeControl::CurrentDayOfMonth() + TimeControl::CurrentDayOfWeek(), 0);

  Sync(server, 1'700'000'000'000);
  // 1'700'000'000 seconds are 22:13:20 on 14 November in UTC. The expected text is nine hours
  // later, so the clock shows UTC+9, where it is already Wednesday: day 3, counted from Sunday as
  // 0.
  EXPECT_EQ(TimeControl::RealTime().ToString(), "2023-11-15 07:13:20");
  EXPECT_EQ(TimeControl::CurrentDayOfWeek(), 3);
  server.game.setDate(Time::unixMs() + 3'600'000);  // somebody sets the device's clock
  server.game.step(2.5);
  EXPECT_EQ(TimeControl::CurrentTimeMs(), 1'700'000'002'500);
  EXPECT_EQ(TimeControl::RealTimeMs(), 1'700'000'002'500);
  // The system's time follows the device and is one hour ahead, while the two values above grew by
  // just the 2500 ms of the step.
  EXPECT_EQ(TimeControl::RealTimeBySystem() - TimeControl::RealTime(), 1h);

  TimeControl::Close();
  EXPECT_EQ(TimeControl::RealTimeMs(), -1);
}

TEST(TimeControl, onlyTheLatestQuestionCounts) {
  ScriptedServer server;
  ApiExceptControl::Open();
  std::string called;
  // Open's question gets the good answer, Refresh's the timeout. The good one is dropped because a
  // newer question is out: its callback stays silent and the clock stays unset.
  server.answers = {
      {WebRequest::None, R"({"code":1000,"result":5000})"},
      {WebRequest::TimedOut}
  };
  TimeControl::Open([&](const Handle&) { called += "first "; });
  TimeControl::Refresh([&](const Handle& reply) { called += std::to_string(reply->code()); }, true);
  server.settle();
  EXPECT_EQ(called, "-32003");
  EXPECT_FALSE(TimeControl::IsSynced());
  EXPECT_EQ(server.calls.at(0).ask.timeout, 15);
}

// A scene that opens before the answer must not find itself in the year 1, where nothing is on display.
TEST(TimeControl, theClockGoesOnWhileItIsAskedForAgain) {
  ScriptedServer server;
  Sync(server, 1'700'000'000'000);
  for (auto [reply, expected] : {
           std::pair{R"({"code":-6004})",                       int64_t(1'700'000'000'000)},
           std::pair{R"({"code":1000,"result":1700000060000})", int64_t(1'700'000'060'000)}
  }) {
    server.replies["Platform.getTimestamp"] = reply;
    TimeControl::Refresh(nullptr, false);
    // Asked before settle, while the reply is still on its way: the old time has to stand.
    EXPECT_EQ(TimeControl::CurrentTime().Year(), 2023);
    server.settle();
    // Settling takes game time too, hence the 5 seconds of slack. The two expected values lie 60
    // seconds apart, so they can't be mistaken for each other.
    EXPECT_NEAR(double(TimeControl::RealTimeMs()), double(expected), 5000);
  }
}

TEST(TimeControl, periods) {
  ScriptedServer server;
  Sync(server, 1'700'000'000'000);
  server.game.step();
  int64_t now = TimeControl::CurrentTimeMs();
  // Both bounds are exclusive: a period that starts right now has not begun, one that ends right
  // now is over. The remaining time is end minus now, outside the period too, so an end 5 ms ago
  // gives -5ms. With two zeros the answer is true and remain reads -1s, as before the call.
  struct Case {
    int64_t start, end;
    bool isWithin;
    TimeSpan remain;
  } cases[] = {
      {0,       0,       true,  -1s },
      {now,     now + 5, false, 5ms },
      {now - 1, now + 1, true,  1ms },
      {now - 1, now,     false, 0ms },
      {now - 9, now - 5, false, -5ms},
  };
  for (auto& c : cases) {
    TimeSpan remain = -1s;
    EXPECT_EQ(TimeControl::WithinPeriod(c.start, c.end, remain), c.isWithin);
    EXPECT_EQ(remain, c.remain);
  }
  EXPECT_TRUE(TimeControl::IsTodayLogIn(DateTime(2023, 11, 15, 23)));
  // Just 8 hours and 13 minutes before the clock's time, but on another date: the calendar day
  // counts, not the distance.
  EXPECT_FALSE(TimeControl::IsTodayLogIn(DateTime(2023, 11, 14, 23)));
  EXPECT_FALSE(TimeControl::IsTodayLogIn(DateTime(2022, 11, 15)));
}

TEST(TimeControl, months) {
  EXPECT_EQ(TimeControl::IntConvertToDate(202402), DateTime(2024, 2, 1));
  // 202402 splits into year 2024 and month 2. By the same split 13 and 0 are no months, and 20242
  // would be month 42 of year 202.
  for (int faulty : {202413, 202400, 20242, -20242, 0}) EXPECT_EQ(TimeControl::IntConvertToDate(faulty), DateNone);
  for (auto* faulty : {"", "2024 2", "000012"}) EXPECT_EQ(TimeControl::StringConvertToDate(faulty), DateNone);
}

TEST(TimeControl, texts) {
  KeptPorts ports;
  // The text tells which code was asked for and where the arguments went: a code ending in 006
  // gives "6<{0}|{1}>", and a {1} that is left over means that one argument was passed.
  ports.port(NetPorts::GetString) = [](int32_t code) {
    return code == 40405005   ? "noon"
           : code == 40405007 ? "am"
           : code == 40405008 ? "pm"
                              : std::to_string(code % 1000) + "<{0}|{1}>";
  };
  int32_t language = 1;
  ports.port(NetPorts::LanguageBuiltInType) = [&] { return language; };
  // Close to midnight the end has no hour, and 00:00 or 00:30 on the 6th then counts to the 5th.
  // 23:49 keeps its hour, 23:55 doesn't. The Korean words are text 2 with an hour and text 6
  // without.
  struct Case {
    DateTime time;
    const char* format;
    const char* end;
    const char* korean;
    const char* koreanEnd;
    const char* koreanWords;
  } cases[] = {
      {{2024, 3, 5, 15},     "Mar 5 (Tue) 3 PM",  "Mar 5 (Tue) 3 PM",  "3. 5. (화) 오후 3시",  "3. 5. (화) pm  3",    "2"},
      {{2024, 3, 6, 0},      "Mar 6 (Wed) 12 AM", "Mar 5 (Tue)",       "3. 6. (수) 오전 12시", "3. 5. (화)",          "6"},
      {{2024, 3, 6, 0, 30},  "Mar 6 (Wed) 12 AM", "Mar 5 (Tue)",       "3. 6. (수) 오전 12시", "3. 5. (화)",          "6"},
      {{2024, 3, 6, 23, 55}, "Mar 6 (Wed) 11 PM", "Mar 6 (Wed)",       "3. 6. (수) 오후 11시", "3. 6. (수)",          "6"},
      {{2024, 3, 6, 23, 49},
       "Mar 6 (Wed) 11 PM",                       "Mar 6 (Wed) 11 PM",
       "3. 6. (수) 오후 11시",                                                                 "3. 6. (수) pm  11",
       "2"                                                                                                               },
      {{2024, 3, 6, 12},     "Mar 6 (Wed) 12 PM", "Mar 6 (Wed) 12 PM", "3. 6. (수) 오후 12시", "3. 6. (수) noon  12", "2"},
      {{2024, 3, 6, 9},      "Mar 6 (Wed) 9 AM",  "Mar 6 (Wed) 9 AM",  "3. 6. (수) 오전 9시",  "3. 6. (수) am  9",    "2"},
  };
  for (auto& c : cases) {
    language = 1;
    EXPECT_EQ(TimeControl::TimeFormat(c.time), c.format);
    EXPECT_EQ(TimeControl::EndTimeFormat(c.time, true), c.end);
    EXPECT_EQ(TimeControl::EndTimeFormat(c.time), fmt::format("6<{}|{{1}}>", c.end));
    EXPECT_EQ(TimeControl::EndTimeFormat(c.time, false, true), fmt::format("11<{}|{{1}}>", c.end));
    language = 0;
    EXPECT_EQ(TimeControl::TimeFormat(c.time), c.korean);
    EXPECT_EQ(TimeControl::EndTimeFormat(c.time, true), c.koreanEnd);
    EXPECT_EQ(TimeControl::EndTimeFormat(c.time), fmt::format("{}<{}|{{1}}>", c.koreanWords, c.koreanEnd));
  }
  // The two largest units are kept and the rest is cut: 27h 5min is 1 day and 3 hours.
  EXPECT_EQ(TimeControl::GetTimeString(27h + 5min), "15<1|3>");
  EXPECT_EQ(TimeControl::GetTimeString(23h + 59min), "16<23|59>");
  EXPECT_EQ(TimeControl::GetTimeString(59min + 10s), "17<59|10>");
}
