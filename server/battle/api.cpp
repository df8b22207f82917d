#include "server/battle/battle.h"
#include "server/battle/season.h"

// The commands of the live battle: its seasons, and the search for an opponent.
namespace standin {

namespace {

constexpr int notOpen = -16001, denied = -16009;

void showSeason(World& world, Player& player, Answer& answer) {
  if (battleSeason(world).isNull()) return answer.refuse(notOpen);
  answer.result = Json::Object{
      {"myPvPRankInfo",    battlePlace(world,   player)},
      {"otherPvPRankInfo", battleRanking(world, player)}
  };
}

void search(World& world, Player& player, Answer& answer) {
  if (auto code = world.battle->refusal(answer)) return answer.refuse(code);
  if (battlesLeft(world, player) <= 0) return answer.refuse(denied);
  answer.result = Json::Object{
      {"token",       world.battle->ticketFor(player)},
      {"matchServer", world.address + "/match"       }
  };
}

// How the season ended that the player has fought in last. It is told once.
void showLastSeason(World& world, Player& player, Answer& answer) {
  auto season = numberOf(std::exchange(player.user["musicBattleCode"], Json()), -1);
  if (season < 0) return;
  auto place = battlePlace(world, player);
  auto& last = player.state["battle"]["last"];
  auto& shown = last["seasonCode"] == Json(season) ? last : place;
  answer.result = Json::Object{
      {"seasonCode", season       },
      {"rank",       shown["rank"]},
      {"rate",       shown["rate"]}
  };
}

Handlers musicBattle{[](World& world) {
  world.battle = std::make_shared<Battle>(world);
  world.on("MusicBattle", "getRank",
           [&world](Player& player, const Arguments&, Answer& answer) { showSeason(world, player, answer); });
  world.on("MusicBattle", "startSearch",
           [&world](Player& player, const Arguments&, Answer& answer) { search(world, player, answer); });
  world.on("MusicBattle", "getMyRankAndReward",
           [&world](Player& player, const Arguments&, Answer& answer) { showLastSeason(world, player, answer); });
}};

}  // namespace

}  // namespace standin
