/*
 * Checks how ApiExceptControl turns a refused or lost request into a popup, a retry, a reset or a
 * call back to the caller. A test scripts the server's answers, sends requests with buy and lets
 * the game run with settle. The ports write what they are asked into one text, heard, which take
 * hands over and empties, so the order of the lines counts too. A popup can pause the queue; close
 * answers the newest one, and the test then reads what followed. Client and ApiExceptControl are
 * used through statics, so the fixture sets them up before a test and closes the router after it.
 */
#include "net/error_router.h"
#include "net/network_control.h"
#include "net/ports.h"
#include "tests/net/scripted_server.h"
#include "tests/support/test.h"

namespace {

// The popups note their names and stay open until the test closes them.
struct Router : testing::Test {
  ScriptedServer server;
  std::string heard;
  std::vector<NetPorts::Answer> popups;

  // A lists what the popup is given before its answer callback: popup<int32_t>("failed") called
  // with -1004 adds "failed -1004" and a line end, popup<>("asset") just the name. The answer is
  // kept rather than called, which leaves the popup open.
  template <class... A>
  auto popup(const char* name) {
    return [this, name](A... about, NetPorts::Answer answer) {
      heard += name;
      ((heard += fmt::format(" {}", about)), ...);
      heard += "\n";
      popups.push_back(answer);
    };
  }
  Action note(const char* name) {
    return [this, name] { heard += std::string(name) + "\n"; };
  }

  Router() {
    // These are static and outlive a test, so a renewed token or a pause left by an earlier test
    // would otherwise change this one.
    Client::accessToken = "old";
    Client::isRefreshAccessToken = false;
    Client::pause(false);
    server.port(NetPorts::OpenNetworkFailedPopup) = popup<int32_t>("failed");
    server.port(NetPorts::OpenNetworkIrreducibleFailedPopup) = popup<int32_t>("irreducible");
    server.port(NetPorts::OpenHttpErrorPopup) = popup<std::string>("http");
    // The result is logged as JSON text, so the string x appears with its quotes in the expected
    // texts.
    server.port(NetPorts::OpenLoginRestriction) = [this](const Handle& handle, NetPorts::Answer answer) {
      popup<std::string>("restricted")(handle->result().text(), answer);
    };
    server.port(NetPorts::OpenDuplicateLoginPopup) = popup<>("duplicate");
    server.port(NetPorts::OpenAssetDataUpdatedPopup) = popup<>("asset");
    server.port(NetPorts::OpenServerMainternancePopup) = popup<>("maintenance");
    server.port(NetPorts::OpenLocalePopup) = popup<int32_t>("locale");
    server.port(NetPorts::OpenClientUpdatedPopup) = note("client");
    server.port(NetPorts::Reset) = note("reset");
    server.port(NetPorts::Quit) = note("quit");
    server.port(NetPorts::ClearAccount) = [this](bool all) { heard += all ? "clear all\n" : "clear\n"; };
    server.port(NetPorts::ActiveLoading) = note("loading");
    ApiExceptControl::Open();
  }
  ~Router() override { ApiExceptControl::Close(); }

  // The token is copied into the parameters at the time of the call. A request that is still
  // queued when the token changes therefore carries the old one, which the Tokens tests build on.
  Handle buy(const std::string& item) {
    return Client::request({
        .callback = [this, item](const Handle& reply) { heard += fmt::format("{} {}\n", item, reply->code());    },
        .clazz = "Shop",
        .method = "buy",
        .paramz = { 12, Client::accessToken, item}
    });
  }
  void close(bool isOk) {
    ASSERT_FALSE(popups.empty());
    // Taken off the list before it is called, because an answer that opens another popup would
    // push onto popups.
    auto answer = popups.back();
    popups.pop_back();
    answer(isOk);
    server.settle();
  }
  std::string take() { return std::exchange(heard, ""); }
  std::string sent() {
    std::string text;
    for (auto& call : server.calls) text += call.command + call.params.text() + " ";
    server.calls.clear();
    return text;
  }
};

}  // namespace

// A null ok marks codes that leave nothing to answer and don't pause the queue. For -1004 a yes
// sends the request again; the script held a single answer, so the retry meets the default reply
// and logs "a 1000". A no resets, and the callback isn't heard.
TEST_F(Router, whatEachCodeDoes) {
  struct Case {
    int32_t code;
    const char* opens;
    const char* ok;
    const char* other;
  } cases[] = {
      {-1004, "failed -1004\n",      "loading\na 1000\n",  "reset\n"           },
      {-3011, "restricted \"x\"\n",  "quit\n",             "quit\n"            },
      {-3012, "restricted \"x\"\n",  "quit\n",             "quit\n"            },
      {-3009, "duplicate\n",         "clear all\nreset\n", "clear all\nreset\n"},
      {-2003, "client\n",            nullptr,              nullptr             },
      {-2002, "asset\n",             "reset\n",            "reset\n"           },
      {-1008, "maintenance\n",       "reset\n",            "reset\n"           },
      {-6004, "a -6004\n",           nullptr,              nullptr             },
      {-6005, "irreducible -6005\n", "reset\n",            "reset\n"           },
      {-1,    "irreducible -1\n",    "reset\n",            "reset\n"           },
      {0,     "a 0\n",               nullptr,              nullptr             },
  };
  for (auto& c : cases)
    for (bool isOk : {true, false}) {
      server.answers = {
          {WebRequest::None, fmt::format(R"({{"code":{},"result":"x"}})", c.code)}
      };
      buy("a");
      server.settle();
      EXPECT_EQ(take(), c.opens);
      EXPECT_EQ(Client::isPaused(), c.ok != nullptr) << c.code;
      if (!c.ok) continue;
      close(isOk);
      EXPECT_EQ(take(), isOk ? c.ok : c.other) << c.code;
      EXPECT_FALSE(Client::isPaused());
    }
}

