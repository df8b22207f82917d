#include "events/missions/event_mission_control.h"
#include "events/missions/mission_assist.h"
#include "events/missions/mission_control.h"
#include "events/missions/mission_text.h"
#include "events/pass/star_pass_assist.h"
#include "events/pass/star_pass_control.h"
#include "foundation/record.h"
#include "lobby/news/news_control.h"
#include "settings/local_notice_control.h"
#include "tests/events/events_game.h"

using namespace std::chrono_literals;

namespace {

struct MissionGame : EventsGame {
  void fetch() { ASSERT_EQ(answerOf(&MissionControl::GetMissionList), 1000); }
  void openPopup(MissionPopup::TAP tab = MissionPopup::TAP::Daily) {
    MissionAssist::Open([this](bool isOk) { ended.push_back(isOk); }, tab);
    await("Popup_Mission");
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
  game.readUntil("Popup_Mission");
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
      if (mission["category"] == Json(0) && (mission["code"] == Json(1) || mission["code"] == Json(8)))
        mission["conditionScript"] = Json::Object{
            {"music",     song++},
            {"difficult", 2     }
        };
  });
  game.fetch();
  std::string links;
  for (auto& mission : *MissionControl::GetDisplayList(MissionControl::Daily))
    if (!mission->own.empty()) links += UriOf(*mission) + " ";
  EXPECT_EQ(links, "zv://selectmusic?music=1&difficult=2 zv://selectmusic?music=2&difficult=2 ");
}

// The client's clock and the server agree on when a day, a week and a day of the season pass begin.
TEST(Missions, bothTurnAtOnce) {
  MissionGame game;
  auto ids = [](MissionControl::EVENT_TYPE type) {
    std::set<int32_t> all;
    for (auto& mission : *MissionControl::GetDisplayList(type)) all.insert(mission->info.progressId);
    return all;
  };
  auto moveTo = [&](DateTime at) {
    moveClock(game, std::chrono::ceil<std::chrono::milliseconds>(at - TimeControl::CurrentTime()));
  };
  game.fetch();
  if (MissionControl::GetEndTime(MissionControl::Weekly) - TimeControl::CurrentTime() < 72h) {  // Sunday is near
    moveTo(MissionControl::GetEndTime(MissionControl::Weekly) + 1h);
    game.fetch();
  }
  auto sunday = MissionControl::GetEndTime(MissionControl::Weekly).Date() - 24h;
  struct Case {
    TimeSpan sinceSunday;
    bool isNewDay, isNewWeek, isNewPassDay;
  } cases[] = {
      {23h,                true,  false, true }, // several days on
      {24h - 5s,           false, false, false},
      {24h + 6s,           false, false, true }, // Monday, but for the missions still Sunday
      {26h - 5s,           false, false, false},
      {26h + 1s,           true,  true,  false},
      {24h + 24h + 6s,     false, false, true },
      {24h + 26h - 5s,     false, false, false},
      {24h + 26h + 1s,     true,  false, false},
      {24h * 7 + 26h - 5s, true,  false, true }, // the next Monday
      {24h * 7 + 26h + 1s, true,  true,  false},
  };
  ASSERT_EQ(game.answerOf(&StarPassControl::GetStarPassState), 1000);
  for (auto& c : cases) {
    auto at = sunday + c.sinceSunday;
    SCOPED_TRACE(at.ToString());
    auto days = ids(MissionControl::Daily), weeks = ids(MissionControl::Weekly);
    moveTo(at);
    EXPECT_EQ(MissionControl::IsListDue(), c.isNewDay);
    bool isPassDue = StarPassAssist::IsMissionChanged(TimeControl::CurrentTime());
    game.fetch();
    EXPECT_EQ(ids(MissionControl::Daily) != days, c.isNewDay);
    EXPECT_EQ(ids(MissionControl::Weekly) != weeks, c.isNewWeek);
    EXPECT_FALSE(MissionControl::IsListDue());
    EXPECT_EQ(isPassDue, c.isNewPassDay);
    ASSERT_EQ(game.answerOf(&StarPassControl::GetStarPassState), 1000);
    auto& ofToday = StarPassControl::GetDisplayData(1)->MissionData.at(0);
    EXPECT_EQ(ofToday.size(), 4);
    for (auto& mission : ofToday) EXPECT_EQ(*mission.GetData()->DailyMissionType(), at.DayOfWeek());
  }
}

