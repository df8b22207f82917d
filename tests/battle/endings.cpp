#include "battle/net/pvp_match_server.h"
#include "foundation/event_bus.h"
#include "tests/battle/battle_game.h"

namespace {

using Server = PVPGameServer;
using WIN_STATE = Server::WIN_STATE;

// A player who speaks to both servers as the screens do, without any screen.
struct Fighter : BattleGame {
  std::vector<int64_t> rejects;  // codes that end the battle

  Fighter() { listen(); }
  void listen() {
    BroadcastTunnel<std::string, std::string>::Add(EventKeys::MatchServerMatched,
                                                   [](auto& address) { Server::Connect(address); });
    for (auto& key : {EventKeys::MatchServerReject, EventKeys::GameServerReject})
      BroadcastTunnel<std::string, Json>::Add(key, [this](const Json& record) {
        if (record["disconnect"] == Json(true)) rejects.push_back(*record["code"].as<int64_t>());
      });
  }
  ~Fighter() {
    BroadcastTunnel<std::string, std::string>::RemoveAll();
    BroadcastTunnel<std::string, Json>::RemoveAll();
  }

  std::string verdicts() {  // the player's and his opponent's
    std::string text;
    server.run([&](auto& world) {
      auto rooms = world.battle->report();
      for (auto& side : *rooms.template as<Json::Array>()->back()["sides"].template as<Json::Array>()) {
        auto* verdict = side["verdict"].template as<std::string>();
        text += (text.empty() ? "" : " ") + (verdict ? *verdict : "-");
      }
    });
    return text;
  }

  void begin() {  // as if nothing had been
    MusicBattleControl::Open();
    rejects.clear();
  }
  void pass(double seconds) {  // in large steps: each asks the server for news
    for (double passed = 0; passed < seconds; passed += 0.125) step(0.125);
  }

  // Half a second passes between two heartbeats.
  void beat(double seconds, const std::function<void()>& heartbeat) {
    for (double passed = 0; passed < seconds && !Server::OnErrorDisconnect; passed += 0.5) {
      heartbeat();
      pass(0.5);
    }
  }
  void search() {
    MusicBattleControl::StartSearch(
        [](int32_t, auto& token, auto& matchServer) { PVPMatchServer::Connect(token, matchServer); });
    runUntil([] { return PVPMatchServer::IsActive(); });
  }
  void meet(const std::string& opponent) {
    order("opponent " + opponent);
    search();
    for (int i = 0; i < 20 && !Server::EnemyInfo; ++i) {
      if (PVPMatchServer::IsActive()) PVPMatchServer::HeartBeat();
      pass(0.5);
    }
    PVPMatchServer::Disconnect();
    ASSERT_TRUE(Server::EnemyInfo);
  }
  void load() {
    beat(5, [] { Server::HeartBeat_Loading(1); });
    ASSERT_TRUE(Server::StartTime);
    EXPECT_GT(Server::GetStartSyncSeconds(), 0);
    while (Server::GetStartSyncSeconds() > 0) beat(0.5, [] { Server::HeartBeat_Waiting(); });
  }
  void play(double seconds, int32_t score) {
    beat(seconds, [score] {
      std::vector<PVPNoteInfo> notes(2, {.no = 4, .cardIndex = 0, .score = 310, .posX = 12.5f, .status = 3});
      Server::HeartBeat_Play(notes, score);
    });
  }
  void finish(int32_t score) {
    beat(20, [score] {
      if (!Server::MyResult) Server::HeartBeat_Result(1, 2, 30, 60, score);
    });
  }
};

}  // namespace

// What the player sees, and what the server has recorded.
TEST(BattleEndings, whoeverLeavesLoses) {
  constexpr int32_t high = 200'000, low = 100;
  struct Case {
    const char *name, *opponent;
    int32_t score;
    std::function<void(Fighter&)> duringPlay;
    WIN_STATE seen;
    const char* recorded;
  } cases[] = {
      {"more points",            "weak",   high, {},                                                         WIN_STATE::Win,  "won lost"        },
      {"fewer points",           "weak",   low,  {},                                                         WIN_STATE::Lose, "lost won"        },
      {"the same",               "tie",    low,  {},                                                         WIN_STATE::Draw, "drawn drawn"     },
      {"the opponent leaves",    "leaver", low,  {},                                                         WIN_STATE::Win,  "won disconnected"},
      {"the opponent is silent", "silent", low,  {},                                                         WIN_STATE::Win,  "won disconnected"},
      {"the line is cut",        "weak",   high, [](auto& game) { game.orderMe("cut"); },                    WIN_STATE::Lose, "disconnected won"},
      {"unfair play",            "weak",   high, [](auto& game) { game.orderMe("reject -403 disconnect"); }, WIN_STATE::Lose,
       "disconnected won"                                                                                                                       },
      {"a word of warning",      "weak",   high, [](auto& game) { game.orderMe("reject -402"); },            WIN_STATE::Win,  "won lost"        },
  };
  Fighter game;
  for (auto& c : cases) {
    SCOPED_TRACE(c.name);
    game.begin();
    ASSERT_NO_FATAL_FAILURE(game.meet(c.opponent));
    ASSERT_NO_FATAL_FAILURE(game.load());
    game.play(2, c.score);
    if (c.duringPlay) c.duringPlay(game);
    bool isSilent = std::string_view(c.opponent) == "silent";  // that is noticed after a while
    game.play(isSilent ? 22 : 6, c.score);
    if (Server::OnErrorDisconnect) {
      Server::Disconnect();
      ClientSocketIO onlooker("onlooker");  // the server goes on when somebody speaks to it
      onlooker.Connect(PVPMatchServer::MatchServer(), {}, {}, {}, {});
      game.pass(5);
    } else {
      game.finish(c.score);
    }
    ASSERT_TRUE(Server::MyResult && Server::EnemyResult);
    EXPECT_EQ(Server::WinState, c.seen);
    EXPECT_EQ(Server::MyResult->score, Server::OnErrorDisconnect ? 0 : c.score);
    EXPECT_EQ(game.verdicts(), c.recorded);
  }
}