// A timeout and an HTTP error share the code -32003, while a network failure gives -30002. In the
// end a was sent four times, as calls 0 to 3, and b once, as call 4, which makes five.
TEST_F(Router, aLostAnswerIsAskedForAgain) {
  server.answers = {
      {WebRequest::TimedOut},
      {WebRequest::Network},
      {WebRequest::Http, "sorry"}
  };
  buy("a");
  server.settle();
  buy("b");  // waits behind the popup, and behind the retry
  server.settle();
  EXPECT_EQ(take(), "failed -32003\n");
  close(true);
  EXPECT_EQ(take(), "loading\nfailed -30002\n");
  close(true);
  EXPECT_EQ(take(), "loading\nfailed -32003\n");
  close(true);
  EXPECT_EQ(take(), "loading\na 1000\nb 1000\n");
  ASSERT_EQ(server.calls.size(), 5);
  for (size_t i : {1, 2, 3}) EXPECT_EQ(server.calls[i].ask.body, server.calls[0].ask.body);
}

// Who waited when the popup opened may have given up before the player answers.
TEST_F(Router, aRetryThatNobodyWaitsForTakesItsSignAway) {
  // True while the popup opens, false by the time it is answered. The retry still puts the loading
  // sign up, then has to take it down before the callback runs.
  bool isHeld = true;
  server.port(NetPorts::IsLoadingHeld) = [&] { return isHeld; };
  server.port(NetPorts::CompleteLoading) = note("complete");
  server.answers = {{WebRequest::TimedOut}};
  buy("a");
  server.settle();
  isHeld = false;
  take();
  close(true);
  EXPECT_EQ(take(), "loading\ncomplete\na 1000\n");
}

// What the caller asks for next belongs to the same wait.
TEST_F(Router, aRetryKeepsTheScreenUntilAllIsAnswered) {
  server.port(NetPorts::ActiveLoadingTwo) = note("kept");
  server.port(NetPorts::CompleteLoadingTwo) = note("free");
  server.answers = {{WebRequest::TimedOut}};
  // b is asked for from inside a's callback, while the retry still holds the screen. "free" comes
  // after b's line, so the screen is given back once both are answered.
  auto askOn = [this](const Handle&) {
    heard += "a\n";
    buy("b");
  };
  Client::request({.callback = askOn, .clazz = "Shop", .method = "buy"});
  server.settle();
  take();
  close(true);
  EXPECT_EQ(take(), "loading\nkept\na\nb 1000\nfree\n");
}

TEST_F(Router, failuresThatTheCallerWants) {
  server.answers = {{WebRequest::TimedOut}};
  // Setting the option after the request is early enough, because a transfer is never done in the
  // frame it began in.
  buy("a")->setExternalOption(ApiExceptControl::FLAG_IGNORE);
  server.settle();
  EXPECT_EQ(take(), "a -32003\n");

  ApiExceptControl::Close();
  server.answers = {{WebRequest::TimedOut}};
  buy("a")->setExternalOption(ApiExceptControl::FLAG_IGNORE);
  server.settle();
  EXPECT_EQ(take(), "");  // closed, it calls nobody
}

