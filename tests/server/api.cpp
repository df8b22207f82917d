/*
 * Talks to the server over HTTP and checks its answers, from the raw encrypted exchange up to
 * single commands. A Caller brings a server and a game; a request is sent, the game steps, and
 * only then is the answer read. The state of the server is reached through server.run, which hands
 * the world to a function, and server.on sets the handler of a command. Where a test compares one
 * text, it holds the code and the result, as in "1000 {}".
 */
#include <fstream>

#include "tests/server/caller.h"
#include "tests/support/test.h"

namespace {

// A player with a known number and token.
void enter(standin::World& world) {
  auto& player = world.players.add(12);
  player.nickname = "Ari";
  player.tokens.push_back({"tok-1"});
}

}  // namespace

// Vector, body and answer are fixed, so this pins down the format to the last character. A change
// in the encryption, or in the way the JSON is written, shows up here.
TEST(StandinApi, workedExample) {
  Caller caller;
  caller.server.run(enter);
  // A handler of its own keeps the result independent of the world's state, as the answer is
  // compared as a whole.
  caller.server.on("Attendance", "getAttendanceInfo", [](auto&, auto&, standin::Answer& answer) {
    answer.result = Json::Object{
        {"day1",               1},
        {"consecutiveCount",   1},
        {"replenishmentCount", 0}
    };
    answer.push("diamondStatus", {10, 20});
  });
  auto answer = WebRequest::send({
      .method = "POST",
      .url = caller.server.address() + "/api",
      .headers = {{"X-Vimbrel-AES-IV", "ABCDEFGHIJKLMNOP"},
                  {"X-Vimbrel-API-Version", "8"},
                  {"X-Vimbrel-Asset-Version", "0"},
                  {"X-Vimbrel-Asset-Ignore", "false"}},
      .body = "nzPu0wsOjKbLAkGYQIp65utHsMO3Iy2tkax886CAd1VFx0OLYgz/"
              "qWX58NQZ9yfA6oHKfG3QO/+X5+8qB+wZGv2P+ACPNRRJXaFJq48GEVI="
  });
  // The answer is filled in during the step and must not be read before it.
  caller.game.step();
  EXPECT_EQ(answer->status(), 200);
  EXPECT_EQ(answer->body(),
            "a9R4r455MmxWoQbKf12F8myF1R/byzP63eWvMdjsor39LkHogJaxrE6sGqx5oSYlM4+NHQHmmynlST/"
            "FBDXS6X9+GUg5Qu1iiKCK5WyLQ9L2qLKR3zn2zqoZcRZHDh9o9m2bl2lBgMRTD5oTJNeauBLq87PjeiqLyR4v7XR2kqsuvAzRd1ob10m+"
            "d+CE795r");
}

TEST(StandinApi, headers) {
  using Headers = std::vector<std::pair<std::string, std::string>>;
  const Headers good = {
      {"X-Vimbrel-AES-IV",        "ABCDEFGHIJKLMNOP"},
      {"X-Vimbrel-API-Version",   "8"               },
      {"X-Vimbrel-Asset-Version", "0"               },
      {"X-Vimbrel-Asset-Ignore",  "false"           }
  };
  struct Case {
    // Index into the good headers. 4 is one past the last and stands for a header added to them.
    size_t header;
    std::string value;  // "": it is missing
  } cases[] = {
      {0, ""                },
      {0, "ABCDEFGHIJKLMNO" },
      {0, "ABCDEFGHIJKLMNOp"},
      {1, ""                },
      {1, "eight"           },
      {2, ""                },
      {2, "-1"              },
      {3, ""                },
      {3, "maybe"           },
      {4, "1"               }
  };
  Caller caller;
  for (auto& c : cases) {
    SCOPED_TRACE(fmt::format("{} {}", c.header, c.value));
    // Each case spoils one header of a fresh copy, so that the refusal can only be due to that
    // one. The vector needs its full 16 characters, and a lower case letter is refused as well.
    auto headers = good;
    if (c.header == 4)
      headers.emplace_back("X-Vimbrel-Class-Version", "1");
    else if (c.value.empty())
      headers.erase(headers.begin() + long(c.header));
    else
      headers[c.header].second = c.value;
    auto answer = WebRequest::send(
        {.method = "POST", .url = caller.server.address() + "/api", .headers = headers, .body = "AAAA"});
    caller.game.step();
    EXPECT_EQ(answer->status(), 400);
    // Broken headers are refused by the HTTP status with nothing in the body, unlike the refusals
    // below, which carry a code.
    EXPECT_EQ(answer->body(), "");
  }
}

