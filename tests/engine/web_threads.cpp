/*
 * Checks WebRequest against a small server inside the test, whose answers a lambda chooses by
 * path. A request is sent at once but ends only during a step of the Headless game, so the tests
 * send, step and then compare status, failure, body and sometimes the file on disk. Time-outs run
 * on the game's clock, which lets seconds pass quickly. Further tests cover local files, address
 * mapping, what goes into the log, and the encoding of addresses.
 */
#include <fstream>

#include "tests/support/folder.h"
#include "tests/support/test.h"
#include "tests/support/web_server.h"

namespace fs = std::filesystem;
using namespace std::literals;

namespace {

using Ask = WebRequest::Ask;

// A file that can't be opened gives an empty text, just like an empty file.
std::string contents(const fs::path& file) {
  std::ifstream in(file, std::ios::binary);
  return {std::istreambuf_iterator<char>(in), {}};
}

// "200", "404 failed", "0 timed out"
std::string outcome(const WebRequest& request) {
  // Indexed by the value of failure(), so the order must be that of the enum, with None first.
  constexpr std::string_view failures[] = {"", " broke off", " timed out", " failed", " aborted"};
  return fmt::format("{}{}", request.status(), failures[request.failure()]);
}

}  // namespace

TEST(Web, answersOfAServer) {
  WebServer server([](const WebServer::Request& r) {
    if (r.path == "/moved") return webAnswer(302, "elsewhere", "Location: /there?a=1\r\n");
    if (r.path == "/away") return webAnswer(302, "", "Location: file:///etc/hostname\r\n");
    if (r.path == "/missing") return webAnswer(404, "no such song");
    // Promises 9 bytes and sends 4. The request counts as broken off but keeps what came, "half".
    if (r.path == "/cut") return "HTTP/1.1 200 OK\r\nConnection: close\r\nContent-Length: 9\r\n\r\nhalf"s;
    if (r.path == "/closed") return ""s;
    return webAnswer(200, r.method == "HEAD" ? "" : r.method + " " + r.path + r.body, "X-Kind: song\r\n");
  });
  Headless game;
  // Every request is given a body, but the server's echo shows that only POST sends it. A GET
  // follows a redirect, a POST keeps the 302 as its answer, and a redirect to a file of this
  // machine is not followed. Spaces and letters outside ASCII are encoded on the way.
  struct Case {
    std::string method, path, outcome, body;
  } cases[] = {
      {"GET",  "/song?v=7", "200",           "GET /song?v=7"              },
      {"GET",  "/노래 1",   "200",           "GET /%EB%85%B8%EB%9E%98%201"},
      {"HEAD", "/song",     "200",           ""                           },
      {"POST", "/song",     "200",           "POST /songbody"             },
      {"GET",  "/missing",  "404 failed",    "no such song"               },
      {"GET",  "/moved",    "200",           "GET /there?a=1"             },
      {"POST", "/moved",    "302",           "elsewhere"                  },
      {"GET",  "/away",     "302 broke off", ""                           },
      {"GET",  "/cut",      "200 broke off", "half"                       },
      {"GET",  "/closed",   "0 broke off",   ""                           },
  };
  for (auto& c : cases) {
    SCOPED_TRACE(c.method + " " + c.path);
    auto request = WebRequest::send({.method = c.method, .url = server.address() + c.path, .body = "body"});
    // Even a quick answer is not seen before the next step, so the caller can finish its own work
    // with the request first.
    EXPECT_FALSE(request->done());
    game.step();
    ASSERT_TRUE(request->done());
    EXPECT_EQ(outcome(*request), c.outcome);
    EXPECT_EQ(request->body(), c.body);
    EXPECT_EQ(request->error().empty(), request->failure() == WebRequest::None);
    // The name is found in lower case although the server wrote X-Kind.
    if (c.outcome == "200") EXPECT_EQ(request->header("x-kind"), "song");
  }
  EXPECT_TRUE(game.errors().empty());
}