// The borders of the codes that are handed back, from the outside and from the inside.
TEST_F(Router, featureCodes) {
  // Both ends of a range count. The codes just outside must not be handed back, so two ranges may
  // not touch: -6005 lies between two of them and gets the irreducible popup instead.
  const std::pair<int, int> ranges[] = {
      {-18002, -18002},
      {-16009, -16006},
      {-16002, -16001},
      {-15006, -15001},
      {-14015, -14015},
      {-14008, -14006},
      {-14003, -14003},
      {-13003, -13000},
      {-12010, -12008},
      {-11003, -11001},
      {-10002, -10001},
      {-9014,  -9014 },
      {-9008,  -9007 },
      {-9005,  -9004 },
      {-9002,  -9000 },
      {-8028,  -8028 },
      {-8026,  -8026 },
      {-8013,  -8013 },
      {-8011,  -8011 },
      {-8008,  -8008 },
      {-7019,  -7019 },
      {-7013,  -7012 },
      {-7010,  -7010 },
      {-7002,  -7002 },
      {-6056,  -6050 },
      {-6038,  -6038 },
      {-6032,  -6031 },
      {-6018,  -6018 },
      {-6011,  -6011 },
      {-6009,  -6009 },
      {-6007,  -6006 },
      {-6004,  -6004 },
      {-6002,  -6001 },
      {-5119,  -5105 },
      {-5007,  -5006 },
      {-5002,  -5000 },
      {-3127,  -3123 },
      {-3120,  -3100 },
      {-3008,  -3008 },
      {-3006,  -3006 },
      {-3002,  -3001 }
  };
  // Gives Except a failed handler built by hand, with no server in between. called is read as soon
  // as Except returns, so a callback made later wouldn't count.
  auto isHandedBack = [&](int code) {
    bool called = false;
    auto handle =
        std::make_shared<NetworkHandler>(NetworkHandler::Request{.callback = [&](const Handle&) { called = true; }});
    handle->response = protocol::Response{code, {}, {}};
    handle->status = NetworkHandler::FailedAPI;
    ApiExceptControl::Except(handle);
    return called;
  };
  int count = 0;
  for (auto [least, most] : ranges) {
    for (int code = least; code <= most; ++code, ++count) EXPECT_TRUE(isHandedBack(code)) << code;
    for (int neighbour : {least - 1, most + 1}) EXPECT_FALSE(isHandedBack(neighbour)) << neighbour;
  }
  // The sum of the range sizes, such as 21 for -3120 to -3100, so a code lost from the table
  // itself is noticed too.
  EXPECT_EQ(count, 116);
}

TEST_F(Router, twoPopupsHoldTheQueueUntilBothAreClosed) {
  // Code 0 makes Except fall back on this value, so the first popup shows -6005.
  NetworkHandler::lastErrorCode = -6005;
  ApiExceptControl::Except(0, [&] { heard += "mine\n"; });
  // This callback throws when its popup is closed. The exception must neither get out of close nor
  // release the queue early.
  ApiExceptControl::Except(-77, [] { throw std::runtime_error("oops"); });
  EXPECT_EQ(take(), "irreducible -6005\nirreducible -77\n");
  buy("a");
  // Closes the newer popup, -77. The other is still open, so a stays queued.
  close(true);
  EXPECT_EQ(take(), "");
  close(true);
  EXPECT_EQ(take(), "mine\na 1000\n");
}

// --- An expired access token. The server takes only the newest one.

struct Tokens : Router {
  // The token that the server takes at the moment. Changing it after buy makes the request already
  // queued outdated.
  std::string valid = "old";
  int signIns = 0, signInResult = 1000;

  Tokens() {
    // buy puts the token second, hence at(1). A token other than valid is refused with -3000, the
    // code that leads to a sign-in.
    server.answerBy = [this](const ScriptedServer::Call& call) {
      bool isKnown = *call.params.as<Json::Array>()->at(1).as<std::string>() == valid;
      return isKnown ? R"({"code":1000})" : R"({"code":-3000})";
    };
    server.port(NetPorts::UpdateAccessToken) = [this](const std::function<void(int32_t)>& done) {
      ++signIns;
      if (signInResult == 1000) Client::accessToken = valid;
      done(signInResult);
    };
  }
};

TEST_F(Tokens, renewed) {
  buy("a");
  valid = "new";
  server.settle();
  EXPECT_EQ(take(), "a 1000\n");
  // The retry has the new token swapped into parameters that the caller had filled with the old
  // one.
  EXPECT_EQ(sent(), R"(Shop.buy[12,"old","a"] Shop.buy[12,"new","a"] )");
  EXPECT_EQ(signIns, 1);
}

TEST_F(Tokens, queuedRequestsThatStillCarryTheOldOne) {
  for (auto* item : {"a", "b", "c", "d", "e"}) buy(item);
  valid = "new";
  server.settle();
  EXPECT_EQ(take(), "a 1000\nb 1000\nc 1000\nd 1000\ne 1000\n");
  EXPECT_EQ(signIns, 1);
}

TEST_F(Tokens, notRenewed) {
  valid = "new";
  signInResult = -1000;
  buy("a");
  server.settle();
  EXPECT_EQ(take(), "locale 1019\n");
  // Unlike the popups that the first test closes, this one doesn't pause the queue.
  EXPECT_FALSE(Client::isPaused());
  close(true);
  EXPECT_EQ(take(), "reset\n");
}

TEST_F(Tokens, aServerThatAcceptsNone) {
  // answerBy goes before replies, so it is cleared for this fixed refusal to count. The sign-in
  // succeeds but its token is refused as well; that has to end in the popup, as another sign-in
  // would start an endless round.
  server.replies["Shop.buy"] = R"({"code":-3000})";
  server.answerBy = nullptr;
  buy("a");
  server.settle();
  EXPECT_EQ(take(), "locale 1019\n");
  EXPECT_EQ(signIns, 1);
}
