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

// Somebody who has played for a while, so that there is something to see. Without songs there is nothing to tell.
void giveStatistics(World& world, Player& player) {
  auto &songs = world.content.rows("MusicData"), &cards = world.content.rows("CardData");
  if (songs.size() < 2 || cards.empty()) return;
  auto song = [&](size_t place) { return std::to_string(numberOf(songs[place]["code"])); };
  auto card = Json(Json::Object{
                       {"cardID", cards[0]["code"]},
                       {"grade",  2               },
                       {"level",  3               }
  })
                  .text();
  const std::tuple<int, std::string, int> all[] = {
      {0, song(0), 512'340},
      {1, song(1), 24     },
      {2, card,    498'200},
      {3, "",      4      },
      {4, "",      57     },
      {5, "",      9      },
      {6, "",      12     },
      {7, "",      1      },
  };
  for (auto& [type, target, value] : all)
    player.list("account", "statistics")
        .push_back(Json::Object{
            {"type",      type       },
            {"target",    target     },
            {"value",     value      },
            {"updatedAt", world.now()}
    });
}

Handlers statistics{[](World& world) {
  world.whenPlayerBegins([&world](Player& player) { giveStatistics(world, player); });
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
    if (shown->list("account", "statistics").empty()) giveStatistics(world, *shown);  // who came with the content
    answer.result = shown->list("account", "statistics");
  });
}};

}  // namespace

}  // namespace standin