// Time-outs count the engine's clock, and a server that is silent costs a test no time.
TEST(Web, timeOuts) {
  WebServer server([](const WebServer::Request& r) {
    if (r.path == "/never") r.keep({});
    // The time is in microseconds of the game's clock: 10 seconds, which matches the cases below.
    if (r.path == "/late" || r.path == "/promised") r.keep(10'000'000);
    return r.path == "/promised" ? "" : webAnswer(200, "here");
  });
  // A limit of 0 is switched off: the second case ends by its timeout of 20, the third only by its
  // silence of 15. The connectTimeout of 5 cuts none of them short, because the connection itself
  // is made at once.
  struct Case {
    std::string address;
    double timeout, connectTimeout, silence;
    int seconds;  // after which it ends
    std::string outcome;
  } cases[] = {
      {server.address() + "/at-once",  20, 5, 5,  1,  "200"        },
      {server.address() + "/never",    20, 5, 0,  20, "0 timed out"},
      {server.address() + "/never",    0,  5, 15, 15, "0 timed out"},
      {server.address() + "/late",     20, 5, 0,  10, "200"        },
      {server.address() + "/promised", 20, 5, 0,  10, "0 broke off"},
      {server.address() + "/late",     7,  5, 0,  7,  "0 timed out"},
  };
  Headless game;
  std::vector<std::shared_ptr<WebRequest>> requests;
  // All are sent before the first step, so they run side by side and count from the same moment.
  for (auto& c : cases)
    requests.push_back(WebRequest::send(
        {.url = c.address, .timeout = c.timeout, .connectTimeout = c.connectTimeout, .silence = c.silence}));
  // 0 means still running, and a request's first finished second is kept because later rounds skip
  // it.
  std::vector<int> ended(requests.size());
  auto began = std::chrono::steady_clock::now();
  for (int second = 1; second <= 30; ++second) {
    game.step(1);
    for (size_t i = 0; i < ended.size(); ++i)
      if (!ended[i] && requests[i]->done()) ended[i] = second;
  }
  EXPECT_LT(std::chrono::steady_clock::now() - began, 20s);  // time-outs count the time of the game
  for (size_t i = 0; i < ended.size(); ++i) {
    SCOPED_TRACE(i);
    EXPECT_EQ(ended[i], cases[i].seconds);
    EXPECT_EQ(outcome(*requests[i]), cases[i].outcome);
  }
}

// Alone, because the first greeting reads all certificates, and other requests would wait for that.
TEST(Web, connectionTimesOut) {
  WebServer server([](const WebServer::Request&) { return webAnswer(200); });
  Headless game;
  auto request = WebRequest::send({.url = "https" + server.address().substr(4), .timeout = 20, .connectTimeout = 5});
  game.run(4.9);
  EXPECT_FALSE(request->done());  // the server says nothing to its greeting
  ASSERT_TRUE(game.runUntil([&] { return request->done(); }));
  EXPECT_EQ(outcome(*request), "0 timed out");
}

TEST(Web, goesOnWithAFile) {
  WebServer server([](const WebServer::Request& r) {
    if (r.path == "/song") return webAnswer(206, "3456789", "Content-Range: bytes 3-9/10\r\n");
    if (r.path == "/other-part") return webAnswer(206, "56789", "Content-Range: bytes 5-9/10\r\n");
    if (r.path == "/without-ranges") return webAnswer(200, "0123456789");
    if (r.path == "/empty") return webAnswer(200);
    if (r.path == "/cut") return "HTTP/1.1 200 OK\r\nConnection: close\r\nContent-Length: 9\r\n\r\n01"s;
    return webAnswer(r.path == "/complete" ? 416 : 404, "sorry");
  });
  Headless game;
  // The file already holds "012" and the rest is asked for from byte 3. A part is appended only if
  // it starts there: one from byte 5 would leave a hole and is refused, with the file untouched. A
  // 200 brings the whole file and replaces the old bytes, even when it is empty or cut off. The
  // text of a 416 or 404 goes into the body and not into the file.
  struct Case {
    std::string path, outcome, file, body;
  } cases[] = {
      {"/song",           "206",           "0123456789", ""     },
      {"/other-part",     "206 broke off", "012",        ""     },
      {"/without-ranges", "200",           "0123456789", ""     },
      {"/empty",          "200",           "",           ""     },
      {"/cut",            "200 broke off", "01",         ""     },
      {"/complete",       "416 failed",    "012",        "sorry"},
      {"/missing",        "404 failed",    "012",        "sorry"},
  };
  auto file = Paths::cache() / "song";
  for (auto& c : cases) {
    SCOPED_TRACE(c.path);
    // Opening the stream empties the file, so each case starts from the same three bytes.
    std::ofstream(file) << "012";
    auto request = WebRequest::send(
        {.url = server.address() + c.path, .headers = {{"Range", "bytes=3-"}}, .file = file, .append = true});
    game.step();
    EXPECT_EQ(outcome(*request), c.outcome);
    EXPECT_EQ(contents(file), c.file);
    EXPECT_EQ(request->body(), c.body);
  }
  // The folder is not created for the file. The status has arrived by then, but the request breaks
  // off as nothing can be written.
  auto request = WebRequest::send({.url = server.address() + "/song", .file = Paths::cache() / "missing/song"});
  game.step();
  EXPECT_EQ(outcome(*request), "206 broke off");
  EXPECT_NE(request->error().find("No such file"), std::string::npos) << request->error();
}

// Sent again by itself, a purchase would be made twice.
TEST(Web, nothingIsPostedTwice) {
  for (std::string body : {"a purchase", ""}) {
    // The server's lambda refers to count, so count is declared first and outlives the server.
    std::atomic<int> count = 0;
    // Answers the first request and closes on any later one without a word, the case in which an
    // HTTP library may try again by itself.
    WebServer server([&](const WebServer::Request&) { return ++count == 1 ? webAnswer(200) : ""s; });
    Headless game;
    for (std::string expected : {"200", "0 broke off"}) {
      auto request = WebRequest::send({.method = "POST", .url = server.address(), .body = body});
      game.step();
      EXPECT_EQ(outcome(*request), expected) << request->error();
    }
    // A repeated request would make this 3.
    EXPECT_EQ(count, 2);
  }
}