// One answer tells of missions of all kinds: each owner takes its own, and what has opened is told last.
TEST(Missions, progressOfAllKinds) {
  MissionGame game;
  game.fetch();
  ASSERT_EQ(game.answerOf(&StarPassControl::GetStarPassState), 1000);
  int16_t newcomers = EventManagementControl::SpecialTime().at(0).eventCode;
  auto ofEvent = EventMissionControl::GetDisplayList(11).front(),
       ofNewcomers = EventMissionControl::GetDisplayList(newcomers).front();
  auto daily = MissionControl::GetDisplayList(MissionControl::Daily)->front(),
       weekly = MissionControl::GetDisplayList(MissionControl::Weekly)->back();
  auto ofPass = StarPassControl::GetDisplayData(1)->MissionData.at(1).front();

  auto told = [](MissionInfo info, int32_t status) {
    info.status = status;
    info.progress = status;
    return toText(info);
  };
  auto unknown = daily->info;
  unknown.category = 99;
  auto foreign = ofEvent->info;
  foreign.progressId = -5;
  auto push = fmt::format(
      R"(code 1000 {{"result":[],"invoke":[{{"method":"updateMissionProgress","params":[{},{},{},{},{},{},{}]}}]}})",
      told(ofNewcomers->info, 0), told(unknown, 1), told(daily->info, 1), told(weekly->info, 1), told(ofEvent->info, 1),
      told(ofPass.info, 1), told(foreign, 0));
  LocalNoticeControl::TakeNotices(100);
  game.server.fault("Promotion.getNewsData", push);
  game.answerOf([](auto done) { NewsControl::GetNewsData([done](int32_t) { done(1); }); });

  std::string notices;
  for (auto& notice : LocalNoticeControl::TakeNotices(100)) notices += notice.title + ", ";
  EXPECT_EQ(notices,
            "Daily mission, Weekly mission, Event mission, Season pass: weekly mission, Your next mission is open., ");
  for (int32_t status : {daily->info.status, weekly->info.status, ofEvent->info.status,
                         StarPassControl::GetDisplayData(1)->MissionData.at(1).front().info.status})
    EXPECT_EQ(status, 1);
  EXPECT_TRUE(MissionAssist::IsNewMark());
  EXPECT_TRUE(EventMissionControl::IsNew(MISSION_CATEGORY_TYPE::Event, 11, 0));
  EXPECT_FALSE(EventMissionControl::IsNew(MISSION_CATEGORY_TYPE::Newbie, 11, 0));
  EXPECT_TRUE(StarPassControl::IsTotalMissionNewCheck(1));
  EXPECT_TRUE(EventMissionControl::IsRefresh()) << "one that nobody knows: the lists are old";
}

TEST(Missions, whereTheirLinksLead) {
  MissionGame game;
  game.fetch();
  std::string all;
  for (auto& mission : *MissionControl::GetDisplayList(MissionControl::Daily)) all += UriOf(*mission) + " ";
  EXPECT_EQ(all,
            "zv://selectmusic?music=1&difficult=0 zv://selectmusic?group=1 zv://selectmusic?group=2&difficult=1 "
            "zv://selectmusic?music=2 zv://inventory zv://store?menu=2001 zv://vimbrel "
            "zv://selectmusic?music=1&difficult=0  ");
}

TEST(Missions, thePopupByTaps) {
  MissionGame game;
  SceneControl::Stage<StandInScene> songs{SCENE_TYPE::SelectMusic};
  game.fetch();
  auto untilMonday = MissionControl::GetEndTime(MissionControl::Weekly) - TimeControl::CurrentTime();
  moveClock(game, std::chrono::duration_cast<std::chrono::milliseconds>(untilMonday - (27h + 4min + 8s)));
  game.fetch();
  game.openPopup();
  game.tapOn("Popup_Mission/tabs/1");
  EXPECT_NE(game.dump("Popup_Mission/remainTimeObj").find("\"27:04:0"), std::string::npos)
      << game.dump("Popup_Mission/remainTimeObj");

  game.tapOn("Popup_Mission/missions/viewport/content/4/Go");  // nothing leads there: it is told what counts
  ASSERT_NO_FATAL_FAILURE(game.await("Popup_Notice_1Btn"));
  EXPECT_NE(game.dump("Popup_Notice_1Btn").find("20"), std::string::npos);
  game.tapOn("Popup_Notice_1Btn/btnOk");
  ASSERT_NO_FATAL_FAILURE(game.await("Popup_Mission/missions"));

  game.back();  // to the tab before
  game.run(0.5);
  EXPECT_EQ(Popup::Focused().as<MissionPopup>()->CurrentToggleIndex(), MissionPopup::TAP::Daily);
  game.tapOn("Popup_Mission/missions/viewport/content/0/Go");
  ASSERT_TRUE(game.runUntil([&] { return SceneControl::SceneId() == SCENE_TYPE::SelectMusic && game.IsSettled(); }));
  EXPECT_EQ(game.ended, std::vector{true});
}

TEST(Missions, withoutAnyEvent) {
  MissionGame game;
  Storage<int16_t, EventManagementData>::Clear();
  EventManagementControl::Open();
  game.openPopup(MissionPopup::TAP::SpecialEvent);
  EXPECT_EQ(Popup::Focused().as<MissionPopup>()->CurrentToggleIndex(), MissionPopup::TAP::Event);
  EXPECT_FALSE(game.dump("Popup_Mission/none").empty());
  EXPECT_TRUE(game.dump("Popup_Mission/tabs/3").empty());
  game.back();
  ASSERT_TRUE(game.runUntil([&] { return game.ended.size() == 1; }));
}
