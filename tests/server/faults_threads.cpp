#include "tests/server/caller.h"
#include "tests/support/test.h"

// "200 1000", "0 broke off", "0 timed out", "500 failed: body"
static std::string outcomeOf(const Caller& caller, const WebRequest& answer) {
  if (answer.failure() == WebRequest::Network) return "broke off";
  if (answer.failure() == WebRequest::TimedOut) return "timed out";
  if (answer.failure() == WebRequest::Http) return fmt::format("{} {}", answer.status(), answer.body());
  try {
    return caller.read(answer)["code"].text();
  } catch (const JsonError&) {
    return "no JSON";
  } catch (const std::exception&) {
    return "no cipher";
  }
}

TEST(StandinFaults, ofCommands) {
  struct Case {
    std::string kind, outcome;
    int carriedOut;
  } cases[] = {
      {"lost",               "broke off",     1},
      {"refused",            "broke off",     0},
      {"hang",               "timed out",     1},
      {"code -6004",         "-6004",         0},
      {"http 500",           "500 ",          0},
      {"http 503 try again", "503 try again", 0},
      {"garble base64",      "no cipher",     1},
      {"garble key",         "no cipher",     1},
      {"garble json",        "no JSON",       1},
      {"garble empty",       "no JSON",       1},
      {"garble null",        "null",          1},
      {"cut 20",             "broke off",     1},
      {"expire",             "-3000",         0},
      {"expire 7",           "1000",          1},
  };
  Caller caller;
  std::atomic<int> done = 0;  // counted on the server's thread
  caller.server.on("LeagueWeekly", "jumpUp", [&](auto&, auto&, auto&) { ++done; });
  caller.signIn("Ari");
  for (auto& c : cases) {
    SCOPED_TRACE(c.kind);
    done = 0;
    caller.server.fault("LeagueWeekly.jumpUp", c.kind);
    auto answer = caller.send("LeagueWeekly.jumpUp", {caller.id, caller.token});
    for (int i = 0; i < 21 && !answer->done(); ++i) caller.game.step(1);
    if (!answer->done()) answer->abort(), caller.game.step();
    EXPECT_EQ(answer->failure() == WebRequest::Aborted ? "timed out" : outcomeOf(caller, *answer), c.outcome);
    EXPECT_EQ(done.load(), c.carriedOut);
    if (c.kind == "expire") caller.signInAgain();
    EXPECT_EQ(caller.ask("LeagueWeekly.jumpUp"), "1000 null");  // only once
  }
  for (auto wrong : {"lose", "code", "code x", "garble", "garble all", ""})
    EXPECT_THROW(caller.server.fault("/", wrong), std::invalid_argument) << wrong;
}

TEST(StandinFaults, codeWithResultAndPushes) {
  Caller caller;
  caller.server.fault("Platform.getRegion",
                      R"(code -6004 {"result":7,"invoke":[{"method":"diamondStatus","params":[1,2]}]})", 0);
  auto expected = R"({"code":-6004,"result":7,"invoke":[{"method":"diamondStatus","params":[1,2]}]})";
  for (int i = 0; i < 3; ++i) EXPECT_EQ(caller.call("Platform.getRegion").text(), expected);
  caller.server.mend();
  EXPECT_EQ(caller.call("Platform.getRegion", {}, {.ignoresAsset = true})["code"].text(), "1000");
}

// Twenty seconds of silence cost a test no time, and a late answer comes in its frame.
TEST(StandinFaults, lateAnswers) {
  Caller caller;
  auto began = std::chrono::steady_clock::now();
  caller.server.fault("Platform.getRegion", "delay 20000");
  auto answer = caller.send("Platform.getRegion", {}, {.ignoresAsset = true});
  for (int second = 0; second < 19; ++second) {
    caller.game.step(1);
    EXPECT_FALSE(answer->done()) << second;
  }
  caller.game.step(1);
  EXPECT_EQ(outcomeOf(caller, *answer), "1000");
  EXPECT_LT(std::chrono::steady_clock::now() - began, std::chrono::seconds(5));
}

TEST(StandinFaults, logShowsWhatOverlaps) {
  Caller caller;
  caller.server.fault("Platform.getRegion", "hang");
  auto kept = caller.send("Platform.getRegion", {}, {.ignoresAsset = true});
  caller.game.step();
  caller.call("Platform.getClientIP", {}, {.ignoresAsset = true});
  std::string seen;
  for (auto& each : caller.server.log()) seen += fmt::format("{} {};", each.what, each.overlaps);
  EXPECT_EQ(seen, "Platform.getRegion false;Platform.getClientIP true;");

  kept->abort();
  caller.game.step();
  auto nextOverlaps = [&] {
    caller.call("Platform.getTimestamp");
    return caller.server.log().back().overlaps;
  };
  bool overlaps = true;  // until the server's thread has seen that the connection is closed
  for (int tries = 0; overlaps && tries < 200; ++tries) overlaps = nextOverlaps();
  EXPECT_FALSE(overlaps);
}
