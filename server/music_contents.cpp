#include "net/enums.h"
#include "server/music.h"

// Pictures and videos of songs. Each has a mission: to complete the song so many times. Then the player unlocks it.
namespace standin {

namespace {

constexpr int ofContents = 7;  // category of such missions
constexpr int notReached = -1;

enum Content { Closed, Reached, Unlocked };  // a mission's status is the same, its last one: the reward was taken

const Json* rowOf(World& world, std::string_view table, const Json& code) {
  auto& rows = world.content.rows(table);
  auto found = std::ranges::find(rows, code, [](const Json& row) { return row["code"]; });
  return found == rows.end() ? nullptr : &*found;
}

int64_t songOf(World& world, const Json& content) {
  auto tab = rowOf(world, "MusicContentsTabData", content["tabCode"]);
  return tab ? numberOf((*tab)["musicCode"]) : -1;
}

// What has happened with each: {"12": 1}. Missing: nothing yet.
Json& stateOf(Player& player, int64_t content) { return player.state["musicContents"][std::to_string(content)]; }

Json missionOf(World& world, Player& player, const Json& content) {
  auto code = numberOf(content["code"]), goal = numberOf(content["value"]);
  auto progress = std::min(playsOf(player, songOf(world, content)), goal);
  constexpr int open = 0, complete = 1, rewarded = 2;
  auto status = numberOf(stateOf(player, code)) != Closed ? rewarded : progress >= goal ? complete : open;
  return Json::Object{
      {"code",       code                      },
      {"category",   ofContents                },
      {"status",     status                    },
      {"progress",   progress                  },
      {"progressId", firstContentMission + code}
  };
}

Json contentOf(Player& player, const Json& row) {
  return Json::Object{
      {"contentsCode", row["code"]},
      {"type", row["type"]},
      {"status", numberOf(stateOf(player, numberOf(row["code"])))},
      {"tabCode", row["tabCode"]}
  };
}

Handlers contents{[](World& world) {
  world.on("Account", "getUserMusicContentsStatus", [&world](Player& player, const Arguments&, Answer& answer) {
    Json::Array all;
    for (auto& row : world.content.rows("MusicContentsData")) all.push_back(contentOf(player, row));
    answer.result = std::move(all);
  });
  world.on("Account", "unlockUserMusicContents", [&world](Player& player, const Arguments& given, Answer& answer) {
    auto row = rowOf(world, "MusicContentsData", given.number(0));
    if (!row || numberOf(stateOf(player, given.number(0))) == Closed) return answer.refuse(notReached);
    stateOf(player, given.number(0)) = int(Unlocked);
    answer.result = contentOf(player, *row);
  });
  world.on("Mission", "getContentMissionList", [&world](Player& player, const Arguments& given, Answer& answer) {
    Json::Array missions;
    for (auto code : given.list(0))
      if (auto row = rowOf(world, "MusicContentsData", code)) missions.push_back(missionOf(world, player, *row));
    answer.result = std::move(missions);
  });
}};

}  // namespace

void claimContentMission(World& world, Player& player, int64_t progress, Answer& answer) {
  answer.result["reward"] = Json::Array{};
  auto row = rowOf(world, "MusicContentsData", progress - firstContentMission);
  if (!row || numberOf(missionOf(world, player, *row)["status"]) != Reached) return answer.refuse(notReached);
  stateOf(player, progress - firstContentMission) = int(Reached);
  answer.push("updateMissionProgress", {missionOf(world, player, *row)});
}

void tellContentMissions(World& world, Player& player, int64_t music, Answer& answer) {
  Json::Array missions;
  for (auto& row : world.content.rows("MusicContentsData"))
    if (songOf(world, row) == music && playsOf(player, music) <= numberOf(row["value"]))
      missions.push_back(missionOf(world, player, row));
  if (!missions.empty()) answer.push("updateMissionProgress", std::move(missions));
}

}  // namespace standin
