#pragma once
#include "device/kits/stand_ins.h"
#include "specialstores/packs/artist_pack_data_control.h"
#include "specialstores/shop/my_store_info_control.h"
#include "tests/store/store_visit.h"
#include "tests/support/server_clock.h"

// A rich player in the special stores.
struct SpecialStores : testing::Test {
  using Tab = StorePopup::TYPE;
  StoreVisit game;

  SpecialStores() {
    ArtistPackDataControl::IsOnArtistPack = true;
    StandIns::Set("purchase", "paid");
    setMoney(5000, 500'000);
  }
  ~SpecialStores() {
    StandIns::Clear();
    ArtistPackDataControl::IsOnArtistPack = false;
  }

  void setMoney(int32_t diamonds, int32_t rhythmPoints) {  // on both sides
    game.setDiamonds(diamonds);
    game.player([&](auto& each, auto&) { each.user["rhythmPoint"] = 0, each.user["freeRhythmPoint"] = rhythmPoints; });
    UserControl::SetPaidRhythmPoint(0);
    UserControl::SetFreeRhythmPoint(rhythmPoints);
  }
  int64_t requests(const std::string& command) {
    return std::ranges::count(game.server.log(), command, [](auto& seen) { return seen.what; });
  }
  void moveTo(int hour, int minute, int second = 0) { ::moveTo(game, hour, minute, second); }
};
