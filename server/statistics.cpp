#include "server/world.h"

// What players have reached beside their records.
namespace standin {

namespace {

constexpr int noSuchPlayer = -5002;

// Replaces the element with the same value in that member.
void keep(Json::Array& list, std::string_view member, Json element) {
  auto same = std::ranges::find_if(list, [&](const Json& each) { return each[member] == element[member]; });
  if (same == list.end())
    list.push_back(std::move(element));
  else
    *same = std::move(element);
}

Handlers statistics{[](World& world) {
  world.on("Account", "setStatistics", [&world](Player& player, const Arguments& given, Answer&) {
    keep(player.list("account", "statistics"), "type",
         Json::Object{
             {"type",      given.number(0)},
             {"target",    given.text(1)  },
             {"value",     given.number(2)},
             {"updatedAt", world.now()    }
    });
  });
  world.on("Account", "getStatistics", [&world](Player&, const Arguments& given, Answer& answer) {
    auto shown = world.players.find(given.number(0));
    if (!shown) return answer.refuse(noSuchPlayer);
    answer.result = shown->list("account", "statistics");
  });
}};

}  // namespace

}  // namespace standin
