#include "server/statistics.h"

#include "net/enums.h"
#include "server/attendance.h"
#include "server/leagues/week.h"
#include "server/music.h"

namespace standin {

namespace {

using enum StatisticsInfoType;

constexpr int noSuchPlayer = -5002;

// Replaces the element with the same value in that member.
void keep(Json::Array& list, std::string_view member, Json element) {
  auto same = std::ranges::find_if(list, [&](const Json& each) { return each[member] == element[member]; });
  if (same == list.end())
    list.push_back(std::move(element));
  else
    *same = std::move(element);
}

Json entryOf(World& world, StatisticsInfoType type, const std::string& target, int64_t value) {
  return Json::Object{
      {"type",      int64_t(type)},
      {"target",    target       },
      {"value",     value        },
      {"updatedAt", world.now()  }
  };
}

// Who came with the content has played for long, each other songs and as much as suits him. Without songs there is
// nothing to tell.
Json::Array inventFor(World& world, const Player& player) {
  auto& songs = world.content.rows("MusicData");
  auto& leader = player.user["leaderCard"];
  if (songs.empty()) return {};
  std::minstd_rand luck(uint32_t(player.objectID));
  auto between = [&](int64_t least, int64_t most) { return least + int64_t(luck()) % (most - least + 1); };
  auto song = [&] { return std::to_string(numberOf(songs[luck() % songs.size()]["code"])); };
  auto card = Json(Json::Object{
      {"cardID", leader["c"]},
      {"grade",  leader["g"]},
      {"level",  leader["l"]}
  });
  auto best = between(180'000, 960'000), plays = between(8, 240);
  return {
      entryOf(world, WeeklyBestScoreMusic, song(), best),
      entryOf(world, WeeklyMostPlayMusic, song(), between(2, 2 + plays / 4)),
      entryOf(world, WeeklyVimbrel, card.text(), best),
      entryOf(world, MonthlyAllSuperPerpectMusicCount, "", between(0, plays / 12)),
      entryOf(world, MonthlyPlayCount, "", plays),
      entryOf(world, MonthlyMyRecordCount, "", between(0, plays / 5)),
      entryOf(world, MonthlyAttendanceCount, "", between(1, 24)),
      entryOf(world, BestCardbook, "", between(1, 12)),
  };
}

// The client reports the rest: its best song, card and group.
Json::Array statisticsOf(World& world, Player& player) {
  auto list = player.list("account", "statistics");
  auto week = weekAndDay(world.now()).first, month = monthOf(world.now());
  int64_t ofMonth = 0;
  std::set<int64_t> allSuperPerfect;
  std::map<int64_t, int64_t> ofWeek;
  for (auto& play : player.list("account", "plays")) {
    auto song = numberOf(play["song"]);
    if (play["week"] == Json(week)) ++ofWeek[song];
    if (play["month"] != Json(month)) continue;
    ++ofMonth;
    if (play["isAllSuperPerfect"] == Json(true)) allSuperPerfect.insert(song);
  }
  if (ofMonth > 0) list.push_back(entryOf(world, MonthlyPlayCount, "", ofMonth));
  if (!allSuperPerfect.empty())
    list.push_back(entryOf(world, MonthlyAllSuperPerpectMusicCount, "", int64_t(allSuperPerfect.size())));
  auto& records = player.list("game", "records");
  if (auto own = std::ranges::count(records, Json(month), [](const Json& each) { return each["yearMonth"]; }))
    list.push_back(entryOf(world, MonthlyMyRecordCount, "", own));
  if (auto days = daysOfMonth(world, player)) list.push_back(entryOf(world, MonthlyAttendanceCount, "", days));
  if (auto most = std::ranges::max_element(ofWeek, {}, [](auto& each) { return each.second; }); most != ofWeek.end())
    list.push_back(entryOf(world, WeeklyMostPlayMusic, std::to_string(most->first), most->second));
  for (int type = 0; type <= int(BestCardbook); ++type)  // the client keeps only what it has an entry for
    if (std::ranges::count(list, Json(int64_t(type)), [](const Json& each) { return each["type"]; }) == 0)
      list.push_back(entryOf(world, StatisticsInfoType(type), "", -1));
  return list;
}

Handlers statistics{[](World& world) {
  world.on("Account", "setStatistics", [&world](Player& player, const Arguments& given, Answer&) {
    keep(player.list("account", "statistics"), "type",
         entryOf(world, StatisticsInfoType(given.number(0)), given.text(1), given.number(2)));
  });
  world.on("Account", "getStatistics", [&world](Player&, const Arguments& given, Answer& answer) {
    auto shown = world.players.find(given.number(0));
    if (!shown) return answer.refuse(noSuchPlayer);
    bool isResident = shown->signIns.empty();
    answer.result = isResident ? inventFor(world, *shown) : statisticsOf(world, *shown);
  });
}};

}  // namespace

void countPlay(World& world, Player& player, int64_t song, bool isAllSuperPerfect) {
  auto& plays = player.list("account", "plays");
  auto week = weekAndDay(world.now()).first, month = monthOf(world.now());
  std::erase_if(plays, [&](const Json& each) { return each["week"] != Json(week) && each["month"] != Json(month); });
  plays.push_back(Json::Object{
      {"song",              song             },
      {"week",              week             },
      {"month",             month            },
      {"isAllSuperPerfect", isAllSuperPerfect}
  });
}

}  // namespace standin
