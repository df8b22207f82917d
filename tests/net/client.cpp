#include "net/client.h"

#include "net/ports.h"
#include "tests/net/scripted_server.h"
#include "tests/support/test.h"

namespace {

// Asks for commands "T.a", "T.b", ... and notes whose callbacks run.
struct Asker {
  ScriptedServer server;
  std::string called;
  Handle failed;

  Asker() {
    Client::exceptionHandler.unregistAll();
    Client::exceptionHandler.regist([this](const Handle& handle) { failed = handle; });
  }
  ~Asker() { Client::exceptionHandler.unregistAll(); }

  Handle ask(const std::string& name, bool front = false) {
    NetworkHandler::Request request{
        .callback = [this, name](const Handle&) { called += name; }, .clazz = "T", .method = name};
    return front ? Client::requestFront(request) : Client::request(request);
  }
  std::string sent() const {
    std::string names;
    for (auto& call : server.calls) names += call.command.substr(2);
    return names;
  }
};

std::string headerOf(const WebRequest::Ask& ask, std::string_view name) {
  for (auto& [key, value] : ask.headers)
    if (key == name) return value;
  return "absent";
}

}  // namespace

TEST(Client, sendsOneAtATimeInQueueOrder) {
  struct Case {
    const char* what;
    void (*act)(Asker&);
    const char* sent;
    const char* called;
  } cases[] = {
      {"in order",
       [](Asker& a) {
         a.ask("a");
         a.ask("b");
         a.ask("c");
       }, "abc", "abc"},
      {"front goes first",
       [](Asker& a) {
         a.ask("a");
         a.ask("b");
         a.ask("c", true);
       }, "cab", "cab"},
      {"front overtakes all but the one in flight",
       [](Asker& a) {
         a.ask("a");
         a.ask("b");
         a.server.game.step();
         a.ask("c", true);
       }, "acb", "acb"},
      {"cancelled",
       [](Asker& a) {
         a.ask("a")->cancel();
         a.ask("b");
       }, "b",   "b"  },
      {"cancelled in flight",
       [](Asker& a) {
         auto handle = a.ask("a");
         a.server.game.step();
         handle->cancel();
         a.ask("b");
       }, "ab",  "b"  },
      {"held, then let go",
       [](Asker& a) {
         a.ask("a");
         a.server.game.step();
         Client::pause(true);
         a.ask("b");
         a.server.settle();
         EXPECT_EQ(a.sent() + a.called, "aa");
         Client::pause(false);
       }, "ab",  "ab" },
      {"all stopped",
       [](Asker& a) {
         a.ask("a");
         a.server.game.step();
         a.ask("b");
         a.ask("c");
         Client::stopAll();
         a.ask("d");
       }, "ad",  "d"  },
      {"stopped by a callback that goes on asking",
       [](Asker& a) {
         Client::request({.callback =
                              [&a](const Handle& reply) {
                                Client::stopAll();
                                EXPECT_TRUE(reply->isSucceed());
                                a.ask("c");
                              },
                          .clazz = "T",
                          .method = "a"});
         a.ask("b");
       }, "ac",  "c"  },
      {"a callback that throws",
       [](Asker& a) {
         Client::request(
             {.callback = [](const Handle&) { throw std::runtime_error("oops"); }, .clazz = "T", .method = "a"});
         a.ask("b");
       }, "ab",  "b"  },
  };
  for (auto& c : cases) {
    Asker asker;
    c.act(asker);
    asker.server.settle(5);
    EXPECT_EQ(asker.sent(), c.sent) << c.what;
    EXPECT_EQ(asker.called, c.called) << c.what;
    EXPECT_EQ(asker.server.mostRunning, 1) << c.what;
  }
}

