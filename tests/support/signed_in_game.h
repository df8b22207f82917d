#pragma once
#include <fstream>

#include "app/ports/login.h"
#include "data/contents.h"
#include "data/records/all.h"
#include "server/wallet.h"
#include "tests/support/started_game.h"
#include "wallet/user_control.h"

// The game with a player in the lobby, who was signed in as the title does it. The demo's tables are open without a
// download; pictures and sounds come from the server when somebody shows them. For tests of the features:
//
//   SignedInGame game;
//   game.server.fault("PostBox.takeAttachment", "lost");
//   game.tap("TopView/messageButton");
//   EXPECT_EQ(game.wallet(), game.serverWallet());
class SignedInGame : public GameWithServer {
 public:
  SignedInGame() : GameWithServer({.content = demoFolder()}) {
    openDemoTables();
    signIn();
    openScene(SCENE_TYPE::Lobby);
  }
  ~SignedInGame() {
    UserControl::Close();
    CloseAssetContents();
    CloseAssetStorages();
  }

  void signIn() {  // another guest; whoever played before is signed out
    std::optional<int32_t> result;
    Ports::LoginControl_LoginAuto([&](int32_t code, auto&&) { result = code; });
    runUntil([&] { return result.has_value(); });
    ASSERT_EQ(result, 1000);
  }

  // The player as the server has it.
  void player(const std::function<void(standin::Player&, standin::World&)>& change) {
    server.run([&](standin::World& world) { change(*world.players.find(UserControl::ObjectID()), world); });
  }

  // What the player can spend, as the game and as the server have it: equal after every scenario.
  static std::string wallet() { return textOf(*UserControl::Me()); }
  std::string serverWallet() {
    Player record;
    player([&](auto& each, auto& world) {
      standin::recharge(world, each);
      record = fromJson<Player>(each.user);
    });
    return textOf(record);
  }

 private:
  static std::string textOf(const Player& p) {
    return fmt::format("diamonds {}+{}, rhythm points {}+{}, coins {}+{}, headphones {}+{}, changers {} {}, room {} {}",
                       p.diamond, p.freeDiamond, p.rhythmPoint, p.freeRhythmPoint, p.quarvCoin, p.freeQuarvCoin,
                       p.headphone, p.freeHeadphone, p.nicknameChanger, p.themeChanger, p.maxCardInvenCount,
                       p.cardInvenExpandCount);
  }

  static std::filesystem::path demoFolder() { return Paths::build() / "demo"; }

  void openDemoTables() {
    static const auto tables = [] {  // read once for all tests
      std::ifstream file(demoFolder() / "world.json");
      if (!file) throw std::runtime_error("there is no demo content: run build/demogen");
      auto world = Json::parse(std::string(std::istreambuf_iterator(file), {}));
      std::vector<std::pair<const RecordTable*, RecordTable::Records>> all;
      for (auto& table : RecordTables()) all.emplace_back(&table, table.Read(world[table.name].text()));
      return all;
    }();
    for (auto& [table, records] : tables) table->Open(records);
    OpenAssetContents();
    server.run(
        [](auto& world) { Client::setAssetVersion(int32_t(standin::numberOf(world.content.assetList()["version"]))); });
  }
};
