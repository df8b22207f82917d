#include "server/game.h"

#include "server/challenge.h"
#include "server/first_clear.h"

namespace standin {

namespace {

// One entry for each song and month that it was played in.
void keepScore(Player& player, int64_t music, int64_t score, int64_t now) {
  auto month = Json(monthOf(now));
  auto& records = player.list("game", "records");
  auto found = std::find_if(records.begin(), records.end(), [&](const Json& each) {
    return each["musicID"] == Json(music) && each["yearMonth"] == month;
  });
  if (found != records.end() && numberOf((*found)["highscore"]) >= score) return;
  Json record = Json::Object{
      {"musicID",   music},
      {"yearMonth", month},
      {"highscore", score},
      {"updatedAt", now  }
  };
  if (found == records.end())
    records.push_back(std::move(record));
  else
    *found = std::move(record);
}

// The names of the record's members, by difficulty.
constexpr std::string_view grades[] = {"easyScoreGrade", "normalScoreGrade", "hardScoreGrade"};
constexpr std::string_view allPerfects[] = {"easyAllPerfect", "normalAllPerfect", "hardAllPerfect"};

// The client's table holds a song once, with the best score of this month.
Json::Array songRecords(Player& player, int64_t month) {
  auto songs = player.list("game", "songs");
  for (auto& song : songs)
    if (monthOf(numberOf(song["updatedAt"])) != month) song["highscore"] = 0;
  return songs;
}

Json::Array monthsOf(Player& player, int64_t music, const std::string& year) {
  Json::Array months;
  for (auto record : player.list("game", "records")) {
    auto month = std::to_string(numberOf(record["yearMonth"]));
    if (record["musicID"] != Json(music) || !month.starts_with(year)) continue;
    record["yearMonth"] = month;
    months.push_back(std::move(record));
  }
  return months;
}

void change(Json::Array& list, const std::vector<int64_t>& added, const std::vector<int64_t>& removed) {
  auto among = [](const std::vector<int64_t>& codes) {
    return [&codes](const Json& each) { return std::find(codes.begin(), codes.end(), numberOf(each)) != codes.end(); };
  };
  std::erase_if(list, among(removed));
  std::erase_if(list, among(added));
  list.insert(list.end(), added.begin(), added.end());
}

Handlers records{[](World& world) {
  world.on("Game", "getStageStatus", [&world](Player& player, const Arguments&, Answer& answer) {
    auto month = monthOf(world.now());
    player.state["game"]["hasFreePlay"] = false;  // a new sign-in: the client has forgotten it, too
    deliverCard(player);
    answer.result = Json::Object{
        {"musicList", songRecords(player, month)},
        {"challenge", challengeOf(world, player)},
        {"yearMonth", month}
    };
  });
  world.on("Game", "getMyRecords", [](Player& player, const Arguments& given, Answer& answer) {
    answer.result["myRecordList"] = monthsOf(player, given.number(0), given.text(1));
  });
  world.on("Game", "getMyWorldRecords", [](Player&, const Arguments&, Answer& answer) {
    constexpr int unranked = -1;
    answer.result = Json::Object{
        {"rank",         unranked     },
        {"myRecordList", Json::Array{}}
    };
  });
  world.on("Game", "getFavorites", [](Player& player, const Arguments&, Answer& answer) {
    answer.result["linkeds"] = player.list("game", "favoriteMusics");
    answer.result["groups"] = player.list("game", "favoriteGroups");
  });
  world.on("Game", "setFavorites", [](Player& player, const Arguments& given, Answer&) {
    change(player.list("game", "favoriteMusics"), given.list(0), given.list(1));
    change(player.list("game", "favoriteGroups"), given.list(2), given.list(3));
  });
}};

}  // namespace

int64_t monthOf(int64_t unixMs) {
  using namespace std::chrono;
  year_month_day date{floor<days>(sys_time<milliseconds>(milliseconds(unixMs) + 9h))};
  return int(date.year()) * 100 + unsigned(date.month());
}

bool keepClear(Player& player, const Clear& clear, int64_t now) {
  keepScore(player, clear.music, clear.score, now);

  auto& songs = player.list("game", "songs");
  auto found = std::ranges::find(songs, Json(clear.music), [](const Json& song) { return song["musicID"]; });
  if (found == songs.end()) {
    songs.push_back(Json::Object{
        {"musicID",    clear.music},
        {"highscore",  0          },
        {"updatedAt",  now        },
        {"seasonCode", -1         }
    });
    found = songs.end() - 1;
  }
  auto& song = *found;
  bool isThisMonth = monthOf(numberOf(song["updatedAt"])) == monthOf(now);
  if (!isThisMonth || numberOf(song["highscore"]) < clear.score) {
    song["highscore"] = clear.score;
    song["updatedAt"] = now;
    song["seasonCode"] = clear.season;
  }
  if (clear.season != -1 && numberOf(song["worldRecordHighscore"]) < clear.score) {
    song["worldRecordHighscore"] = clear.score;
    song["worldrecordUpdatedAt"] = now;
    song["seasonCode"] = clear.season;
  }

  bool isFirst = std::ranges::all_of(grades, [&](auto grade) { return std::as_const(song)[grade].isNull(); });
  if (clear.stars == 0) return false;
  auto& grade = song[grades[clear.difficulty]];
  grade = std::max(numberOf(grade, -1), 3 * clear.difficulty + clear.stars - 1);
  auto& allPerfect = song[allPerfects[clear.difficulty]];
  allPerfect = clear.isAllSuperPerfect || allPerfect == Json(true);
  return isFirst;
}

}  // namespace standin