TEST(Client, envelopeAndHeaders) {
  Asker asker;
  Client::setAssetVersion(57);
  Client::request({
      .ignoreAsset = true, .clazz = "Attendance", .method = "getAttendanceInfo", .paramz = {12, "tok-1"}
  });
  asker.ask("b");
  asker.server.settle();
  auto& ask = asker.server.calls.at(0).ask;
  std::string iv = headerOf(ask, "X-Vimbrel-AES-IV");
  EXPECT_EQ(iv.size(), 16);
  EXPECT_EQ(iv.find_first_not_of("ABCDEFGHIJKLMNOPQRSTUVWXYZ"), iv.npos);
  EXPECT_EQ(Cipher::decrypt(iv, ask.body),
            R"({"class":"Attendance","method":"getAttendanceInfo","params":[12,"tok-1"]})");
  EXPECT_EQ(ask.method + " " + ask.url, "POST http://game.test/api");
  EXPECT_EQ(headerOf(ask, "X-Vimbrel-API-Version"), "8");
  EXPECT_EQ(headerOf(ask, "X-Vimbrel-Asset-Version"), "57");
  EXPECT_EQ(headerOf(ask, "X-Vimbrel-Asset-Ignore"), "true");
  EXPECT_EQ(headerOf(ask, "X-Vimbrel-Class-Version"), "absent");
  EXPECT_EQ(headerOf(asker.server.calls.at(1).ask, "X-Vimbrel-Asset-Ignore"), "false");
}

TEST(Client, timers) {
  struct Case {
    std::optional<std::pair<double, double>> timer;
    double failsAfter;
    double wait, dispose, timeout;
    NetworkHandler::STATUS status;
  } cases[] = {
      {{},           20,  20,   120, 20, NetworkHandler::FailedTimeout          },
      {{},           121, 20,   120, 20, NetworkHandler::FailedTimeoutAndDispose},
      {{{-1, -1}},   20,  20,   20,  20, NetworkHandler::FailedTimeoutAndDispose},
      {{{15, 10}},   15,  15,   15,  15, NetworkHandler::FailedTimeoutAndDispose},
      {{{15, 30}},   15,  15,   30,  15, NetworkHandler::FailedTimeout          },
      {{{60, -1}},   10,  60,   60,  60, NetworkHandler::FailedTimeout          },
      {{{20.9, 50}}, 20,  20.9, 50,  20, NetworkHandler::FailedTimeout          },
      {{{0.5, -1}},  1,   0.5,  0.5, 1,  NetworkHandler::FailedTimeoutAndDispose},
  };
  for (auto& c : cases) {
    Asker asker;
    asker.server.answers.push_back({WebRequest::TimedOut, "", c.failsAfter});
    auto handle = asker.ask("a");
    if (c.timer) EXPECT_EQ(handle->setTimer(c.timer->first, c.timer->second), handle);
    asker.server.settle(c.failsAfter + 2);
    EXPECT_EQ(handle->waitTimeSec, c.wait);
    EXPECT_EQ(handle->disposeTimeSec, c.dispose);
    EXPECT_EQ(asker.server.calls.at(0).ask.timeout, c.timeout);
    EXPECT_EQ(handle->status, c.status);
    EXPECT_EQ(asker.failed, handle);
  }
}

TEST(Client, outcomes) {
  using enum NetworkHandler::STATUS;
  struct Case {
    ScriptedServer::Answer answer;
    NetworkHandler::STATUS status;
    int32_t code;
  } cases[] = {
      {{WebRequest::None, R"({"code":1000})"},            Succeed,       1000  },
      {{WebRequest::None, R"({"code":0,"invoke":null})"}, Succeed,       0     },
      {{WebRequest::None, R"({"code":-6004})"},           FailedAPI,     -6004 },
      {{WebRequest::None, "[1,2]"},                       None,          0     },
      {{WebRequest::None, "null"},                        None,          0     },
      {{WebRequest::None, "<html>"},                      None,          0     },
      {{WebRequest::None, ""},                            HttpDataError, -30002},
      {{WebRequest::Network, ""},                         HttpDataError, -30002},
      {{WebRequest::Network, "half"},                     FailedTimeout, -32003},
      {{WebRequest::Http, ""},                            HttpDataError, -30002},
      {{WebRequest::Http, "sorry"},                       FailedTimeout, -32003},
      {{WebRequest::TimedOut, ""},                        FailedTimeout, -32003},
  };
  for (auto& c : cases) {
    Asker asker;
    asker.server.answers.push_back(c.answer);
    auto handle = asker.ask("a");
    asker.server.settle();
    EXPECT_EQ(handle->status, c.status) << c.answer.body;
    EXPECT_EQ(handle->code(), c.code) << c.answer.body;
    EXPECT_EQ(asker.called, c.status == Succeed ? "a" : "") << c.answer.body;
    if (c.status != Succeed) EXPECT_EQ(NetworkHandler::lastErrorCode, c.code);
  }
}

