#include "tests/server/caller.h"
#include "tests/support/test.h"

// The queue takes what the client sends, and nothing else: the client goes in at once when it is refused.
TEST(LoginQueue, ticketsWaitsAndRefusals) {
  Caller caller;
  auto ask = [&](const std::string& path, const std::string& body, const char* accept = "application/json") {
    auto answer = WebRequest::send({
        .method = "POST",
        .url = caller.server.address() + path,
        .headers = {{"Content-Type", "application/json"}, {"Accept", accept}},
        .body = body
    });
    caller.game.step();
    return fmt::format("{} {}", answer->status(), answer->body());
  };
  EXPECT_EQ(ask("/queue/enter/REAL", "{}"), R"(200 {"id":1,"wait_milliseconds":0,"count":0})");
  caller.server.run([](standin::World& world) { world.settings.queueAhead = 500; });
  EXPECT_EQ(ask("/queue/enter/QABETA2", "{}"), R"(200 {"id":2,"wait_milliseconds":125000,"count":500})");
  EXPECT_EQ(ask("/queue/leave/REAL", R"({"id":2})"), "200 {}");
  EXPECT_TRUE(caller.game.errors().empty());

  struct Case {
    const char *path, *body, *accept, *answer;
  } wrong[] = {
      {"/queue/enter/Real", "{}",            "application/json", "404 "}, // the client writes it large
      {"/queue/enter/MOON", "{}",            "application/json", "404 "},
      {"/queue/enter/REAL", "",              "application/json", "400 "},
      {"/queue/enter/REAL", R"({"id":1})",   "application/json", "400 "},
      {"/queue/enter/REAL", "{}",            "*/*",              "400 "},
      {"/queue/leave/REAL", R"({"id":"1"})", "application/json", "400 "},
      {"/queue/leave/REAL", R"({"id":2})",   "application/json", "404 "}, // it has left already
  };
  for (auto& c : wrong) EXPECT_EQ(ask(c.path, c.body, c.accept), c.answer) << c.path << " " << c.body;
  caller.game.step();
  EXPECT_EQ(caller.game.errors().size(), std::size(wrong));
}