// In the order in which they are checked: each case also has the later reasons to refuse.
TEST(StandinApi, codesOfItsOwn) {
  Folder folder;
  // Makes 5 the present asset version, so that 4 is old in the cases below.
  std::ofstream(folder.path / "assets.json") << R"({"version": 5, "context": {}})";
  Caller caller({.content = folder.path});
  caller.server.run(enter);
  // The first case is in maintenance and also has an old client and a wrong token, yet -1008 must
  // win. Without maintenance the old client gives -2003, and with the client right the old assets
  // give -2002, both ahead of the token's -3000. Only after a good token does -1 tell of an
  // unknown command or a wrong number of parameters.
  struct Case {
    std::string what;
    bool maintenance;
    std::string command;
    Json::Array params;
    CallKind kind;
    int code;
  } cases[] = {
      {"maintenance",     true,  "Game.getStageStatus",   {12, "old"},      {.apiVersion = "7"},    -1008},
      {"address",         true,  "Platform.getClientIP",  {},               {.ignoresAsset = true}, 1000 },
      {"old client",      false, "Game.getStageStatus",   {12, "old"},      {.apiVersion = "7"},    -2003},
      {"old assets",      false, "Game.getStageStatus",   {12, "old"},      {.assetVersion = "4"},  -2002},
      {"asset-ignore",    false, "Game.getFavorites",     {12, "tok-1"},    {.ignoresAsset = true}, 1000 },
      {"unknown token",   false, "Game.getStageStatus",   {12, "old", 1},   {.assetVersion = "5"},  -3000},
      {"no token",        false, "Game.getStageStatus",   {0, nullptr},     {.assetVersion = "5"},  -3000},
      {"foreign token",   false, "Game.getStageStatus",   {13, "tok-1"},    {.assetVersion = "5"},  -3000},
      {"unknown command", false, "Game.getStageStatuses", {12, "tok-1"},    {.assetVersion = "5"},  -1   },
      {"too many",        false, "Game.getStageStatus",   {12, "tok-1", 1}, {.assetVersion = "5"},  -1   },
      {"too few",         false, "Game.getStageStatus",   {},               {.assetVersion = "5"},  -1   },
      {"good",            false, "Game.getStageStatus",   {12, "tok-1"},    {.assetVersion = "5"},  1000 },
  };
  for (auto& c : cases) {
    SCOPED_TRACE(c.what);
    // The world outlives the case, so the switch is set each time, off as well as on.
    caller.server.run([&](standin::World& world) { world.settings.maintenance = c.maintenance; });
    EXPECT_EQ(caller.call(c.command, c.params, c.kind)["code"].text(), std::to_string(c.code));
  }
  // Maintenance goes on, but the caller's own address is now in the list of testers, and the call
  // is answered.
  caller.server.run([](standin::World& world) {
    world.settings.maintenance = true;
    world.settings.manifest = Json::Object{
        {"TesterIp", Json::Array{"127.0.0.1"}}
    };
  });
  EXPECT_EQ(caller.call("Platform.getTimestamp", {}, {.ignoresAsset = true})["code"].text(), "1000");
}

