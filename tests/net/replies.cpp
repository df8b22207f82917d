/*
 * Checks the path of a command from its arguments to its callback against a scripted server. The
 * Shop commands queue requests, server.replies holds the JSON that answers each command name, and
 * server.settle() has to run before the sent calls or the callbacks' results can be looked at.
 * Besides the result, a reply can carry pushes under "invoke", which reach the game through ports,
 * a broadcast and the static fields of Client. Those fields are shared by the tests, so the
 * fixture sets the token and user id anew each time.
 */
#include "foundation/event_bus.h"
#include "net/commands/platform.h"
#include "net/error_router.h"
#include "net/ports.h"
#include "tests/net/scripted_server.h"
#include "tests/support/test.h"

namespace {

// Commands that ask for something, as the real ones do.
struct Shop : ICommand {
  static Handle list(Reply<std::vector<int32_t>> callback) { return send("Shop", "list", user(), callback); }
  static Handle item(Reply<std::optional<LimitedBuyCount>> callback, CommandOptions options = {}) {
    return send("Shop", "item", user(), callback, options);
  }
  static Handle number(Reply<std::optional<int64_t>> callback) { return send("Shop", "number", user(), callback); }
  static Handle buy(Reply<> callback, int16_t code) { return send("Shop", "buy", user(code), callback); }
  // Uses params() rather than user(), so it travels as [] even though a user id is set.
  static Handle login(Reply<> callback) { return send("Account", "login", params(), callback, {.front = true}); }
  static Handle all(Reply<> callback) {
    return send("Shop", "all",
                params(int16_t(-7), int64_t(1) << 40, 1.0, true, "text", std::string(), std::vector<int16_t>{1, 2},
                       std::vector<int64_t>{}, std::optional<int32_t>(), std::optional<int32_t>(5), Channel::ANDROID,
                       std::optional<std::string>()),
                callback);
  }
};

struct Replies : testing::Test {
  ScriptedServer server;
  Replies() {
    // Static fields outlive a test, and a token left by an earlier one would change the arguments
    // that user() puts in front. The 12 set below is the first argument in the expected texts.
    Client::accessToken = Client::accessTokenNext = "";
    Client::isRefreshAccessToken = false;
    Client::setUserObjectID(12);
    ApiExceptControl::Open();
  }
  ~Replies() override { ApiExceptControl::Close(); }
};

// Makes one entry for "invoke", such as {"method":"waitingSearch","params":[4]}. Nothing is
// escaped, so params has to be JSON already, brackets included.
std::string push(const std::string& name, const std::string& params) {
  return R"({"method":")" + name + R"(","params":)" + params + "}";
}

}  // namespace

TEST_F(Replies, argumentsAsTheyTravel) {
  Shop::all({});
  Shop::buy({}, 7);
  // Set after the first buy was called but before anything is settled. That buy is still expected
  // with null, so the arguments are fixed at the call and not when the request goes out.
  Client::accessToken = "tok-1";
  Shop::buy({}, 7);
  server.settle();
  // Lists travel as text inside a string, "[1,2]" and "[]", while an empty optional becomes null
  // and a filled one its bare value. The enum goes as its number, 1.0 keeps its decimal, and 1 <<
  // 40 arrives with all its digits.
  EXPECT_EQ(server.calls.at(0).params.text(), R"([-7,1099511627776,1.0,true,"text","","[1,2]","[]",null,5,2,null])");
  EXPECT_EQ(server.calls.at(1).params.text(), "[12,null,7]");
  EXPECT_EQ(server.calls.at(2).params.text(), R"([12,"tok-1",7])");
}

