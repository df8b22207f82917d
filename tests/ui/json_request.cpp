/*
 * Sends requests to a web server run by the test itself and compares what the callback receives
 * with what is expected. The server's handler chooses its behaviour by path or echoes the request.
 * Requests run as tasks of the CoroutineTaskManager, so that has to exist first, and the game has
 * to be stepped before an answer arrives.
 */
#include "ui/json_request.h"

#include "foundation/task_manager.h"
#include "tests/support/test.h"
#include "tests/support/web_server.h"
#include "ui/ports.h"

using namespace EngineExtension;

namespace {

// Puts the whole outcome into one string for the tables. An empty body leaves a space at the end,
// which the expected texts need too.
std::string told(const ResponseData& r) {
  return fmt::format("{}{}{}{} {}", r.responseCode, r.isSuccess ? " success" : "", r.isTimeOut ? " time-out" : "",
                     r.isNetworkError ? " network" : "", r.response_byte);
}

}  // namespace

TEST(JsonRequest, answersAndFailures) {
  WebServer server([](const WebServer::Request& r) {
    if (r.path == "/missing") return webAnswer(404, "no such song");
    // The request is held without an answer, so that the client runs into its time-out.
    if (r.path == "/silent") r.keep({});
    // An empty answer ends the connection without a response, which counts as a network failure
    // but not as a time-out.
    if (r.path == "/closed") return std::string();
    return webAnswer(200, r.method + r.body);
  });
  Headless game;
  Object::create("Game")->add<CoroutineTaskManager>();
  struct Case {
    std::string url;
    bool isGet;
    // A timeOut of 0 or -1 falls back to 10 seconds.
    int timeOut, seconds;  // after which it ends
    std::string told;
  } cases[] = {
      {server.address() + "/a",       false, 10, 1,  "200 success POST{}" },
      {server.address() + "/a",       true,  10, 1,  "200 success GET"    },
      {server.address() + "/missing", false, 10, 1,  "404 no such song"   },
      {server.address() + "/silent",  false, 7,  7,  "0 time-out network "},
      {server.address() + "/silent",  false, 0,  10, "0 time-out network "},
      {server.address() + "/silent",  false, -1, 10, "0 time-out network "},
      {server.address() + "/closed",  false, 10, 1,  "0 network "         },
      {"http://127.0.0.1:1/",         false, 10, 1,  "0 network "         },
  };
  for (auto& c : cases) {
    SCOPED_TRACE(c.url + " " + c.told);
    std::vector<std::string> answers;
    RequestData data(c.url, "{}", [&](const ResponseData& r) { answers.push_back(told(r)); }, c.timeOut);
    CoroutineTaskManager::AddTask(WebRequestFromJson(std::move(data), HeaderType::Normal, c.isGet));
    // Stops one second short of the expected end, where nothing may have been told yet. With 7
    // seconds that is six steps, and the seventh brings the answer.
    for (int i = 1; i < c.seconds; ++i) game.step(1);
    EXPECT_TRUE(answers.empty());
    game.step(1);
    game.step(0.1);
    ASSERT_EQ(answers.size(), 1u);
    EXPECT_EQ(answers[0], c.told);
  }
}

TEST(JsonRequest, headers) {
  WebServer server([](const WebServer::Request& r) { return webAnswer(200, r.headers); });
  Headless game;
  Object::create("Game")->add<CoroutineTaskManager>();
  // SequentialLogin takes its Accept from here, and QuarvAccount its Authorization from the next
  // setting.
  UIPorts::sequentialRequestHeader = "application/queue";
  UIPorts::apiHeader = "Bearer 5";
  struct Case {
    HeaderType type;
    std::string contentType, accept, authorization;
  } cases[] = {
      {HeaderType::Normal,          "application/json", "*/*",                           ""        },
      {HeaderType::SequentialLogin, "application/json", "application/queue",             ""        },
      {HeaderType::PushMessage,     "application/json", "application/cloudmessaging.v1", ""        },
      {HeaderType::QuarvAccount,    "application/json", "*/*",                           "Bearer 5"},
      {HeaderType(9),               "",                 "*/*",                           ""        },
  };
  for (auto& c : cases) {
    std::string headers;
    // The line break in front lets the search below find the first header too.
    auto done = [&](const ResponseData& r) { headers = "\r\n" + r.response_byte; };
    CoroutineTaskManager::AddTask(WebRequestFromJson({server.address(), "{}", done}, c.type));
    game.step();
    game.step();
    // The 4 stands for the line break before the name and the colon and space after it. Searching
    // on from at + 2 skips that first break and finds the one that ends the value.
    auto valueOf = [&](std::string_view name) {
      auto at = headers.find(fmt::format("\r\n{}: ", name));
      return at == headers.npos
                 ? ""
                 : headers.substr(at + name.size() + 4, headers.find("\r\n", at + 2) - at - name.size() - 4);
    };
    EXPECT_EQ(valueOf("Content-Type"), c.contentType);
    EXPECT_EQ(valueOf("Accept"), c.accept);
    EXPECT_EQ(valueOf("Authorization"), c.authorization);
  }
}

TEST(JsonRequest, droppedTasksTellNobody) {
  WebServer server([](const WebServer::Request& r) {
    r.keep({});
    return webAnswer(200);
  });
  Headless game;
  Object::create("Game")->add<CoroutineTaskManager>();
  bool called = false;
  auto done = [&](const ResponseData&) { called = true; };
  CoroutineTaskManager::AddTask(WebRequestFromJson({server.address(), "", done}, HeaderType::Normal));
  game.step();
  // The request reaches the server on another thread, so this waits in real time, but for a
  // limited number of rounds so that a failure can't hang the test.
  for (int i = 0; server.requests().empty() && i < 5000; ++i) std::this_thread::sleep_for(std::chrono::milliseconds(1));
  CoroutineTaskManager::ClearTasks();
  for (int i = 0; server.connections > 0 && i < 5000; ++i)
    std::this_thread::sleep_for(std::chrono::milliseconds(1));  // it ends on its own thread
  EXPECT_EQ(server.connections, 0) << "the request goes on";
  // Leaves time for a late answer, which must not reach the callback any more.
  game.run(3);
  EXPECT_FALSE(called);

  // A missing callback is logged when the data is made, before anything is sent.
  RequestData("", "", nullptr);
  ASSERT_EQ(game.errors().size(), 1u);
  EXPECT_NE(game.errors()[0].find("RequestData data is null"), std::string::npos);
}
