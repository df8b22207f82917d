#include "battle/net/pvp_match_server.h"
#include "tests/battle/battle_game.h"

using Server = PVPGameServer;

namespace {

constexpr const char *question = "Popup_MusicBattle_Matching/btnMatchingCancel",
                     *failure = "Popup_MusicBattle_Matching/btnMatchingFail";

}  // namespace

// What comes while the player is asked whether he is sure.
TEST(BattleMatching, theSearchGoesOnDuringTheQuestion) {
  BattleGame game;
  game.search();
  game.runUntil([] { return PVPMatchServer::IsActive(); });
  game.run(0.3);
  game.back();
  game.await(question);
  EXPECT_TRUE(game.reaches(SCENE_TYPE::MusicBattleLoading));
  EXPECT_EQ(game.closed, 1);
  EXPECT_FALSE(PVPMatchServer::IsActive());
}

TEST(BattleMatching, rejects) {
  BattleGame game;
  game.order("alone");
  game.search();
  game.runUntil([] { return PVPMatchServer::IsActive(); });
  game.run(0.3);
  game.orderMe("reject -103");
  game.run(1);
  EXPECT_TRUE(PVPMatchServer::IsActive()) << "a warning ends nothing";
  game.orderMe("reject -301 disconnect");
  game.await(failure);
  EXPECT_FALSE(PVPMatchServer::IsActive());
  game.tapOn(failure);
  EXPECT_EQ(game.closed, 1);

  // The game server refuses: the next battle gets another line.
  game.order("open");
  MusicBattleControl::Close();
  MusicBattleControl::Open();
  game.search();
  game.runUntil([] { return Server::IsActive(); });
  game.orderMe("reject -302 disconnect");
  game.await(failure);
  game.tapOn(failure);
  EXPECT_EQ(game.closed, 2);
  EXPECT_FALSE(Server::IsActive());
}

// Whoever gives up before the line has come about isn't found by anybody.
TEST(BattleMatching, givingUpEndsTheLine) {
  BattleGame game;
  game.server.fault("/match/socket.io", "delay 400");
  game.search();
  game.back();
  game.tapOn(question);
  EXPECT_EQ(game.closed, 1);
  game.run(8);
  EXPECT_FALSE(PVPMatchServer::IsActive());
  EXPECT_FALSE(Server::IsActive());

  game.search();  // the server wants some time between two
  game.run(3);
  EXPECT_FALSE(PVPMatchServer::IsActive());
  EXPECT_TRUE(game.runUntil([] { return PVPMatchServer::IsActive(); }, 4));
}