TEST(Web, whatIsSent) {
  WebServer server([](const WebServer::Request&) { return webAnswer(200); });
  Headless game;
  // Both entries fit the address requested below, and the one with /api must win. The rest of the
  // path is kept, so /api/login arrives as /v1/login.
  mapAddress("http://game.example", "http://nobody.example");
  mapAddress("http://game.example/api", server.address() + "/v1");
  std::string large(2'000'000, 'x');
  auto request = WebRequest::send({
      .method = "POST",
      .url = "http://game.example/api/login?token=secret",
      .headers = {{"X-Version", "8"}, {"X-Empty", ""}},
      .body = large
  });
  // The line break in the value would smuggle in a header of its own, so the request ends without
  // reaching the server, which sees one request in all.
  auto refused =
      WebRequest::send({.url = server.address() + "/?token=secret", .headers = {{"X-Name", "a\r\nX-Admin: yes"}}});
  auto noAddress = WebRequest::send({.url = "error"});
  std::string log;
  Log::written.add([&](LogLevel, const std::string& text, const std::string&) { log += text + "\n"; });
  game.step();
  // The listener refers to the local log and must be gone before that is.
  Log::written.clear();
  EXPECT_NE(log.find(server.address()), log.npos);
  // The log names the server but leaves out the query, where the token is.
  EXPECT_EQ(log.find("secret"), log.npos) << log;
  EXPECT_EQ(outcome(*request), "200");
  EXPECT_EQ(outcome(*refused), "0 broke off");
  EXPECT_EQ(outcome(*noAddress), "0 broke off");
  ASSERT_EQ(server.requests().size(), 1u);
  auto seen = server.requests()[0];
  EXPECT_EQ(seen.path, "/v1/login?token=secret");
  EXPECT_EQ(seen.body, large);
  EXPECT_EQ(seen.headers,
            fmt::format("Host: {}\r\nAccept: */*\r\nX-Version: 8\r\nX-Empty:\r\nContent-Length: 2000000\r\n",
                        server.address().substr(7)));
}

TEST(Web, endsWhenNobodyWantsIt) {
  // A 102 is only an interim answer, so both requests stay open until the client ends them.
  WebServer server([&](const WebServer::Request&) { return "HTTP/1.1 102 Processing\r\n\r\n"s; });  // and no more
  Headless game;
  auto aborted = WebRequest::send({.url = server.address()});
  auto dropped = WebRequest::send({.url = server.address()});
  game.run(0.1);
  EXPECT_EQ(server.connections, 2);
  aborted->abort();
  // Letting go of the last pointer ends a request just as abort() does. After abort() the request
  // is done only with the next step.
  dropped.reset();
  EXPECT_FALSE(aborted->done());
  game.step();
  EXPECT_EQ(outcome(*aborted), "0 aborted");
  // The server notices a closed connection in its own time, so this waits in real time, for 5000
  // rounds of 1 ms at most.
  for (int i = 0; i < 5000 && server.connections; ++i) std::this_thread::sleep_for(1ms);
  EXPECT_EQ(server.connections, 0);
}

TEST(Web, filesOfThisMachine) {
  Headless game;
  auto plain = Paths::cache() / "새 노래 100%20?.txt";
  std::ofstream(plain) << "text";
  std::ofstream(Paths::cache() / "new song") << "encoded";
  auto folder = "file://" + Paths::cache().string();
  // The path is given unencoded, and its "%20" and "?" belong to the file's name. The next address
  // is encoded and finds "new song", so both ways of writing must work.
  auto given = WebRequest::send({.url = "file://" + plain.string()});
  auto encoded = WebRequest::send({.url = folder + "/new%20song"});
  auto missing = WebRequest::send({.url = folder + "/missing"});
  game.step();
  EXPECT_EQ(given->body(), "text");
  EXPECT_EQ(encoded->body(), "encoded");
  EXPECT_EQ(outcome(*missing), "0 broke off");
}

TEST(Web, encodedTexts) {
  // Letters, digits and - . _ ~ stay as they are; anything else becomes one %XX for each UTF-8
  // byte, so one Korean letter takes three.
  struct Case {
    std::string plain, encoded;
  } cases[] = {
      {"a-b_c.d~9",  "a-b_c.d~9"             },
      {"a b+c&d=/?", "a%20b%2Bc%26d%3D%2F%3F"},
      {"한%",        "%ED%95%9C%25"          },
      {"",           ""                      }
  };
  for (auto& c : cases) {
    EXPECT_EQ(encodeUrl(c.plain), c.encoded);
    EXPECT_EQ(decodeUrl(c.encoded), c.plain);
  }
  // What isn't a percent sign with two hex digits stays as it is, also when the text ends too
  // early, and a plus is not turned into a space.
  EXPECT_EQ(decodeUrl("50% of %zz+%4"), "50% of %zz+%4");
}
