#include "tests/battle/scripted_line.h"
#include "tests/support/test.h"

namespace {

struct Connection {
  Headless game;
  Shared<ScriptedLine> server = std::make_shared<ScriptedLine>();
  std::vector<std::string> heard;
  Shared<SocketIo> line;

  void open(std::initializer_list<std::string> news) {
    server->news = news;
    line = SocketIo::Open("http://here/match/socket.io/",
                          {.connected = [this] { heard.push_back("connected"); },
                           .disconnected = [this] { heard.push_back("disconnected"); },
                           .failed = [this](auto& why) { heard.push_back("failed: " + why); },
                           .received = [this](auto& name, auto& data) { heard.push_back(name + " " + data.text()); }},
                          server);
    game.run(0.5);
  }
};
using Lines = std::vector<std::string>;

}  // namespace

TEST(BattleConnection, packets) {
  struct Case {
    const char* packet;
    const char* heard;  // empty: nothing
  } cases[] = {
      {R"(42["matched",{"musicCode":101}])",         R"(matched {"musicCode":101})"      },
      {R"(4217["play",{"owner":9007199254740993}])", R"(play {"owner":9007199254740993})"},
      {R"(42["start"])",                             "start null"                        },
      {R"(42["cut",{"a")",                           ""                                  },
      {"42[]",                                       ""                                  },
      {"43[1]",                                      ""                                  },
      {"451-[\"x\"]",                                ""                                  },
      {"9what",                                      ""                                  },
      {"6",                                          ""                                  },
  };
  for (auto& c : cases) {
    Connection connection;
    connection.open({pollingOnly, R"(40{"sid":"S1"})", c.packet});
    Lines expected{"connected"};
    if (*c.heard) expected.push_back(c.heard);
    EXPECT_EQ(connection.heard, expected) << c.packet;
    EXPECT_TRUE(connection.line->IsOpen()) << c.packet;
  }
}

TEST(BattleConnection, speaksByRequests) {
  Connection connection;
  connection.open({pollingOnly, R"(40{"sid":"S1"})"});
  connection.line->Emit("join", R"({"token":"t-12"})");
  connection.server->news = {"2"};
  connection.game.run(0.2);
  connection.line->Close();
  EXPECT_EQ(connection.heard, (Lines{"connected", "disconnected"}));  // before Close returned
  connection.game.run(0.2);
  EXPECT_EQ(connection.server->told, (Lines{"40", R"(42["join","{\"token\":\"t-12\"}"])", "3", "41"}));
}

TEST(BattleConnection, movesToAWebSocket) {
  Connection connection;
  connection.server->socket = WebSocket::STATE::Open;
  connection.open({withSocket, "3probe", R"(40{"sid":"S1"})"});
  EXPECT_EQ(connection.heard, Lines{"connected"});
  EXPECT_EQ(connection.server->told, (Lines{"socket 2probe", "socket 5", "socket 40"}));
}

TEST(BattleConnection, staysWithRequestsWhenTheSocketIsSilent) {
  Connection connection;
  connection.server->socket = WebSocket::STATE::Opening;
  connection.open({withSocket});
  connection.game.run(6);
  connection.server->news = {R"(40{"sid":"S1"})"};
  connection.game.run(0.5);
  EXPECT_EQ(connection.heard, Lines{"connected"});
  EXPECT_EQ(connection.server->told, Lines{"40"});
}

// It ends once, whatever ends it.
TEST(BattleConnection, ends) {
  struct Case {
    const char* name;
    Lines news;
    bool isGone;
    Lines heard;
  } cases[] = {
      {"nobody there",           {},                                       true,  {"failed: no route"}                            },
      {"refused",                {pollingOnly, R"(44{"message":"full"})"}, false, {"failed: full"}                                },
      {"closed before it joins", {pollingOnly, "1"},                       false, {"failed: the server has closed the connection"}},
      {"never joins",            {pollingOnly},                            false, {"failed: timeout"}                             },
      {"goodbye",                {pollingOnly, R"(40{"sid":"S1"})", "41"}, false, {"connected", "disconnected"}                   },
      {"closed",                 {pollingOnly, R"(40{"sid":"S1"})", "1"},  false, {"connected", "disconnected"}                   },
  };
  for (auto& c : cases) {
    Connection connection;
    connection.server->isGone = c.isGone;
    connection.server->news = {c.news.begin(), c.news.end()};
    connection.line = SocketIo::Open("http://here/socket.io/",
                                     {.connected = [&] { connection.heard.push_back("connected"); },
                                      .disconnected = [&] { connection.heard.push_back("disconnected"); },
                                      .failed = [&](auto& why) { connection.heard.push_back("failed: " + why); },
                                      .received = {}},
                                     connection.server);
    connection.game.run(25);
    EXPECT_EQ(connection.heard, c.heard) << c.name;
    EXPECT_FALSE(connection.line->IsOpen()) << c.name;
  }
}
