#include <random>

#include "net/response_code.h"
#include "server/leagues/vimbrel_league.h"
#include "server/leagues/week.h"
#include "server/wallet.h"

// The Vimbrel league's songs.
namespace standin {

namespace {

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
  auto& scores = daysOf(player, weekAndDay(world.now()).first);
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
  constexpr int notThatDay = -1;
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
  if (!pay(player, "diamond", price)) return answer.refuse(ResponseCode::TOO_FEW_DIAMONDS);
  chosen["music"] = songs[size_t(changes) % songs.size()];
  chosen["changeCount"] = changes + 1;
  answer.result = dayOf(world, player, day);
  answer.result["day"] = day;
}

Handlers vimbrelSongs{[](World& world) {
  world.on("StarLeague", "getWeekPlayMusic",
           [&world](Player& player, const Arguments&, Answer& answer) { showWeek(world, player, answer); });
  world.on("StarLeague", "changeMusic", [&world](Player& player, const Arguments& given, Answer& answer) {
    changeSong(world, player, given.number(0), answer);
  });
}};

}  // namespace

}  // namespace standin
