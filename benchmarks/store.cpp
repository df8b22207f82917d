#include "benchmarks/store.h"

#include "benchmarks/measure.h"
#include "engine/drive.h"
#include "foundation/task_manager.h"
#include "net/network_control.h"
#include "server/standin.h"
#include "store/products/store_menu_control.h"
#include "store/store_control.h"
#include "tests/support/allocations.h"
#include "tests/support/demo_tables.h"
#include "wallet/user_control.h"
#include "wallet/user_wallet.h"

namespace {

template <class Row>
void Fill(int32_t count) {  // with copies of the first
  // Copied by value, since Open replaces the table this row belongs to. The codes are 16 bits
  // wide, which is enough for 10,000 products.
  auto first = *Storage<int16_t, Row>::First().Value();
  std::vector<Shared<Row>> rows;
  for (int32_t code = 1; code <= count; code++) {
    rows.push_back(std::make_shared<Row>(first));
    rows.back()->code = rows.back()->index = int16_t(code);
  }
  Storage<int16_t, Row>::Open(rows, [](auto& row) { return row.code; });
}

// The store's window asks ten times a second whether its lists have changed.
void Polls() {
  auto poll = [] {
    RecommendStoreControl::IsUpdateDisplayList();
    RecommendStoreControl::IsUpdateBuyCount();
    SpecialStoreControl::IsUpdateDisplayList();
    SpecialStoreControl::IsUpdateBuyCount();
    CardStoreControl::HasNewItem("2024/05/31 09:07:00", 1);
  };
  // One round goes ahead, so that what is set up at the first call isn't counted below.
  poll();
  auto before = allocations();
  double all = Measure([&] {
    for (int i = 0; i < 1000; i++) poll();
  });
  // The allocations are those of all the runs together, so only a zero says the same on every
  // machine.
  fmt::print("1000 rounds of all polls           {:.2f} ms, {} allocations\n", 1e3 * all, allocations() - before);
}

void Tables(int32_t count) {
  Fill<DiamondStoreData>(count);
  Fill<RhythmPointStoreData>(count);
  Fill<HeadphoneStoreData>(count);
  Fill<CardStoreData>(count);
  Fill<RecommendStoreData>(count);
  Fill<SpecialStoreData>(count);
  // The paths are cleared within the run, or the later runs would find those of the earlier ones.
  double all = Measure([] {
    DiamondStoreControl::Open();
    RhythmPointStoreControl::Open();
    HeadphoneStoreControl::Open();
    CardStoreControl::Open();
    RecommendStoreControl::Open();
    SpecialStoreControl::Open();
    AssetControl::ClearDownloadPaths();
  });
  fmt::print("opening tables of {:<5} products    {:.2f} ms\n", count, 1e3 * all);
  // The polls follow here, so they look through lists of the size just opened.
  Polls();
}

void Purchases(Headless& game, standin::Server& server) {
  Player player;
  // The player has to exist on both sides: the server's world gets the account, and the client
  // gets its ID and token to act as it.
  server.run([&](standin::World& world) {
    auto& added = world.players.add();
    added.user["freeDiamond"] = 1'000'000'000;
    Client::setUserObjectID(added.objectID);
    Client::accessToken = Client::accessTokenNext = added.newToken();
    player.objectID = added.objectID;
  });
  // The same sum as on the server, and large enough for as many purchases as Measure makes.
  player.freeDiamond = 1'000'000'000;
  UserControl::Open(player);
  auto product = RhythmPointStoreControl::Find(2);
  double one = Measure([&] {
    bool isBought = false;
    // Only the result 1000 counts as bought; the game steps on until it arrives, so one run is one
    // purchase.
    StoreControl::BuyRhythmPoint(product, [&](int32_t result, auto&&) { isBought = result == 1000; });
    while (!isBought) game.step(0.001);
  });
  // The factor holds both steps, seconds to milliseconds and one purchase to 1,000: 0.002 seconds
  // each print as 2,000 ms.
  fmt::print("1000 purchases                     {:.0f} ms\n", 1e6 * one);
  UserControl::Close();
}

void MeasureTables() {
  standin::Server server({.content = DemoTables::folder()});
  Headless game;
  mapAddress(standin::homeAddress, server.address());
  Object::create("Game")->add<CoroutineTaskManager>();
  NetworkControl::Open();
  game.runUntil(&NetworkControl::IsDone);
  DemoTables tables(server);
  Purchases(game, server);
  // A hundredfold more products in the second call shows how opening and polling grow with the
  // table.
  Tables(100);
  Tables(10'000);
  NetworkControl::Close();
}

Bench store{"store", [] {
              MeasureStoreWindow();
              MeasurePackPreview();
              MeasureTables();
            }};

}  // namespace