TEST(BattleEndings, afterTheVerdictNothingCounts) {
  Fighter game;
  ASSERT_NO_FATAL_FAILURE(game.meet("weak"));
  ASSERT_NO_FATAL_FAILURE(game.load());
  game.play(2, 200'000);
  game.finish(200'000);
  ASSERT_EQ(Server::WinState, WIN_STATE::Win);
  game.orderMe("cut");
  game.run(1);
  Server::ItemStatus(0, 100, 0, 0, 3, 0);  // an item that was on its way
  EXPECT_TRUE(Server::OnErrorDisconnect);
  EXPECT_EQ(Server::WinState, WIN_STATE::Win);
  EXPECT_EQ(Server::MyResult->score, 200'000);
}

TEST(BattleEndings, whoeverNeverComesSpoilsNothing) {
  Fighter game;
  game.order("alone");
  game.search();
  int64_t other = 0;  // another player takes part in the search and never joins the battle
  std::string token;
  game.server.run([&](auto& world) {
    auto& player = world.players.add();
    other = player.objectID;
    token = world.battle->ticketFor(player);
  });
  ClientSocketIO second("another");
  auto address = PVPMatchServer::MatchServer();
  second.Connect(address, {},
                 [&] {
                   second.Request("join", Json::Object{
                                              {"token", token}
                   });
                 },
                 {}, {});
  game.runUntil([] { return Server::IsActive(); });
  second.Disconnect();
  game.beat(20, [] { Server::HeartBeat_Waiting(); });
  EXPECT_EQ(game.rejects, std::vector<int64_t>{-304});
  EXPECT_FALSE(Server::MyResult);
  ASSERT_EQ(game.answerOf(&MusicBattleControl::GetMusicBattle), 1000);
  EXPECT_EQ(MusicBattleControl::PlayAvaliableCount(), 10);  // the battle was given back
}

// In real time, as the game is played: each server is asked once, and the rest goes over its WebSocket.
TEST(BattleEndings, overWebSockets) {
  struct Counting : SocketTransport {
    int asked = 0;
    Shared<WebRequest> Ask(WebRequest::Ask ask) override { return ++asked, SocketTransport::Ask(std::move(ask)); }
  };
  Fighter game;
  auto transport = std::make_shared<Counting>();
  ClientSocketIO::Transport = transport;
  game.server.run([](auto& world) { world.settings.webSocket = true; });
  auto await = [&](const std::function<bool()>& condition) {
    return game.runUntil(
        [&] {
          std::this_thread::sleep_for(std::chrono::milliseconds(3));
          return condition();
        },
        15);
  };
  MusicBattleControl::StartSearch(
      [](int32_t, auto& token, auto& matchServer) { PVPMatchServer::Connect(token, matchServer); });
  EXPECT_TRUE(await([] { return PVPMatchServer::IsActive(); }));
  EXPECT_TRUE(await([] { return Server::EnemyInfo.has_value(); }));
  Server::HeartBeat_Loading(1);
  EXPECT_TRUE(await([] { return Server::StartTime.has_value(); }));
  EXPECT_EQ(transport->asked, 2);
  game.orderMe("cut");
  EXPECT_TRUE(await([] { return !Server::IsActive(); }));
  EXPECT_EQ(game.rejects, std::vector<int64_t>());
  ClientSocketIO::Transport = nullptr;
}

// Each kind of message that can't be used, with what the log gets.
TEST(BattleMessages, badOnes) {
  struct Case {
    const char *packet, *message;
  } cases[] = {
      {R"(["players",{}])",                  "[players] players is invalid key\n\n{}"                  },
      {R"(["players",{"players":[1,2,3]}])", "[players] player list count : 3\n\n{\"players\":[1,2,3]}"},
      {R"(["start",{}])",                    "[start] startTime is invalid key\n\n{}"                  },
      {R"(["play",{}])",                     "[play] owner is invalid key"                             },
      {R"(["itemStatus",{"owner":"x"}])",    "[itemStatus] owner is invalid"                           },
      {R"(["leavePlayer",{}])",              "[leavePlayer] owner is invalid key\n\n{}"                },
      {R"(["result",{"result":null}])",      "[result] result is null\n\n{\"result\":null}"            },
      {R"(["result",{"result":[]}])",        "[result] result list count : 0\n\n{\"result\":[]}"       },
  };
  Fighter game;
  std::string message;
  BroadcastTunnel<std::string, Json>::Add(EventKeys::GameServerReject,
                                          [&](const Json& record) { message = *record["message"].as<std::string>(); });
  for (auto& c : cases) {
    SCOPED_TRACE(c.packet);
    game.begin();
    ASSERT_NO_FATAL_FAILURE(game.meet("weak"));
    game.orderMe(std::string("send ") + c.packet);
    game.run(0.3);
    EXPECT_EQ(message, c.message);
    EXPECT_EQ(game.rejects, std::vector<int64_t>{8888});
    EXPECT_FALSE(Server::OnErrorDisconnect);
  }
}
