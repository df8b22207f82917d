#include "server/world.h"

// The player's cards, and the favourite groups of the card book.
namespace standin {

namespace {

constexpr int notOwned = -1;
constexpr int64_t freeRhythmPoint = 10;  // what a sale is paid in

const Json& rowWith(const Json::Array& rows, const Json& code) {
  static const Json none;
  auto found = std::find_if(rows.begin(), rows.end(), [&](const Json& row) { return row["code"] == code; });
  return found == rows.end() ? none : *found;
}

// Does it to each, or refuses when one isn't the player's.
void change(Player& player, const std::vector<int64_t>& list, Answer& answer, const std::function<void(Json&)>& act) {
  std::set<int64_t> ids(list.begin(), list.end());
  auto& cards = player.list("cards", "all");
  if (!std::all_of(ids.begin(), ids.end(), [&](int64_t id) { return withID(cards, id); }))
    return answer.refuse(notOwned);
  for (auto id : ids) act(*withID(cards, id));
}

// An artist stands in the deck once, so the new card takes the place of the old one.
void equip(World& world, Player& player, Json& card) {
  auto artistOf = [&](const Json& each) { return rowWith(world.content.rows("CardData"), each["cardID"])["artistID"]; };
  auto artist = artistOf(card);
  for (auto& other : player.list("cards", "all"))
    if (!artist.isNull() && other["isEquip"] == Json(true) && artistOf(other) == artist) other["isEquip"] = false;
  card["isEquip"] = true;
}

void sell(World& world, Player& player, const std::vector<int64_t>& ids, Answer& answer) {
  change(player, ids, answer, [&](Json& card) {
    player.give(freeRhythmPoint, numberOf(rowWith(world.content.rows("CardSellData"), card["grade"])["price"]));
    card["objectID"] = 0;
  });
  std::erase_if(player.list("cards", "all"), [](const Json& card) { return card["objectID"] == Json(0); });
}

// One card of each artist, in the deck. Without an artist it is material; what no pack holds is for rehearsals.
void giveFirstCards(World& world, Player& player) {
  std::set<int64_t> artists;
  auto& weakest = rowWith(world.content.rows("CardBalanceData"), 0);
  for (auto& row : world.content.rows("CardData")) {
    auto artist = numberOf(row["artistID"]);
    auto chance = row["percentage"].as<double>();
    bool isInPacks = chance ? *chance > 0 : numberOf(row["percentage"]) > 0;
    if (artist <= 0 || numberOf(row["type"]) != 0 || !isInPacks || !artists.insert(artist).second) continue;
    player.list("cards", "all")
        .push_back(Json::Object{
            {"objectID", world.players.nextNumber()    },
            {"energy",   numberOf(weakest["minEnergy"])},
            {"score",    numberOf(weakest["minScore"]) },
            {"level",    1                             },
            {"cardID",   row["code"]                   },
            {"grade",    0                             },
            {"isEquip",  true                          },
            {"isLock",   false                         },
            {"isPrism",  false                         },
    });
  }
}

Handlers inventory{[](World& world) {
  world.whenPlayerBegins([&world](Player& player) { giveFirstCards(world, player); });
  world.on("CardInventory", "getCardList",
           [](Player& player, const Arguments&, Answer& answer) { answer.result = player.list("cards", "all"); });

  auto putOn = [&world](Player& player, const std::vector<int64_t>& ids, Answer& answer) {
    change(player, ids, answer, [&](Json& card) { equip(world, player, card); });
  };
  auto takeOff = [](Player& player, const std::vector<int64_t>& ids, Answer& answer) {
    change(player, ids, answer, [](Json& card) { card["isEquip"] = false; });
  };
  auto lock = [](Player& player, const std::vector<int64_t>& ids, bool isLock, Answer& answer) {
    change(player, ids, answer, [=](Json& card) { card["isLock"] = isLock; });
  };
  world.on("CardInventory", "equip",
           [=](Player& player, const Arguments& given, Answer& answer) { putOn(player, {given.number(0)}, answer); });
  world.on("CardInventory", "multiEquip",
           [=](Player& player, const Arguments& given, Answer& answer) { putOn(player, given.list(0), answer); });
  world.on("CardInventory", "unequip",
           [=](Player& player, const Arguments& given, Answer& answer) { takeOff(player, {given.number(0)}, answer); });
  world.on("CardInventory", "multiUnequip",
           [=](Player& player, const Arguments& given, Answer& answer) { takeOff(player, given.list(0), answer); });
  world.on("CardInventory", "lock", [=](Player& player, const Arguments& given, Answer& answer) {
    lock(player, {given.number(0)}, given.flag(1), answer);
  });
  world.on("CardInventory", "multiLock", [=](Player& player, const Arguments& given, Answer& answer) {
    lock(player, given.list(0), given.flag(1), answer);
  });
  world.on("CardInventory", "sell", [&world](Player& player, const Arguments& given, Answer& answer) {
    sell(world, player, {given.number(0)}, answer);
  });
  world.on("CardInventory", "sells", [&world](Player& player, const Arguments& given, Answer& answer) {
    sell(world, player, given.list(0), answer);
  });
}};

Handlers book{[](World& world) {
  world.on("CardBook", "setFavoriteGroup", [](Player& player, const Arguments& given, Answer&) {
    auto& groups = player.list("cardBook", "favoriteGroups");
    groups.clear();
    for (auto group : given.list(0)) groups.push_back(group);
  });
  world.on("CardBook", "getFavoriteGroup", [](Player& player, const Arguments&, Answer& answer) {
    answer.result = player.list("cardBook", "favoriteGroups");
  });
}};

}  // namespace

}  // namespace standin
