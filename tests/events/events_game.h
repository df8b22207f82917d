#pragma once
#include "events/missions/mission_types.h"
#include "server/missions.h"
#include "server/recurring.h"
#include "server/star_pass.h"
#include "tests/support/server_clock.h"
#include "tests/support/signed_in_game.h"

// The player with missions, events and season passes. What the server does here, it does without telling the game.
struct EventsGame : SignedInGame {
  // Does all that a mission asks for. Gives its number.
  int32_t finish(MISSION_CATEGORY_TYPE category, int64_t code) {
    return setStatus(category, code, MISSION_RESULT_TPYE::ActiveReward);
  }
  int32_t setStatus(MISSION_CATEGORY_TYPE category, int64_t code, MISSION_RESULT_TPYE status) {
    int32_t progressId = 0;
    player([&](auto& each, auto&) {
      for (auto& mission : each.list("missions", "all"))
        if (mission["category"] == Json(int(category)) && mission["code"] == Json(code)) {
          mission["status"] = int(status);
          progressId = int32_t(standin::numberOf(mission["progressId"]));
        }
    });
    EXPECT_NE(progressId, 0) << "no mission " << code;
    return progressId;
  }
  // What the server keeps of the player's first season pass.
  static Json& passOf(standin::Player& each, standin::World& world) {
    return each.state["starPass"][standin::keyOf(each, world.content.row("StarPassData", 1))];
  }
  void setDiamonds(int32_t amount) {  // on both sides
    player([=](auto& each, auto&) { each.user["diamond"] = 0, each.user["freeDiamond"] = amount; });
    UserControl::SetPaidDiamond(0);
    UserControl::SetFreeDiamond(amount);
  }

  // Presses OK in all that opens, until that popup is back, or none is left.
  void readUntil(const std::string& popup) {
    auto isBack = [&] {
      auto front = Popup::Focused();
      if (!front || front->object()->name == popup) return !LoadingIndicator::IsActive();
      if (front->IsOpened() && !LoadingIndicator::IsActive()) front->OnOk();
      return false;
    };
    ASSERT_TRUE(runUntil(isBack, 60)) << popup << " doesn't come back";
    run(0.5);
  }
  void leave() {  // whatever is open
    runUntil([] {
      if (auto front = Popup::Focused(); front && front->IsOpened() && !LoadingIndicator::IsActive()) front->OnX();
      return Popup::OpenCount() == 0 && !LoadingIndicator::IsActive();
    });
  }
  int64_t requests(std::string_view command) {
    return std::ranges::count(server.log(), command, [](auto& seen) { return seen.what; });
  }
};
