#include "server/live_theme.h"

// The player's live themes. What is sold and given of them comes through grant.cpp.
namespace standin {

namespace {

constexpr int notOwned = -1;

bool has(const Json::Array& codes, const Json& code) { return std::ranges::count(codes, code) > 0; }

const Json& dataOf(World& world, const Json& card) {
  return world.content.row("LiveThemeCardData", numberOf(card["liveThemeCard"]));
}

// A card says which sound and video of its own the player has, however they came.
Json::Array cardsOf(World& world, Player& player) {
  auto cards = player.list("liveThemes", "cards");
  for (auto& card : cards) {
    auto& data = dataOf(world, card);
    auto owned = [&](const char* list, const char* column) {
      return has(player.list("liveThemes", list), data[column]) ? data[column] : Json();
    };
    card["liveThemeSound"] = owned("sounds", "liveThemeSoundID");
    card["liveThemeGif"] = owned("videos", "liveThemeGifID");
  }
  return cards;
}

int64_t groupOf(World& world, const Json& cardData) {
  return numberOf(world.content.row("LiveThemeData", numberOf(cardData["liveThemeID"]))["groupID"]);
}

// Sets the flag of a card, and takes it from the player's others of which `placeOf` tells the same.
World::Handler mark(World& world, std::string_view flag, int64_t (*placeOf)(World&, const Json& cardData)) {
  return [&world, flag, placeOf](Player& player, const Arguments& given, Answer& answer) {
    auto& cards = player.list("liveThemes", "cards");
    auto card = withID(cards, given.number(0));
    if (!card) return answer.refuse(notOwned);
    int64_t place = placeOf(world, dataOf(world, *card));
    for (auto& other : cards)
      if (given.flag(1) && placeOf(world, dataOf(world, other)) == place) other[flag] = false;
    (*card)[flag] = given.flag(1);
  };
}

void setLeader(World& world, Player& player, const Arguments& given, Answer& answer) {
  auto& cards = player.list("liveThemes", "cards");
  auto isOfTheme = [&](const Json& card) { return dataOf(world, card)["liveThemeID"] == Json(given.number(0)); };
  if (given.flag(1) && std::ranges::none_of(cards, isOfTheme)) return answer.refuse(notOwned);
  player.state["liveThemes"]["leader"] = given.flag(1) ? Json(given.number(0)) : Json();
}

// New players own a part of some themes.
void giveFirstThemes(World& world, Player& player) {
  constexpr int64_t first = 1, leader = 2, onlyHeard = 5;
  std::map<int64_t, int> given;
  for (auto& data : world.content.rows("LiveThemeCardData")) {
    int64_t theme = numberOf(data["liveThemeID"]);
    int number = given[theme]++;
    if ((theme == first && number < 2) || (theme == leader && number < 3))
      addLiveThemeCard(world, player, numberOf(data["code"]));
    if (number > 0) continue;
    if (theme == leader || theme == onlyHeard) player.list("liveThemes", "sounds").push_back(data["liveThemeSoundID"]);
    if (theme == leader) player.list("liveThemes", "videos").push_back(data["liveThemeGifID"]);
  }
  if (given[leader] > 0) player.state["liveThemes"]["leader"] = leader;
}

Handlers liveThemes{[](World& world) {
  world.on("LiveThemeBook", "getList", [&world](Player& player, const Arguments&, Answer& answer) {
    answer.result = Json::Object{
        {"liveThemeCards", cardsOf(world, player)},
        {"liveThemeSounds", player.list("liveThemes", "sounds")},
        {"liveThemeGifs", player.list("liveThemes", "videos")},
        {"liveThemeLeader", player.state["liveThemes"]["leader"]}
    };
  });
  world.on("LiveThemeBook", "setLeader", [&world](Player& player, const Arguments& given, Answer& answer) {
    setLeader(world, player, given, answer);
  });
  world.on("LiveThemeBook", "equipCard",
           mark(world, "isEquip", [](World&, const Json& data) { return numberOf(data["artistID"]); }));
  world.on("LiveThemeBook", "equipBackground", mark(world, "isBackground", &groupOf));
  world.whenPlayerBegins([&world](Player& player) { giveFirstThemes(world, player); });
}};

}  // namespace

std::optional<int64_t> addLiveThemeCard(World& world, Player& player, int64_t code) {
  auto& cards = player.list("liveThemes", "cards");
  if (std::ranges::any_of(cards, [&](const Json& card) { return card["liveThemeCard"] == Json(code); })) return {};
  int64_t objectID = world.players.nextNumber();
  cards.push_back(Json::Object{
      {"objectID",      objectID},
      {"liveThemeCard", code    },
      {"isEquip",       false   },
      {"isBackground",  false   }
  });
  return objectID;
}

}  // namespace standin