TEST_F(Replies, resultsAsTheCallbackTakesThem) {
  struct Case {
    const char* reply;
    const char* list;
    const char* item;
    const char* number;
    // Errors logged by the three commands together, one for each that can't read the result. [1,2]
    // suits only the list, which leaves 2; code 70000 is refused for the item as well, which makes
    // 3. A null or absent result, or a failure code, logs none.
    int errors;
  } cases[] = {
      {R"({"code":1000,"result":[1,2]})",                      "1,2,", "none", "none", 2},
      {R"({"code":1000,"result":{"code":3,"remainCount":9}})", "",     "3:9",  "none", 2},
      {R"({"code":1000,"result":{"code":70000}})",             "",     "none", "none", 3},
      {R"({"code":1000,"result":77})",                         "",     "none", "77",   2},
      {R"({"code":1000,"result":null})",                       "",     "none", "none", 0},
      {R"({"code":1000})",                                     "",     "none", "none", 0},
      {R"({"code":-6004,"result":[1]})",                       "",     "none", "none", 0},
  };
  for (auto& c : cases) {
    for (auto* command : {"Shop.list", "Shop.item", "Shop.number"}) server.replies[command] = c.reply;
    std::string list, item, number;
    int calls = 0;
    // The log keeps growing from case to case, so only the difference belongs to this one.
    size_t errors = server.game.errors().size();
    Shop::list([&](const Handle&, const std::vector<int32_t>& result) {
      for (int each : result) list += std::to_string(each) + ",";
      ++calls;
    });
    Shop::item([&](const Handle&, const std::optional<LimitedBuyCount>& result) {
      item = result ? fmt::format("{}:{}", result->code, result->remainCount) : "none";
      ++calls;
    });
    Shop::number([&](const Handle&, std::optional<int64_t> result) {
      number = result ? std::to_string(*result) : "none";
      ++calls;
    });
    // Runs the callbacks while the locals they refer to still exist. Each must run once even if
    // its result was unreadable or the reply was a failure, hence the 3 calls.
    server.settle();
    EXPECT_EQ(list, c.list) << c.reply;
    EXPECT_EQ(item, c.item) << c.reply;
    EXPECT_EQ(number, c.number) << c.reply;
    EXPECT_EQ(calls, 3) << c.reply;
    EXPECT_EQ(server.game.errors().size() - errors, size_t(c.errors)) << c.reply;
  }
  server.replies["Shop.item"] = R"({"code":-6004,"result":{"code":3}})";
  // The same failure code as in the last case, but readAfterFailure lets the result through. It
  // has no remainCount and is read all the same, so a missing field is no error.
  bool wasRead = false;
  Shop::item([&](const Handle&, const std::optional<LimitedBuyCount>& item) { wasRead = item && item->code == 3; },
             {.readAfterFailure = true});
  server.settle();
  EXPECT_TRUE(wasRead);
}

TEST_F(Replies, aValueThatDoesntFitIsntLogged) {
  server.replies["Shop.number"] = R"({"code":1000,"result":"secret"})";
  server.replies["Shop.item"] = R"({"code":1000,"result":{"code":"secret"}})";
  Shop::number({});
  Shop::item({});
  server.settle();
  // Insists on both errors first, as the loop would pass on an empty log. The item hides its text
  // one level deeper, in a field.
  ASSERT_EQ(server.game.errors().size(), 2);
  for (auto& line : server.game.errors()) EXPECT_EQ(line.find("secret"), line.npos) << line;
}

