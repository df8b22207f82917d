#include "data/records/mission.h"
#include "data/records/star_pass.h"
#include "tools/demo/world.h"

// Missions of the day, the week, the events and the season pass.
namespace demo {

namespace {

struct Goal {
  MissionType type;
  int value;
  const char *korean, *english, *uri;
  const char* script = "";
};

constexpr Goal daily[] = {
    {MissionType::MUSIC_CLEAR, 1, "곡 클리어", "Clear a song", "zv://selectmusic?music={0}&difficult={1}",
     R"({"music":1,"difficult":0})"},
    {MissionType::ARTIST_CLEAR_NONE_DIFFICULT, 2, "그룹의 곡 클리어", "Clear a group's songs",
     "zv://selectmusic?group={0}", R"({"group":1})"},
    {MissionType::ARTIST_CLEAR, 1, "그룹의 무대", "On stage with a group", "zv://selectmusic?group={0}&difficult={1}",
     R"({"group":2,"difficult":1})"},
    {MissionType::MUSIC_CLEAR_NONE_DIFFICULT, 2, "다시 듣고 싶은 곡", "Play it again", "zv://selectmusic?music={0}",
     R"({"music":2})"},
    {MissionType::CARD_INTENSIFY, 3, "카드 강화하기", "Enhance cards", "zv://inventory"},
    {MissionType::CARDPACK_BUY, 1, "카드팩 구매하기", "Buy a card pack", "zv://store?menu=2001"},
    {MissionType::VIMBREL_LEAGUE_PLAY, 1, "빔브렐 리그 플레이", "Play the Vimbrel league", "zv://vimbrel"},
    {MissionType::MUSIC_CLEAR, 3, "한 번 더", "Once more, with feeling", "zv://selectmusic?music={0}&difficult={1}",
     R"({"music":1,"difficult":0})"}, // as the first one: the server may give a player other songs for each
    {MissionType::DAILY_MISSION_CLEAR, 8, "오늘의 미션 모두 완료", "Complete all missions of the day", ""},
};
constexpr Goal weekly[] = {
    {MissionType::MUSIC_PLAY,                     20, "곡 플레이하기",       "Play songs",                        "zv://selectmusic"    },
    {MissionType::CARD_INTENSIFY_FOR_WEEKLY,      15, "카드 강화하기",       "Enhance cards",                     "zv://inventory"      },
    {MissionType::CARDPACK_BUY_FOR_WEEKLY,        5,  "카드팩 구매하기",     "Buy card packs",                    "zv://store?menu=2001"},
    {MissionType::VIMBREL_LEAGUE_PLAY_FOR_WEEKLY, 5,  "빔브렐 리그 플레이",  "Play the Vimbrel league",           "zv://vimbrel"        },
    {MissionType::DAILY_MISSION_CLEAR_FOR_WEEKLY, 20, "일일 미션 완료",      "Complete missions of the day",      ""                    },
    {MissionType::AD_WATCH,                       3,  "광고 시청하기",       "Watch ads",                         ""                    },
    {MissionType::WEEKLY_MISSION_CLEAR,           6,  "주간 미션 모두 완료", "Complete all missions of the week", ""                    },
};
constexpr Goal ofEvents[] = {
    {MissionType::EVENT_CLEAR_COUNT,        5,  "곡 클리어하기",         "Clear songs",                    "zv://selectmusic"    },
    {MissionType::EVENT_GATHER_CARD,        10, "카드 모으기",           "Gather cards",                   "zv://store?menu=2001"},
    {MissionType::EVENT_CARD_INTENSIFY_TRY, 5,  "카드 강화 시도",        "Try to enhance cards",           "zv://inventory"      },
    {MissionType::EVENT_MISSION_CLEAR,      3,  "이벤트 미션 모두 완료", "Complete all of these missions", ""                    },
};
constexpr Goal ofPass[] = {
    {MissionType::STARPASS_MUSIC_CLEAR, 3, "곡 클리어하기", "Clear songs", "zv://selectmusic"    },
    {MissionType::STARPASS_CARD_GET,    5, "카드 얻기",     "Get cards",   "zv://store?menu=2001"},
};

template <class Mission>
void fill(World& world, Mission& mission, const Goal& goal, std::string_view detail) {
  mission.titleLocale = world.text(goal.korean, goal.english);
  mission.descLocale =
      world.text(fmt::format("{}: {}", goal.korean, detail), fmt::format("{}: {}", goal.english, detail));
  mission.conditionCode = missionCondition(world, goal.type, goal.script);
  mission.value = goal.value;
  mission.uri = goal.uri;
}

template <class Mission>
void rewardPoints(World& world, Mission& mission, int quantity) {
  mission.itemName = world.text("리듬 포인트", "Rhythm points");
  mission.itemIcon = world.icon("Rhythm point");
  mission.rewardQuantity = quantity;
}

// Their descriptions are formats: the game puts in the names of group and song, or the value.
int valuesOf(MissionType type) {
  bool hasTwo = type == MissionType::ARTIST_CLEAR || type == MissionType::MUSIC_CLEAR_NONE_DIFFICULT;
  return type == MissionType::MUSIC_CLEAR ? 3 : hasTwo ? 2 : 1;
}

void addRegular(World& world, std::span<const Goal> goals, int firstCode, int reward) {
  for (size_t i = 0; i < goals.size(); i++) {
    auto& mission = world.add<MissionData>(firstCode + int(i));
    constexpr const char* places[] = {"{0}", "{0}, {1}", "{0}, {1} ({2})"};
    fill(world, mission, goals[i], places[valuesOf(goals[i].type) - 1]);
    rewardPoints(world, mission, reward);
    mission.index = int16_t(i + 1);
    mission.conditionIcon = world.icon("Mission");
  }
}

void addPassMissions(World& world, const StarPassData& pass) {
  auto add = [&](const Goal& goal, int week, std::optional<int16_t> weekday, int points) {
    auto& mission = world.add<PassMissionData>();
    fill(world, mission, goal, std::to_string(goal.value));
    mission.index = mission.passMissionID = mission.code;
    mission.itemName = world.text("패스 포인트", "Pass points");
    mission.itemIcon = world.icon("Pass point");
    mission.starPassID = pass.code;
    mission.weeklymissionType = int16_t(week);
    mission.dailyMissionType = weekday;
    mission.rewardQuantity = points;
  };
  for (int16_t weekday = 0; weekday < 7; weekday++)
    for (auto& goal : ofPass) add(goal, 0, weekday, 10);
  for (int week = 1; week <= 4; week++)
    for (auto& goal : ofPass) add(goal, week, {}, 50);
}

}  // namespace

int16_t missionCondition(World& world, MissionType type, std::string_view script) {
  for (auto& known : world.all<MissionDetailData>())
    if (known->type == type && known->conditionScript == script) return known->code;
  auto& detail = world.add<MissionDetailData>();
  detail.type = type;
  detail.conditionScript = script;
  return detail.code;
}

// The missions of special events open one after the other.
void addEventMissions(World& world, int16_t eventCode, bool isSpecial) {
  struct Group {
    const char *korean, *english;
    Color32 color;
  };
  constexpr Group groups[] = {
      {"첫걸음",      "First steps",   {44, 72, 176, 255} },
      {"무대 위에서", "On stage",      {92, 56, 176, 255} },
      {"빛나는 순간", "Time to shine", {150, 40, 128, 255}},
  };
  std::optional<int16_t> prior;
  for (int16_t group = 1; group <= 3; group++)
    for (auto& goal : ofEvents) {
      auto& mission = world.add<EventMissionData>();
      fill(world, mission, goal, std::to_string(goal.value));
      rewardPoints(world, mission, 300 * group);
      mission.eventCode = eventCode;
      mission.groupCode = group;
      if (isSpecial) mission.priorMission = prior;
      prior = mission.code;
      mission.tabTitleLocale = world.text(groups[group - 1].korean, groups[group - 1].english);
      mission.missionDescLocale = world.text("미션을 완료하세요.", "Complete the missions.");
      mission.backgroundImage =
          world.image(fmt::format("event/missions_{}_{}", eventCode, group), {1002, 56, groups[group - 1].color});
      mission.index = int16_t((group - 1) * std::ssize(ofEvents) + (&goal - ofEvents) + 1);
    }
  if (isSpecial) return;
  auto& last = world.add<EventMissionData>();  // the texts of the tab behind them, which has no missions
  fill(world, last, ofEvents[0], "");
  rewardPoints(world, last, 0);
  last.eventCode = eventCode;
  last.groupCode = 4;
  last.tabTitleLocale = world.text("안내", "About");
}

void addMissions(World& world) {
  addRegular(world, daily, 1, 200);
  addRegular(world, weekly, 101, 1000);
  for (auto& pass : world.all<StarPassData>()) addPassMissions(world, *pass);
}

}  // namespace demo
