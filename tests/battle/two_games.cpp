#include <chrono>
#include <thread>

#include "tests/battle/battle_game.h"
#include "tools/tours/performer.h"

namespace {

constexpr const char *addressName = "VIMBREL_BATTLE_SERVER", *report = "seen by the other: ";

// Frames come no faster than in a game that somebody plays: both share a server.
void KeepPace(std::chrono::steady_clock::time_point since, double start) {
  App::runOnMain([=] {
    std::this_thread::sleep_until(since + std::chrono::microseconds(int64_t(1e6 * (Time::now() - start))));
    KeepPace(since, start);
  });
}

// The verdict as this player has seen it, and both scores, in the order of the players.
struct Seen {
  int32_t verdict = -1;
  int64_t first = -1, second = -1;
};

Seen Fight(GameWithServer& game, Performer::Skill skill) {
  InstallShortSong(game);
  KeepPace(std::chrono::steady_clock::now(), Time::now());
  MusicBattleControl::StartSearch(
      [](int32_t, auto& token, auto& server) { MusicBattleMatchingAssist::Open(token, server, {}, {}); });
  auto isRunning = [] { return IngameView::Instance && IngameView::Instance->State == IngameView::STATE::Running; };
  EXPECT_TRUE(game.runUntil(isRunning, 90));
  Performer(game, skill).Play();
  EXPECT_TRUE(game.runUntil([] { return SceneControl::SceneId() == SCENE_TYPE::MusicBattleResult; }, 60));
  auto mine = PVPGameServer::MyResult, theirs = PVPGameServer::EnemyResult;
  if (!mine || !theirs) return {};
  if (mine->owner > theirs->owner) std::swap(mine, theirs);
  return {int32_t(PVPGameServer::WinState), mine->score, theirs->score};
}

// The other player's game: this program once more, at the server of the first.
void FightAt(const std::string& address) {
  GameWithServer game({.content = DemoTables::folder()});
  DemoTables tables(game.server);
  SceneControl::Stage<StandInScene> lobby(SCENE_TYPE::Lobby);
  mapAddress(standin::homeAddress, address);
  SignInAsGuest(game, "Other");
  game.openScene(SCENE_TYPE::Lobby);
  auto seen = Fight(game, Performer::Skill::Nothing);
  fmt::print("{}{} {} {}\n", report, seen.verdict, seen.first, seen.second);
  UserControl::Close();
}

}  // namespace

TEST(Battle, twoGames) {
  if (auto* address = std::getenv(addressName)) return FightAt(address);
  BattleGame game;
  game.server.run([](auto& world) { world.settings.webSocket = true; });
  game.order("alone");
  game.order(fmt::format("song {}", shortSong));
  auto program = std::filesystem::read_symlink("/proc/self/exe").string();
  auto command = fmt::format("{}={} '{}' --gtest_filter=Battle.twoGames", addressName, game.server.address(), program);
  std::unique_ptr<FILE, int (*)(FILE*)> other(::popen(command.c_str(), "r"), &::pclose);
  ASSERT_TRUE(other);
  auto mine = Fight(game, Performer::Skill::Perfect);

  Seen theirs;
  std::string all;
  for (char line[512]; std::fgets(line, sizeof line, other.get());) {
    all += line;
    if (std::string_view(line).starts_with(report))
      std::istringstream(line + std::strlen(report)) >> theirs.verdict >> theirs.first >> theirs.second;
  }
  EXPECT_EQ(mine.verdict, int32_t(PVPGameServer::WIN_STATE::Win));
  EXPECT_EQ(theirs.verdict, int32_t(PVPGameServer::WIN_STATE::Lose)) << all;
  EXPECT_GT(mine.first, mine.second);
  EXPECT_EQ(theirs.first, mine.first);
  EXPECT_EQ(theirs.second, mine.second);
}