TEST(Client, encryptedReplies) {
  Client::isDecrypted = true;
  struct Case {
    std::string body;
    int32_t code;
  } cases[] = {
      {"not Base64!", -2003},
      {"QUJD", -2003}, // no whole block
      {Cipher::encrypt("AAAAAAAAAAAAAAAA", std::string(48, 'x')).substr(0, 64), -2003}, // the end is missing
  };
  for (auto& c : cases) {
    Asker asker;
    asker.server.answers.push_back({WebRequest::None, c.body});
    auto handle = asker.ask("a");
    asker.server.settle();
    EXPECT_EQ(handle->code(), c.code) << c.body;
    EXPECT_EQ(handle->status, NetworkHandler::FailedAPI);
    asker.ask("b");
    asker.server.settle();
    EXPECT_EQ(asker.called, "b");
  }
  Client::isDecrypted = false;
}

TEST(Client, withoutAKeyNothingIsSent) {
  Asker asker;
  Cipher::close();
  auto provider = NetPorts::CopyStringManaged.Exchange([](int32_t, int32_t) { return std::string("short"); });
  auto first = asker.ask("a"), second = asker.ask("b");
  asker.server.settle();
  EXPECT_EQ(asker.sent(), "");
  EXPECT_EQ(first->code(), -30002);
  EXPECT_EQ(second->code(), -30002);
  EXPECT_EQ(asker.server.game.errors().size(), 1);
  NetPorts::CopyStringManaged = provider;
  Client::requestRetry(first);
  asker.server.settle();
  EXPECT_EQ(asker.called, "a");
}

// After a silence the server may have done the work: it knows the same bytes again, and answers as it did.
TEST(Client, retry) {
  Client::isDecrypted = true;
  Asker asker;
  asker.server.answers = {{WebRequest::TimedOut}};
  auto first = asker.ask("a");
  asker.server.settle();
  EXPECT_EQ(asker.failed, first);
  asker.ask("b");
  asker.server.settle();
  EXPECT_EQ(Client::requestRetry(first), first);
  asker.server.settle();
  EXPECT_EQ(asker.called, "ba");  // readable, although another vector was used in between
  auto &sent = asker.server.calls.at(0).ask, &again = asker.server.calls.at(2).ask;
  EXPECT_EQ(again.body, sent.body);
  EXPECT_EQ(again.headers, sent.headers);

  asker.server.replies["T.c"] = R"({"code":-1004})";
  auto refused = asker.ask("c")->setTimer(60, -1);
  asker.server.settle();
  auto fresh = Client::requestRetry(refused);
  EXPECT_NE(fresh, refused);
  EXPECT_TRUE(refused->isCanceled());
  EXPECT_EQ(fresh->waitTimeSec, 20);
  asker.server.settle();
  EXPECT_NE(asker.server.calls.at(4).ask.body, asker.server.calls.at(3).ask.body);
  Client::isDecrypted = false;
}

TEST(Client, whatTheDeviceKeeps) {
  Headless game;
  EXPECT_EQ(Client::assetVersion(), 0);
  EXPECT_EQ(Client::userObjectID(), 0);
  EXPECT_FALSE(Client::IsExistUserObjectID());
  Client::setUserObjectID(9'000'000'000);
  EXPECT_EQ(preferences().getText("fkgiruw2k3i3"), "9000000000");
  EXPECT_EQ(Client::userObjectID(), 9'000'000'000);
  preferences().setText("fkgiruw2k3i3", "12x");
  EXPECT_EQ(Client::userObjectID(), 0);
}

TEST(Client, abandonedTransfersWaitForTheEndOfAPlay) {
  Asker asker;
  asker.server.answers = {{WebRequest::TimedOut}};
  asker.ask("a");
  asker.server.settle();
  int released = 0;
  asker.server.whenReleased = [&] { ++released; };
  NetworkHandler::updateDisposeEnabled = false;
  asker.failed = nullptr;
  NetworkHandler::updateDispose();
  EXPECT_EQ(released, 0);
  NetworkHandler::updateDisposeEnabled = true;
  NetworkHandler::updateDispose();
  EXPECT_EQ(released, 1);
}
