#include "events/missions/event_mission_control.h"
#include "events/missions/mission_assist.h"
#include "events/missions/mission_control.h"
#include "events/missions/mission_text.h"
#include "lobby/screens/lobby_scene.h"
#include "tests/support/server_clock.h"
#include "tests/support/signed_in_game.h"

using namespace std::chrono_literals;

namespace {

struct MissionGame : SignedInGame {
  // Does all that the mission asks for, without the player. Gives its number.
  int32_t finish(MISSION_CATEGORY_TYPE category, int64_t code) {
    int32_t progressId = 0;
    player([&](auto& each, auto&) {
      for (auto& mission : each.list("missions", "all"))
        if (mission["category"] == Json(int(category)) && mission["code"] == Json(code)) {
          mission["status"] = int(MISSION_RESULT_TPYE::ActiveReward);
          progressId = int32_t(standin::numberOf(mission["progressId"]));
        }
    });
    return progressId;
  }
  void fetch() { ASSERT_EQ(answerOf(&MissionControl::GetMissionList), 1000); }
  void openPopup() {
    MissionAssist::Open([this](bool isOk) { ended.push_back(isOk); }, MissionPopup::TAP::Daily);
    await("Popup_Mission");
  }
  void readRewards() {  // until the missions are back
    ASSERT_TRUE(runUntil(
        [&] {
          auto popup = Popup::Focused();
          bool isBack = popup && popup->object()->name == "Popup_Mission";
          if (!isBack && popup && popup->IsOpened() && !LoadingIndicator::IsActive()) popup->OnOk();
          return isBack && !LoadingIndicator::IsActive();
        },
        30));
    run(0.5);
  }
  std::vector<bool> ended;  // how the popups were closed
};

}  // namespace

TEST(Missions, aRewardArrivesOnce) {
  MissionGame game;
  int32_t id = game.finish(MISSION_CATEGORY_TYPE::Daily, 1);
  game.fetch();
  EXPECT_TRUE(MissionAssist::IsNewMark());
  auto before = game.serverWallet();
  game.openPopup();
  game.tapOn("Popup_Mission/missions/viewport/content/0/Receipt");
  game.readRewards();
  EXPECT_NE(game.serverWallet(), before);
  EXPECT_EQ(game.wallet(), game.serverWallet());
  EXPECT_FALSE(MissionAssist::IsNewMark());
  EXPECT_EQ(MissionControl::GetDisplayList(MissionControl::Daily)->back()->info.progressId, id);
  EXPECT_TRUE(game.dump("Popup_Mission/missions/viewport/content/0/Receipt").empty());

  auto after = game.serverWallet();
  EXPECT_EQ(game.answerOf([id](auto done) {
    MissionControl::GetMissionReward(id, [done](int32_t result, auto&&) { done(result); });
  }),
            -13002);
  EXPECT_EQ(game.serverWallet(), after);
}

TEST(Missions, takenOnAnotherDevice) {
  MissionGame game;
  game.finish(MISSION_CATEGORY_TYPE::Daily, 1);
  game.fetch();
  game.openPopup();
  game.player([](auto& each, auto&) {
    for (auto& mission : each.list("missions", "all"))
      if (mission["status"] == Json(1)) mission["status"] = 2;
  });
  game.tapOn("Popup_Mission/missions/viewport/content/0/Receipt");
  game.tapOn("Popup_Notice_1Btn/btnOk");
  ASSERT_TRUE(game.runUntil([] { return !MissionControl::IsNew() && !LoadingIndicator::IsActive(); }));
  EXPECT_EQ(game.wallet(), game.serverWallet());
}

// At 02:00 new ones come, also under the player's eyes; a refused list isn't asked for in every frame.
TEST(Missions, theDayTurns) {
  MissionGame game;
  game.openPopup();
  auto first = (*MissionControl::GetDisplayList(MissionControl::Daily)).front()->info.progressId;
  game.server.fault("Mission.getMissionList", "code -13000");
  auto before = game.server.log().size();
  moveClock(game, std::chrono::duration_cast<std::chrono::milliseconds>(
                      MissionControl::GetEndTime(MissionControl::Daily) - TimeControl::CurrentTime() + 1s));
  auto isNew = [&] {
    auto& list = *MissionControl::GetDisplayList(MissionControl::Daily);
    return !list.empty() && list.front()->info.progressId != first;
  };
  ASSERT_TRUE(game.runUntil(isNew, 30));
  auto log = game.server.log();
  auto asked = std::count_if(log.begin() + ptrdiff_t(before), log.end(),
                             [](auto& request) { return request.what == "Mission.getMissionList"; });
  EXPECT_LE(asked, 3);
  EXPECT_GT(MissionControl::GetEndTime(MissionControl::Daily), TimeControl::CurrentTime());
}

// Two missions with one condition may ask the player for different songs.
TEST(Missions, eachKeepsItsSong) {
  MissionGame game;
  game.player([](auto& each, auto&) {
    int64_t song = 1;
    for (auto& mission : each.list("missions", "all"))
      if (mission["category"] == Json(0) && (mission["code"] == Json(1) || mission["code"] == Json(4)))
        mission["conditionScript"] = Json::Object{
            {"music",     song++},
            {"difficult", 2     }
        };
  });
  game.fetch();
  std::string links;
  for (auto& mission : *MissionControl::GetDisplayList(MissionControl::Daily))
    if (!mission->own.empty()) links += UriOf(*mission) + " ";
  EXPECT_EQ(links, "zv://selectmusic?music=1&difficult=2 zv://selectmusic?music=2 ");
}

TEST(EventMissions, openOneAfterTheOther) {
  MissionGame game;
  int16_t event = EventManagementControl::SpecialTime().at(0).eventCode;
  auto current = EventMissionControl::GetSpecialEvent(event);
  ASSERT_TRUE(current);
  EXPECT_EQ(EventMissionControl::GetMissionGroupProgress(event), std::vector<int32_t>{1});
  game.finish(MISSION_CATEGORY_TYPE::Newbie, current->info.code);
  EXPECT_EQ(game.answerOf([&](auto done) {
    MissionControl::GetMissionReward(current->info.progressId, [done](int32_t result, auto&&) { done(result); });
  }),
            1000);
  auto next = EventMissionControl::GetSpecialEvent(event);
  ASSERT_TRUE(next);
  EXPECT_NE(next->info.code, current->info.code);
  EXPECT_FALSE(EventMissionControl::IsRefresh());
}
