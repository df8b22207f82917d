#include <fstream>

#include "foundation/event_bus.h"
#include "tests/battle/battle_game.h"

namespace {

using Server = PVPGameServer;
class EmptyScene : public Scene {};

struct LoadingBattle : BattleGame {
  SceneControl::Stage<EmptyScene> play{SCENE_TYPE::Ingame};
  std::vector<float> told;  // how far this player is, as the server has heard it

  LoadingBattle() {
    BroadcastTunnel<std::string, Json>::Add(EventKeys::GameServerLoading, [this](const Json& record) {
      auto* progress = record["progress"].as<double>();
      if (record["owner"] == Json(UserControl::ObjectID())) told.push_back(progress ? float(*progress) : 1);
    });
  }
  ~LoadingBattle() { BroadcastTunnel<std::string, Json>::RemoveAll(); }
};

}  // namespace

TEST(BattleLoading, leadsToThePlay) {
  LoadingBattle game;
  game.server.fault("/content/card", "http 404", 0);  // somebody's cards can't be had
  ASSERT_NO_FATAL_FAILURE(game.meet());
  ASSERT_TRUE(game.runUntil([] { return Server::EnemyInfo.has_value(); }));
  auto since = Time::now();
  ASSERT_TRUE(game.runUntil([] { return Server::StartTime.has_value(); }, 60));
  EXPECT_GE(Time::now() - since, 4);
  EXPECT_TRUE(std::ranges::is_sorted(game.told));
  EXPECT_EQ(std::ranges::count(game.told, 1.f), 1) << "only when all is done";
  EXPECT_TRUE(game.reaches(SCENE_TYPE::Ingame));
  EXPECT_TRUE(GameControl::IsMusicBattle());
  EXPECT_TRUE(PreparedPlay()->LoadedSequencer);
  EXPECT_TRUE(Server::IsActive());
}

// Each of them ends in a notice, and then in the lobby.
TEST(BattleLoading, endsInTheLobby) {
  struct Case {
    const char* name;
    std::function<void(LoadingBattle&)> before, during, onTheWay = {};
  } cases[] = {
      {"the chart is damaged",
       [](auto&) {
         auto chart = MusicControl::GetData(shortSong)->SeqDownloadPathMusicBattle()->FilePath();
         std::ofstream(chart, std::ios::binary) << "no chart";
       }, {}},
      {"an unknown song", [](auto& game) { game.order("song 999"); }, {}},
      {"the server refuses", {}, [](auto& game) { game.orderMe("reject -403 disconnect"); }},
      {"the line is cut", {}, [](auto& game) { game.orderMe("cut"); }},
      {"refused when nobody listened yet", {}, {}, [](auto& game) { game.orderMe("reject -403 disconnect"); }},
      {"refused on the way to the play",
       {},
       [](auto& game) {
         game.runUntil([] { return Server::StartTime.has_value(); }, 60);
         game.run(0.2);
         game.orderMe("reject -403 disconnect");
       }},
  };
  for (auto& c : cases) {
    SCOPED_TRACE(c.name);
    LoadingBattle game;
    InstallShortSong(game);
    game.order(fmt::format("song {}", shortSong));
    if (c.before) c.before(game);
    game.search();
    if (c.onTheWay) {
      ASSERT_TRUE(game.runUntil([&] { return game.closed == 1; }, 30));
      c.onTheWay(game);
    }
    ASSERT_TRUE(game.reaches(SCENE_TYPE::MusicBattleLoading));
    if (c.during) c.during(game);
    EXPECT_EQ(game.messageOf("Popup_Notice_1Btn"), LocaleControl::GetString(185000608));
    EXPECT_EQ(SceneControl::SceneId(), SCENE_TYPE::MusicBattleLoading);
    game.tapOn("Popup_Notice_1Btn/btnOk");
    EXPECT_TRUE(game.reaches(SCENE_TYPE::Lobby));
    EXPECT_FALSE(Server::IsActive());
    EXPECT_FALSE(GameControl::IsMusicBattle());
  }
}
