#include "server/leagues.h"

#include <random>

#include "server/wallet.h"

namespace standin {

namespace {

constexpr int64_t dayMs = 24 * 3600 * 1000, aheadMs = 9 * 3600 * 1000, mondayMs = 4 * dayMs;  // 1970-01-05
constexpr size_t songsThatCount = 5;
constexpr int64_t lowestClass = 0;

// Others of the player's room, for whom it is worth playing on.
struct Rival {
  int64_t objectID;
  std::string_view name;
  int64_t score;
};
constexpr Rival rivals[] = {
    {1, "Juno",  60'000},
    {2, "Mika",  25'000},
    {3, "Timon", 5'000 },
};

// The best scores of this week, best first: [{"code": a song or a day, "score", "updatedAt"}].
Json::Array& scoresOf(Player& player, const char* league, int64_t now) {
  auto week = Json(weekAndDay(now).first);
  auto& state = player.state[league];
  if (state["week"] != week)
    state = Json::Object{
        {"week",   week         },
        {"scores", Json::Array{}}
    };
  return player.list(league, "scores");
}

void count(Json::Array& scores, int64_t code, int64_t score, int64_t now) {
  auto same = std::ranges::find_if(scores, [&](const Json& each) { return each["code"] == Json(code); });
  if (same != scores.end()) {
    if (numberOf((*same)["score"]) >= score) return;
    scores.erase(same);
  }
  scores.push_back(Json::Object{
      {"code",      code },
      {"score",     score},
      {"updatedAt", now  }
  });
  std::ranges::stable_sort(scores, std::greater(), [](const Json& each) { return numberOf(each["score"]); });
}

int64_t totalOf(const Json::Array& scores) {
  int64_t total = 0;
  for (auto& each : scores) total += numberOf(each["score"]);
  return total;
}

Json::Object personOf(const Player& player) {
  return Json::Object{
      {"objectID",        player.objectID            },
      {"nickname",        player.nickname            },
      {"specialUserCode", 0                          },
      {"profileImage",    player.user["profileImage"]},
      {"leaderCard",      player.user["leaderCard"]  }
  };
}
Json::Object personOf(int64_t objectID, std::string_view name) {
  return Json::Object{
      {"objectID",        objectID         },
      {"nickname",        std::string(name)},
      {"specialUserCode", 0                }
  };
}

Json weeklyRow(Json person, const Json::Array& scores, int64_t now) {
  person["updatedAt"] = now;
  for (size_t i = 0; i < songsThatCount; ++i) {
    bool isPlayed = i < scores.size();
    person[fmt::format("music{}ID", i + 1)] = isPlayed ? scores[i]["code"] : Json(-1);
    person[fmt::format("score{}", i + 1)] = isPlayed ? scores[i]["score"] : Json(0);
    if (i == 0 && isPlayed) person["updatedAt"] = scores[i]["updatedAt"];
  }
  return person;
}

Json weeklyRow(Player& player, int64_t now) {
  return weeklyRow(personOf(player), scoresOf(player, "weeklyLeague", now), now);
}
Json weeklyRow(const Rival& rival, int64_t now) {
  Json::Array scores;
  count(scores, 1, rival.score, now);
  return weeklyRow(personOf(rival.objectID, rival.name), scores, now);
}

void rankWeek(World& world, Player& player, Answer& answer) {
  auto now = world.now();
  Json::Array rows{weeklyRow(player, now)};
  for (auto& rival : rivals) rows.push_back(weeklyRow(rival, now));
  answer.result = Json::Object{
      {"leagueClass", lowestClass},
      {"lastWeekAverage", Json::Array(15, Json(10'000))},
      {"endAt", (weekAndDay(now).first + 1) * 7 * dayMs + mondayMs - aheadMs},
      {"ranking", std::move(rows)}
  };
}

// Somebody's place, for whoever looks at that player.
void showPlace(World& world, int64_t objectID, Answer& answer) {
  constexpr int noSuchPlayer = -5002;
  auto player = world.players.find(objectID);
  auto rival = std::ranges::find(rivals, objectID, &Rival::objectID);
  if (!player && rival == std::end(rivals)) return answer.refuse(noSuchPlayer);
  auto row = player ? weeklyRow(*player, world.now()) : weeklyRow(*rival, world.now());
  row["leagueClass"] = lowestClass;
  answer.result["leagueInfo"] = std::move(row);
}

void rankVimbrel(World& world, Player& player, Answer& answer) {
  auto total = totalOf(scoresOf(player, "vimbrelLeague", world.now()));
  std::vector<std::pair<int64_t, Json>> all{
      {total, personOf(player)}
  };
  for (auto& rival : rivals) all.emplace_back(rival.score, personOf(rival.objectID, rival.name));
  std::ranges::stable_sort(all, std::greater(), [](auto& each) { return each.first; });

  Json::Array rows;
  int64_t rank = 0;
  for (auto& [score, person] : all) {
    auto place = int64_t(rows.size());
    if (person["objectID"] == Json(player.objectID)) rank = place;
    person["totalScore"] = double(score);
    person["rank"] = place;
    rows.push_back(std::move(person));
  }
  auto [week, day] = weekAndDay(world.now());
  answer.result = Json::Object{
      {"yearWeek",   week                                         },
      {"curDay",     day                                          },
      {"rank",       rank                                         },
      {"totalScore", double(total)                                },
      {"rate",       100. * double(rank + 1) / double(rows.size())},
      {"isReceived", false                                        },
      {"rankList",   std::move(rows)                              }
  };
}

// --- The Vimbrel league's songs

constexpr int32_t daysOfWeek = 7;

// Songs that everybody can play, in an order that is another one each week.
std::vector<int64_t> songsFor(World& world, int64_t week) {
  std::vector<int64_t> songs;
  for (auto& row : world.content.rows("MusicData"))
    if (row["isLocked"] != Json(true) && row["isHidden"] != Json(true) && row["isMusicBattle"] != Json(true) &&
        numberOf(row["displayStartAt"]) <= world.now())
      songs.push_back(numberOf(row["code"]));
  std::minstd_rand random{uint32_t(week)};
  for (size_t i = songs.size(); i > 1; i--) std::swap(songs[i - 1], songs[random() % i]);
  return songs;
}

// What the player plays in the present week: {"music", "changeCount"} for each day.
Json::Array& weekOf(World& world, Player& player) {
  auto week = weekAndDay(world.now()).first;
  auto& state = player.state["leagueSongs"];
  if (state["week"] != Json(week)) {
    auto songs = songsFor(world, week);
    Json::Array days;
    for (size_t day = 0; day < daysOfWeek && !songs.empty(); day++)
      days.push_back(Json::Object{
          {"music",       songs[day % songs.size()]},
          {"changeCount", 0                        }
      });
    state = Json::Object{
        {"week", week           },
        {"days", std::move(days)}
    };
  }
  return player.list("leagueSongs", "days");
}

Json dayOf(World& world, Player& player, int64_t day) {
  auto& scores = scoresOf(player, "vimbrelLeague", world.now());
  auto score = std::ranges::find(scores, Json(day), [](const Json& each) { return each["code"]; });
  Json shown = weekOf(world, player)[size_t(day - 1)];
  shown["score"] = score == scores.end() ? Json(0) : (*score)["score"];
  shown["count"] =
      numberOf(player.state["game"]["leaguePlays"][fmt::format("{}.{}", weekAndDay(world.now()).first, day)]);
  return shown;
}

void showWeek(World& world, Player& player, Answer& answer) {
  auto [week, today] = weekAndDay(world.now());
  Json::Array days;
  for (size_t day = 1; day <= weekOf(world, player).size(); day++) days.push_back(dayOf(world, player, int64_t(day)));
  answer.result = Json::Object{
      {"yearWeek",  week           },
      {"curday",    today          },
      {"musicList", std::move(days)}
  };
}

// Another song for a day, which costs more each time.
void changeSong(World& world, Player& player, int64_t day, Answer& answer) {
  constexpr int notThatDay = -1, tooFewDiamonds = -6001;
  auto [week, today] = weekAndDay(world.now());
  auto& days = weekOf(world, player);
  if (day < 1 || day > today || size_t(day) > days.size()) return answer.refuse(notThatDay);

  auto songs = songsFor(world, week);
  std::erase_if(songs, [&](int64_t song) {
    return std::ranges::any_of(days, [song](const Json& each) { return each["music"] == Json(song); });
  });
  if (songs.empty()) return answer.refuse(notThatDay);

  auto& chosen = days[size_t(day - 1)];
  auto changes = numberOf(chosen["changeCount"]);
  auto prices = std::max(commonValue(world, CommonCodes::STARLEAGUE_MUSIC_CHANGE_COST_NUMBER, 0), 1);
  auto price =
      commonValue(world, CommonCodes::STARLEAGUE_MUSIC_CHANGE_COST, int32_t(std::min<int64_t>(changes, prices - 1)));
  if (!pay(player, "diamond", price)) return answer.refuse(tooFewDiamonds);
  chosen["music"] = songs[size_t(changes) % songs.size()];
  chosen["changeCount"] = changes + 1;
  answer.result = dayOf(world, player, day);
  answer.result["day"] = day;
}

Handlers leagues{[](World& world) {
  world.on("LeagueWeekly", "getRank",
           [&world](Player& player, const Arguments&, Answer& answer) { rankWeek(world, player, answer); });
  world.on("Game", "getUserInfo",
           [&world](Player&, const Arguments& given, Answer& answer) { showPlace(world, given.number(0), answer); });
  world.on("StarLeague", "getWeekPlayMusic",
           [&world](Player& player, const Arguments&, Answer& answer) { showWeek(world, player, answer); });
  world.on("StarLeague", "changeMusic", [&world](Player& player, const Arguments& given, Answer& answer) {
    changeSong(world, player, given.number(0), answer);
  });
  world.on("StarLeague", "getRank",
           [&world](Player& player, const Arguments&, Answer& answer) { rankVimbrel(world, player, answer); });
}};

}  // namespace

int32_t commonValue(World& world, CommonCodes code, int32_t index) {
  for (auto& row : world.content.rows("CommonData"))
    if (row["code"] == Json(int64_t(code))) return int32_t(numberOf(row[fmt::format("iV0{}", index + 1)]));
  return 0;
}

std::pair<int64_t, int32_t> weekAndDay(int64_t unixMs) {
  auto days = (unixMs + aheadMs - mondayMs) / dayMs;
  return {days / 7, int32_t(days % 7 + 1)};
}

void countForWeek(Player& player, int64_t music, int64_t score, int64_t now) {
  auto& scores = scoresOf(player, "weeklyLeague", now);
  count(scores, music, score, now);
  scores.resize(std::min(scores.size(), songsThatCount));
}

void countForDay(Player& player, int64_t day, int64_t score, int64_t now) {
  count(scoresOf(player, "vimbrelLeague", now), day, score, now);
}

}  // namespace standin