// All thirteen in one reply, all there when the callback runs.
TEST_F(Replies, pushes) {
  std::string heard;
  // The entry for 1 must be gone at the end: the push replaces the map's contents instead of
  // adding to them.
  std::map<int16_t, int64_t> limitedCounts{
      {1, 1}
  };
  auto note = [&](const std::string& text) { heard += text + "\n"; };
  auto join = [](const std::vector<std::string>& texts) { return fmt::format("{}", fmt::join(texts, "+")); };
  auto codes = [](const std::vector<int32_t>& list) { return fmt::format("{}", fmt::join(list, "+")); };
  server.port(NetPorts::SetOpenMessagePopup) = [&](bool open) { note(open ? "open" : "mail"); };
  BroadcastTunnel<std::string, NoArgs>::Add(EventKeys::Message, [&] { note("message"); });
  server.port(NetPorts::SetPointRewardInfo) = [&](const std::map<int16_t, int32_t>&, const NetPorts::TextLists& themes,
                                                  const std::vector<int32_t>& grades) {
    note(fmt::format("points {} {}", join(themes.at(0)), codes(grades)));
  };
  // The 62 is not in the push, nor is the -1 of the next port; the code that handles
  // limitedSelectCard supplies both.
  server.port(NetPorts::SetPointRewardState) = [&](bool, int32_t, int32_t, PaymentCategory category, bool) {
    note(fmt::format("for {}", int(category)));
  };
  server.port(NetPorts::SetPointRewardMessage) = [&](bool, int64_t id, bool isLimited) {
    note(fmt::format("limited {} {}", id, isLimited));
  };
  server.port(NetPorts::SetEventCardInfo) = [&](const NetPorts::EventCards& c) {
    note(fmt::format("event {} {} {} {} {} {} {}", join(c.themes.at(0)), join(c.groups.at(0)), join(c.cards.at(0)),
                     join(c.artists.at(0)), codes(c.grades), c.itemCode, c.groupLimited));
  };
  // Hands out a pointer to the local map, so the handler writes straight into what the test
  // compares.
  server.port(NetPorts::LimitedCountMap) = [&] { return &limitedCounts; };
  server.port(NetPorts::SetMusicBattleWaitCount) = [&](int32_t count) { note(fmt::format("waiting {}", count)); };
  server.port(NetPorts::AddDuplicateBgCodes) = [&](const std::vector<int32_t>& list) { note("bg " + codes(list)); };
  server.port(NetPorts::AddDuplicateProfileCodes) = [&](const std::vector<int32_t>& list) {
    note("profile " + codes(list));
  };

  // Stands first so that each of the others can be added with a comma before it. "unknown" sits
  // among them to show that a method nobody handles doesn't stop those after it.
  std::string invoke = push("refreshAccessToken", R"(["tok-1"])");
  for (auto& [name, params] : std::vector<std::pair<const char*, const char*>>{
           {"sendCardPackInPostBox",       "[]"                                                          },
           {"unknown",                     "[1]"                                                         },
           {"exceedMaxCardInventory",      "[]"                                                          },
           {"comebackAttendanceAvailable", "[]"                                                          },
           {"diamondStatus",               "[10,20]"                                                     },
           {"selectCardAvailable",         R"([{"itemCode":1,"code":44}])"                               },
           {"limitedSelectCard",           R"([{"isLimited":true,"themeList":["a","b"],"grade":3}])"     },
           {"eventSelectCard",
            R"([{"itemCode":9,"groupLimited":true,"themeList":["t"],"groupList":["g"],"cardList":["c"],)"
            R"("artist":["x","y"],"grade":2}])"                                                          },
           {"limitedRecommendStore",       R"([{"code":5,"remainCount":50},{"code":6,"remainCount":60}])"},
           {"waitingSearch",               "[4]"                                                         },
           {"duplidateBg",                 "[1,2]"                                                       },
           {"duplidateProfile",            "[3]"                                                         },
           {"updateMissionProgress",       "[]"                                                          },
  })
    invoke += "," + push(name, params);
  server.replies["Shop.buy"] = R"({"code":1000,"invoke":[)" + invoke + "]}";
  Shop::buy([&](const Handle&) { note("callback"); }, 1);
  server.settle();

  // The lines follow the order of the pushes, and "callback" comes last because all pushes are
  // handled before it. limitedSelectCard alone accounts for three lines, from "points" to
  // "limited".
  EXPECT_EQ(heard,
            "mail\nmessage\npoints a+b 3\nfor 62\nlimited -1 true\nevent t g c x+y 2 9 true\nwaiting 4\nbg "
            "1+2\nprofile 3\ncallback\n");
  EXPECT_TRUE(Client::isNewMessage && Client::exceedMaxCardInventory && Client::isComebackAttendance);
  EXPECT_EQ(Client::diamondPaid, 10);
  EXPECT_EQ(Client::diamondFree, 20);
  EXPECT_EQ(Client::selectCardCode, 44);
  EXPECT_EQ(limitedCounts, (std::map<int16_t, int64_t>{
                               {5, 50},
                               {6, 60}
  }));
  EXPECT_EQ(Client::accessToken, "tok-1");

  // They come with a failure, too, and a faulty one doesn't keep the others away.
  server.replies["Shop.buy"] =
      R"({"code":-6004,"invoke":[)" + push("diamondStatus", R"(["x"])") + "," + push("waitingSearch", "[5]") + "]}";
  heard.clear();
  Shop::buy([&](const Handle& reply) { note(std::to_string(reply->code())); }, 1);
  server.settle();
  EXPECT_EQ(heard, "waiting 5\n-6004\n");
  // Still the value from the first reply, since "x" is no number and the faulty push changes
  // nothing.
  EXPECT_EQ(Client::diamondPaid, 10);
  EXPECT_EQ(NetworkHandler::lastErrorCode, -6004);
}