TEST(StandinApi, parametersFitTheCatalogue) {
  Caller caller;
  caller.server.run(enter);
  // The arguments are those after the player's number and token. Type and order count: 1.0 fits
  // where 1 does not, and null is taken only in some places. Lists travel as text without blanks,
  // so neither "[1, 2]" nor a real array fits. 70000 is refused both alone and within a list.
  struct Case {
    std::string command;
    Json::Array arguments;
    bool ignoresAsset, fits;
  } cases[] = {
      {"Store.buyCardPack",                          {7},                    true,  true },
      {"Store.buyCardPack",                          {7},                    false, false}, // that is how gifts go
      {"Store.buyCardPack",                          {7, 13, "for you"},     false, true },
      {"Store.buyCardPack",                          {70000},                true,  false},
      {"Store.buyCardPack",                          {"7"},                  true,  false},
      {"Store.getPointReward",                       {7, nullptr},           true,  true },
      {"Store.getPointReward",                       {nullptr, 7},           true,  false},
      {"CardInventory.upgrade",                      {1, 2, 1.0},            false, true },
      {"CardInventory.upgrade",                      {1, 2, 1},              false, false},
      {"Attendance.getNewAndComebackAttendanceInfo", {2, "[1,2]"},           false, true },
      {"Attendance.getNewAndComebackAttendanceInfo", {2, "[]"},              false, true },
      {"Attendance.getNewAndComebackAttendanceInfo", {2, "[1, 2]"},          false, false},
      {"Attendance.getNewAndComebackAttendanceInfo", {2, "[1,70000]"},       false, false},
      {"Attendance.getNewAndComebackAttendanceInfo", {2, "1"},               false, false},
      {"Attendance.getNewAndComebackAttendanceInfo", {2, Json::Array{1, 2}}, false, false},
      {"StarPass.getTierReward",                     {12, true, 7},          false, true },
      {"StarPass.getTierReward",                     {7, 12, true},          false, false},
      {"Account.checkQRCodeCouponUseAndProvide",     {nullptr},              false, true },
  };
  for (auto& c : cases) {
    SCOPED_TRACE(c.command + " " + Json(c.arguments).text());
    // Number and token come first and are right in all cases, so that a refusal cannot be blamed
    // on them.
    Json::Array params{12, "tok-1"};
    params.insert(params.end(), c.arguments.begin(), c.arguments.end());
    auto code = caller.call(c.command, params, {.ignoresAsset = c.ignoresAsset})["code"].text();
    EXPECT_EQ(code != "-1", c.fits);  // what fits may still be refused for its meaning
  }
}

TEST(StandinApi, neutralResults) {
  Caller caller;
  caller.server.run(enter);
  // ask is given just the command, so the player has to be set on the caller beforehand.
  caller.id = 12;
  caller.token = "tok-1";
  // Nothing to report still has a form: an empty object for one command, an empty list for
  // another. With a refusal the result is null.
  EXPECT_EQ(caller.ask("Arena.getArenaReward"), "1000 {}");
  EXPECT_EQ(caller.ask("LeagueWeekly.getReward"), "-11001 null");  // the week isn't over
  EXPECT_EQ(caller.ask("LeagueWeekly.jumpUp"), "-7002 null");      // nothing was offered
  EXPECT_EQ(caller.ask("Mission.getMissionList"), "1000 []");
}

TEST(StandinApi, resentRequestIsCarriedOutOnce) {
  Caller caller;
  caller.server.run(enter);
  int bought = 0;
  // The result counts the purchases, so a second execution would answer 2.
  caller.server.on("Store", "buyHeadphone", [&](auto&, auto&, standin::Answer& answer) { answer.result = ++bought; });
  // The command is carried out, but its answer gets lost on the way, and the caller sees a network
  // failure.
  caller.server.fault("Store.buyHeadphone", "lost");
  const Json::Array params{12, "tok-1", 3};

  auto lost = caller.send("Store.buyHeadphone", params, {.vector = "RESENTRESENTRESE"});
  caller.game.step();
  EXPECT_EQ(lost->failure(), WebRequest::Network);
  // With the token ended, a new request can no longer succeed. The 1000 that follows must be the
  // answer kept from the first time.
  caller.server.run([](standin::World& world) { world.players.find(12)->endTokens(); });
  EXPECT_EQ(caller.outcome("Store.buyHeadphone", params, {.vector = "RESENTRESENTRESE"}), "1000 1");
  // Same command and parameters, but without the repeated vector: it counts as new and fails on
  // the token.
  EXPECT_EQ(caller.outcome("Store.buyHeadphone", params), "-3000 null");
  EXPECT_EQ(bought, 1);
  // Entry 0 is the lost request, entry 1 its repetition.
  EXPECT_TRUE(caller.server.log()[1].resent);

  // The last 64 of a player are kept: with the two above these are all.
  caller.server.run([](standin::World& world) { world.players.find(12)->tokens.push_back({"tok-2"}); });
  // 2 + 62 fill the 64 places. These calls need the new token, and they count although they are
  // refused for their meaning. The repetition after them takes up no place of its own.
  for (int i = 0; i < 62; ++i) caller.call("LeagueWeekly.jumpUp", {12, "tok-2"});
  EXPECT_EQ(caller.outcome("Store.buyHeadphone", params, {.vector = "RESENTRESENTRESE"}), "1000 1");
  // One more pushes out the oldest, the purchase. Its vector is then unknown, so the same request
  // is treated as new and meets the ended token.
  caller.call("LeagueWeekly.jumpUp", {12, "tok-2"});
  EXPECT_EQ(caller.outcome("Store.buyHeadphone", params, {.vector = "RESENTRESENTRESE"}), "-3000 null");
}
