#include "server/world.h"

// Stages: their start, their end, and what is remembered of them.
namespace standin {

namespace {

constexpr int notThatPlay = -1;

// 202312 of a moment on the server's clock, 9 hours ahead.
int64_t monthOf(int64_t unixMs) {
  using namespace std::chrono;
  year_month_day date{floor<days>(sys_time<milliseconds>(milliseconds(unixMs) + 9h))};
  return int(date.year()) * 100 + unsigned(date.month());
}

// One entry for each song and month that it was played in.
void keepScore(Player& player, const Json& music, int64_t score, int64_t now) {
  auto month = Json(monthOf(now));
  auto& records = player.list("game", "records");
  auto found = std::find_if(records.begin(), records.end(),
                            [&](const Json& each) { return each["musicID"] == music && each["yearMonth"] == month; });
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

// The client's table holds a song once, with the best score of this month.
Json::Array songRecords(Player& player, int64_t month) {
  std::map<int64_t, Json> songs;
  for (auto& each : player.list("game", "records")) {
    bool isNow = each["yearMonth"] == Json(month);
    auto& song = songs[numberOf(each["musicID"])];
    if (song.isNull() || isNow)
      song = Json::Object{
          {"musicID",   each["musicID"]                    },
          {"highscore", isNow ? each["highscore"] : Json(0)},
          {"updatedAt", each["updatedAt"]                  }
      };
  }
  Json::Array list;
  for (auto& [music, song] : songs) list.push_back(std::move(song));
  return list;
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

// `remembersSong`: the first parameter is a song, not the day of the league.
World::Handler start(World& world, bool remembersSong) {
  return [&world, remembersSong](Player& player, const Arguments& given, Answer& answer) {
    auto number = world.players.nextNumber(), now = world.now();
    player.state["game"]["play"] = Json::Object{
        {"number",  number                                        },
        {"musicID", remembersSong ? Json(given.number(0)) : Json()}
    };
    answer.result = Json::Object{
        {"musicID",         number       },
        {"yearMonth",       monthOf(now) },
        {"startedAt",       now          },
        {"simpleNotice",    Json::Array{}},
        {"version",         0            },
        {"quarvCoinAppear", 0            },
    };
  };
}

// Each play counts once.
World::Handler complete(World& world) {
  return [&world](Player& player, const Arguments& given, Answer& answer) {
    auto play = std::exchange(player.state["game"]["play"], Json());
    if (play["number"] != Json(given.number(0))) {
      player.state["game"]["play"] = std::move(play);
      return answer.refuse(notThatPlay);
    }
    if (!play["musicID"].isNull()) keepScore(player, play["musicID"], given.number(1), world.now());
    if (answer.result.as<Json::Array>()) return;  // the league's rewards
    answer.result = Json::Object{
        {"challenge",     nullptr                   },
        {"transactionID", world.players.nextNumber()},
        {"reward",        Json::Array{}             },
        {"ticketCount",   0                         }
    };
  };
}

void change(Json::Array& list, const std::vector<int64_t>& added, const std::vector<int64_t>& removed) {
  auto among = [](const std::vector<int64_t>& codes) {
    return [&codes](const Json& each) { return std::find(codes.begin(), codes.end(), numberOf(each)) != codes.end(); };
  };
  std::erase_if(list, among(removed));
  std::erase_if(list, among(added));
  list.insert(list.end(), added.begin(), added.end());
}

Handlers stages{[](World& world) {
  world.on("Game", "stageStart", start(world, true));
  world.on("Game", "rehearsalStageStart", start(world, false));
  world.on("Arena", "stageStart", start(world, false));
  world.on("StarLeague", "quarvStageStart", start(world, false));
  for (auto [group, method] : {
           std::pair("Game", "stageComplete"),
           {"Game",       "rehearsalStageComplete"},
           {"Arena",      "stageComplete"         },
           {"StarLeague", "quarvStageComplete"    }
  })
    world.on(group, method, complete(world));
}};

Handlers records{[](World& world) {
  world.on("Game", "getStageStatus", [&world](Player& player, const Arguments&, Answer& answer) {
    auto month = monthOf(world.now());
    answer.result = Json::Object{
        {"musicList", songRecords(player, month)},
        {"challenge", nullptr},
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

}  // namespace standin
