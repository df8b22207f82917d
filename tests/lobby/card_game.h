#pragma once
#include "app/popups/popup.h"
#include "tests/support/signed_in_game.h"

// A player who looks at the own card, and taps there.
struct CardGame : SignedInGame {
  void write(const std::string& field, const std::string& text) {
    ASSERT_NO_FATAL_FAILURE(tapOn(field));
    type(text);
    run(0.1);
  }
  void setMoney(int32_t diamonds, int32_t points) {  // on both sides
    player([&](auto& each, auto&) {
      each.user["diamond"] = each.user["rhythmPoint"] = 0;
      each.user["freeDiamond"] = diamonds;
      each.user["freeRhythmPoint"] = points;
    });
    UserControl::SetPaidDiamond(0);
    UserControl::SetFreeDiamond(diamonds);
    UserControl::SetPaidRhythmPoint(0);
    UserControl::SetFreeRhythmPoint(points);
  }
  int countOf(const std::string& request) {
    auto log = server.log();
    return int(std::ranges::count(log, request, [](auto& each) { return std::string(each.what); }));
  }
};