TEST_F(Replies, missionProgress) {
  std::string heard;
  // Makes a port that answers with its own name and the mission's code, so the notice shows which
  // of the four was asked.
  auto owner = [](const char* name) {
    return [name](const MissionInfo& info) { return name + std::to_string(info.code); };
  };
  server.port(NetPorts::RefreshMission) = owner("mission");
  server.port(NetPorts::RefreshEventMission) = owner("event");
  server.port(NetPorts::RefreshStarPassMission) = owner("pass");
  server.port(NetPorts::RefreshMusicContentsMission) = owner("music");
  server.port(NetPorts::AddLocalNotice) = [&](int32_t type, const std::string& text) {
    heard += fmt::format("{} {}\n", type, text);
  };
  // An entry that is no mission and must be passed over; it also lets each later one begin with a
  // comma.
  std::string infos = "null";
  // -1 and 8 lie just outside the categories that have an owner and must give no notice.
  for (int category = -1; category <= 8; ++category)
    for (auto* state : {R"("status":1,"progress":3)", R"("status":0,"progress":0)", R"("status":0,"progress":1)"})
      infos += fmt::format(R"(,{{"code":{},"category":{},{}}})", category, category, state);
  server.replies["Shop.buy"] = R"({"code":1000,"invoke":[)" + push("updateMissionProgress", "[" + infos + "]") + "]}";
  Shop::buy({}, 1);
  server.settle();
  // Three states were sent for each category, yet 0 to 7 give one plain notice each, with the
  // category as its type. Only 5 and 6 give another, with 100 added: 105 and 106. These come after
  // all the plain ones, although the entries were sent category by category.
  EXPECT_EQ(heard,
            "0 mission0\n1 mission1\n2 event2\n3 pass3\n4 pass4\n5 event5\n6 event6\n7 music7\n"
            "105 event5\n106 event6\n");
}

// The token comes with the sign-in's reply. With none held it counts at once; a renewed one only when the server has
// been told, which it is before the reply's own callback runs.
TEST_F(Replies, accessToken) {
  std::string heard;
  // Empties the list as well, so each check sees only what was sent since the one before.
  auto sentTokens = [&] {
    std::string text;
    for (auto& call : server.calls) text += call.command + call.params.text() + " ";
    server.calls.clear();
    return text;
  };
  server.replies["Account.login"] = R"({"code":1000,"invoke":[)" + push("refreshAccessToken", R"(["first"])") + "]}";
  Shop::login([&](const Handle&) { heard += Client::accessToken + " "; });
  server.settle();
  EXPECT_EQ(sentTokens(), R"(Account.login[] Account.applyAccessToken[12,"first"] )");

  server.replies["Account.login"] = R"({"code":1000,"invoke":[)" + push("refreshAccessToken", R"(["second"])") + "]}";
  Shop::login([&](const Handle&) { heard += Client::accessToken + " "; });
  Shop::buy([&](const Handle&) { heard += "buy "; }, 1);  // goes out while the swap waits
  server.settle();
  // The buy and applyAccessToken still carry "first": the new token isn't used for sending until
  // the server has been told.
  EXPECT_EQ(sentTokens(), R"(Account.login[] Shop.buy[12,"first",1] Account.applyAccessToken[12,"first"] )");
  // The second sign-in's callback runs after that of the buy, although it was asked for earlier,
  // and by then finds "second" in place.
  EXPECT_EQ(heard, "first buy second ");
}
