#include "server/cards.h"

#include "cards/rules/enhancement.h"
#include "net/enums.h"
#include "net/response_code.h"
#include "server/first_clear.h"
#include "server/missions.h"
#include "server/wallet.h"

// The player's cards: who has which, and what may be done with them. A refusal changes nothing.
namespace standin {

namespace {

enum Refusal {
  NotAllowed = -7002,  // not the player's, or not with this card
  NoOtherTheme = -7013,
  NoThemeChanger = -6032,
  RatesHaveChanged = -9014,
};

constexpr int64_t noDeckGroup = 9999;

Json::Array& cardsOf(Player& player) { return player.list("cards", "all"); }
const Json& rowOfCard(World& world, const Json& card) {
  return world.content.row("CardData", numberOf(card["cardID"], -1));
}
CardGrade gradeOf(const Json& card) { return CardGrade(numberOf(card["grade"])); }

bool isLeader(Player& player, const Json& card) {
  return player.state["profile"]["repCardInfo"]["cardObejctID"] == card["objectID"];
}
bool isFree(Player& player, const Json& card) {  // to be sold, or used up
  return card["isEquip"] != Json(true) && card["isLock"] != Json(true) && !isLeader(player, card);
}

using Cards = std::vector<Json*>;

// The cards with these identifiers, when each is the player's, fits, and is named once.
std::optional<Cards> owned(Player& player, const std::vector<int64_t>& ids,
                           const std::function<bool(const Json&)>& fits = {}) {
  Cards cards;
  for (auto id : ids) {
    auto card = withID(cardsOf(player), id);
    if (!card || std::ranges::find(cards, card) != cards.end() || (fits && !fits(*card))) return std::nullopt;
    cards.push_back(card);
  }
  return cards;
}

void drop(Player& player, const std::set<int64_t>& ids) {
  std::erase_if(cardsOf(player), [&](const Json& card) { return ids.contains(numberOf(card["objectID"])); });
}

// --- Decks, locks, sales

bool fitsDeck(World& world, const Json& card) {
  auto& row = rowOfCard(world, card);
  if (isMaterial(row) || numberOf(row["groupID"]) == noDeckGroup) return false;
  auto& type = typeOfArtist(world, row);
  return type.isNull() || type["equipType"] == Json(true);
}

// An artist stands in the deck once, so the new card takes the place of the old one.
void equip(World& world, Player& player, const std::vector<int64_t>& ids, Answer& answer) {
  auto chosen = owned(player, ids, [&](const Json& card) { return fitsDeck(world, card); });
  if (!chosen) return answer.refuse(NotAllowed);
  for (auto* card : *chosen) {
    auto& artist = rowOfCard(world, *card)["artistID"];
    for (auto& other : cardsOf(player))
      if (other["isEquip"] == Json(true) && rowOfCard(world, other)["artistID"] == artist) other["isEquip"] = false;
    (*card)["isEquip"] = true;
  }
}

void set(Player& player, const std::vector<int64_t>& ids, std::string_view flag, bool value, Answer& answer) {
  auto chosen = owned(player, ids);
  if (!chosen) return answer.refuse(NotAllowed);
  for (auto* card : *chosen) (*card)[flag] = value;
}

void sell(World& world, Player& player, const std::vector<int64_t>& ids, Answer& answer) {
  auto chosen = owned(player, ids, [&](const Json& card) { return isFree(player, card); });
  if (!chosen) return answer.refuse(NotAllowed);
  for (auto* card : *chosen)
    player.give(int64_t(PaymentCategory::FREE_RHYTHM_POINT),
                numberOf(world.content.row("CardSellData", numberOf((*card)["grade"]))["price"]));
  drop(player, {ids.begin(), ids.end()});
}

// --- Enhancement

// Others see the leader card as it is now.
void showIfLeader(Player& player, const Json& card) {
  if (isLeader(player, card)) showCard(player, numberOf(card["objectID"]));
}

struct Try {  // of one material
  int64_t material = 0;
  int32_t price = 0;
  double chance = 0;  // 0..1
};

std::string columnOf(const Json& material) {
  return fmt::format("{}{}", "CBASR"[size_t(gradeOf(material))], numberOf(material["level"]));
}

Try tryOf(World& world, const Json& card, const Json& material) {
  Try one{.material = numberOf(material["objectID"])};
  auto& row = rowOfCard(world, material);
  if (isMaterial(row)) {
    one.chance = std::min(realOf(row["intensifyPercentage"]) / 100, 1.);
    return one;
  }
  auto& table =
      world.content.row("CardIntensifyData", EnhancementCode(gradeOf(card), int32_t(numberOf(card["level"]))));
  auto column = columnOf(material);
  one.chance = EnhancementChance(realOf(table[column]), world.settings.betterChance);
  one.price = EnhancementPrice(int32_t(numberOf(table[column + "Price"])), world.settings.betterPrice);
  return one;
}

int64_t topLevel(World& world, const Json& card) {
  return gradeOf(card) == CardGrade::R ? setting(world, GameConfig::MAX_R_CARD_LEVEL, 99)
                                       : setting(world, GameConfig::MAX_CARD_LEVEL, 5);
}

// Tests say what comes of the next tries: state["cards"]["nextResults"] = [0, 1, 2].
CardIntensifyResult resultOf(World& world, Player& player, const Try& one) {
  auto& fixed = player.list("cards", "nextResults");
  if (!fixed.empty()) {
    auto result = CardIntensifyResult(numberOf(fixed.front()));
    fixed.erase(fixed.begin());
    return result;
  }
  bool isLucky = std::uniform_real_distribution()(world.dice) < one.chance;
  return isLucky ? CardIntensifyResult::SUCCESS : CardIntensifyResult::FAILED;
}

// The tries that are possible and paid for; none after a refusal.
std::vector<Try> prepared(World& world, Player& player, const Json* card, const std::vector<int64_t>& materials,
                          Answer& answer) {
  auto fits = [&](const Json& material) { return &material != card && isFree(player, material); };
  auto used = owned(player, materials, fits);
  if (!card || !used || used->empty() || isMaterial(rowOfCard(world, *card)))
    return answer.refuse(NotAllowed), std::vector<Try>();
  std::vector<Try> tries;
  int64_t price = 0;
  for (auto* material : *used) price += tries.emplace_back(tryOf(world, *card, *material)).price;
  if (price > numberOf(player.user["rhythmPoint"]) + numberOf(player.user["freeRhythmPoint"]))
    return answer.refuse(ResponseCode::TOO_FEW_RHYTHM_POINTS), std::vector<Try>();
  return tries;
}

void tell(const Json& card, Json::Array results, Answer& answer) {
  answer.result = Json::Object{
      {"intensifyResult", std::move(results)},
      {"card",            card              },
      {"provide",         nullptr           }
  };
}

void intensify(World& world, Player& player, const Arguments& given, Answer& answer) {
  if (realOf(given[2]) != world.settings.betterChance || realOf(given[3]) != world.settings.betterPrice)
    return answer.refuse(RatesHaveChanged);
  auto card = withID(cardsOf(player), given.number(0));
  auto tries = prepared(world, player, card, given.list(1), answer);
  Json::Array results;
  std::set<int64_t> used;
  for (auto& one : tries) {
    auto& level = (*card)["level"];
    if (numberOf(level) >= topLevel(world, *card)) break;  // the others stay, and cost nothing
    auto result = resultOf(world, player, one);
    results.push_back(int64_t(result));
    used.insert(one.material);
    pay(player, "rhythmPoint", one.price);
    if (result != CardIntensifyResult::SUCCESS) continue;
    level = numberOf(level) + 1;
    drawStats(world, *card);
  }
  if (tries.empty()) return;
  showIfLeader(player, *card);
  tell(*card, std::move(results), answer);
  drop(player, used);
  countMissions(world, player, Deed::CardEnhanced, int64_t(used.size()), answer);
}

void upgrade(World& world, Player& player, const Arguments& given, Answer& answer) {
  if (realOf(given[2]) != world.settings.betterPrice) return answer.refuse(RatesHaveChanged);
  auto card = withID(cardsOf(player), given.number(0));
  if (!card || gradeOf(*card) >= CardGrade::R || numberOf((*card)["level"]) < topLevel(world, *card))
    return answer.refuse(NotAllowed);
  auto tries = prepared(world, player, card, {given.number(1)}, answer);
  if (tries.empty()) return;
  pay(player, "rhythmPoint", tries[0].price);
  (*card)["grade"] = numberOf((*card)["grade"]) + 1;
  (*card)["level"] = 1;
  drawStats(world, *card);
  showIfLeader(player, *card);
  tell(*card, {int64_t(CardIntensifyResult::SUCCESS)}, answer);
  drop(player, {tries[0].material});
  countMissions(world, player, Deed::CardEnhanced, 1, answer);
}

void changeTheme(World& world, Player& player, int64_t id, Answer& answer) {
  auto card = withID(cardsOf(player), id);
  if (!card || isMaterial(rowOfCard(world, *card))) return answer.refuse(NotAllowed);
  auto& changers = player.user["themeChanger"];
  if (numberOf(changers) < 1) return answer.refuse(NoThemeChanger);

  auto& now = rowOfCard(world, *card);
  std::vector<int64_t> others;
  std::vector<double> weights;
  for (auto& row : world.content.rows("CardData")) {
    if (row["artistID"] != now["artistID"] || row["type"] != now["type"] || row["theme"] == now["theme"]) continue;
    double weight = realOf(world.content.row("ThemeData", numberOf(row["theme"]))["themePercentage"]);
    if (weight > 0) others.push_back(numberOf(row["code"])), weights.push_back(weight);
  }
  if (others.empty()) return answer.refuse(NoOtherTheme);
  changers = numberOf(changers) - 1;
  (*card)["cardID"] = others[size_t(pick(world, weights))];
  showIfLeader(player, *card);
  answer.result = Json::Object{
      {"card", *card}
  };
}

// --- A new player

// One card of each artist, in the deck. What no pack holds is for rehearsals.
void giveFirstDecks(World& world, Player& player) {
  std::set<int64_t> artists;
  for (auto& row : world.content.rows("CardData")) {
    bool isNormal = !isMaterial(row) && numberOf(row["type"]) == 0 && realOf(row["percentage"]) > 0;
    if (!isNormal || !artists.insert(numberOf(row["artistID"])).second) continue;
    auto& card = cardsOf(player).emplace_back(makeCard(world, numberOf(row["code"]), 0));
    card["isEquip"] = true;
  }
}

struct FirstCard {
  int64_t code;
  CardGrade grade;
  int64_t level = 1;
  enum { Plain, Locked, Leader } what = Plain;
};
constexpr FirstCard firstCards[] = {
    {803001, CardGrade::R}, // a theme that is complete, for the first group
    {803002, CardGrade::R},
    {803003, CardGrade::R},
    {803004, CardGrade::R},
    {803005, CardGrade::R},
    {804006, CardGrade::C, 5}, // the top levels
    {804007, CardGrade::B, 5},
    {804008, CardGrade::A, 5},
    {804009, CardGrade::S, 5},
    {804010, CardGrade::R, 99},
    {806011, CardGrade::C}, // two alike
    {806011, CardGrade::C},
    {806012, CardGrade::A, 2, FirstCard::Locked},
    {808001, CardGrade::S, 3, FirstCard::Leader},
    {807002, CardGrade::R, 12}, // with a space of its own
    {805013, CardGrade::B, 3},
    {805014, CardGrade::B},
    {806015, CardGrade::B, 2},
    {806016, CardGrade::A},
    {808017, CardGrade::A, 3},
    {808018, CardGrade::A, 4},
    {809019, CardGrade::S},
    {809020, CardGrade::S, 2},
    {809021, CardGrade::C, 2},
    {810022, CardGrade::C, 3},
    {1804003, CardGrade::A, 2}, // prism cards
    {1804004, CardGrade::R, 37},
    {1, CardGrade::C}, // material
    {3, CardGrade::C},
    {5, CardGrade::C},
};

void giveFirstCards(World& world, Player& player) {
  for (auto& each : firstCards) {
    if (world.content.row("CardData", each.code).isNull()) continue;  // another world
    auto& card = cardsOf(player).emplace_back(makeCard(world, each.code, int64_t(each.grade), each.level));
    card["isLock"] = each.what == FirstCard::Locked;
    if (each.what == FirstCard::Leader) showCard(player, numberOf(card["objectID"]));
  }
}

void giveFirstTickets(World& world, Player& player) {
  Answer unsent;
  for (auto kind : {PaymentCategory::SELECT_CARD, PaymentCategory::SELECT_ARTIST, PaymentCategory::SELECT_GROUP})
    for (auto grade : {"C", "B", "A", "R"}) grant(world, player, {int64_t(kind), 6, grade}, "", unsent);
}

Handlers inventory{[](World& world) {
  world.whenPlayerBegins([&world](Player& player) {
    giveFirstDecks(world, player);
    giveFirstCards(world, player);
    giveFirstTickets(world, player);
  });
  auto on = [&world](const char* method, World::Handler handler) {
    world.on("CardInventory", method, std::move(handler));
  };
  on("getCardList", [&world](Player& player, const Arguments&, Answer& answer) {
    deliverCard(world, player, answer);
    answer.result = cardsOf(player);
  });
  on("equip", [&world](Player& player, const Arguments& given, Answer& answer) {
    equip(world, player, {given.number(0)}, answer);
  });
  on("multiEquip",
     [&world](Player& player, const Arguments& given, Answer& answer) { equip(world, player, given.list(0), answer); });
  on("unequip", [](Player& player, const Arguments& given, Answer& answer) {
    set(player, {given.number(0)}, "isEquip", false, answer);
  });
  on("multiUnequip", [](Player& player, const Arguments& given, Answer& answer) {
    set(player, given.list(0), "isEquip", false, answer);
  });
  on("lock", [](Player& player, const Arguments& given, Answer& answer) {
    set(player, {given.number(0)}, "isLock", given.flag(1), answer);
  });
  on("multiLock", [](Player& player, const Arguments& given, Answer& answer) {
    set(player, given.list(0), "isLock", given.flag(1), answer);
  });
  on("sell", [&world](Player& player, const Arguments& given, Answer& answer) {
    sell(world, player, {given.number(0)}, answer);
  });
  on("sells",
     [&world](Player& player, const Arguments& given, Answer& answer) { sell(world, player, given.list(0), answer); });
  on("intensify",
     [&world](Player& player, const Arguments& given, Answer& answer) { intensify(world, player, given, answer); });
  on("upgrade",
     [&world](Player& player, const Arguments& given, Answer& answer) { upgrade(world, player, given, answer); });
  on("changeTheme", [&world](Player& player, const Arguments& given, Answer& answer) {
    changeTheme(world, player, given.number(0), answer);
  });

  world.on("Promotion", "getGMEventInfo", [&world](Player&, const Arguments&, Answer& answer) {
    constexpr int64_t chances = 1, prices = 2;
    Json::Array running;
    for (auto [type, value] : {
             std::pair(chances, world.settings.betterChance), {prices, world.settings.betterPrice}
    })
      if (value != 1)
        running.push_back(Json::Object{
            {"code",     type },
            {"type",     type },
            {"isEnable", true },
            {"value",    value}
        });
    answer.result = Json::Object{
        {"gmEventList", std::move(running)},
        {"version",     0                 }
    };
  });
}};

}  // namespace

bool isMaterial(const Json& cardRow) { return numberOf(cardRow["artistID"]) <= 0; }

const Json& typeOfArtist(World& world, const Json& cardRow) {
  auto& artist = world.content.row("ArtistData", numberOf(cardRow["artistID"]));
  return world.content.row("ArtistTypeData", artist.isNull() ? -1 : numberOf(artist["artistType"], 1));
}

int64_t pick(World& world, std::span<const double> weights) {
  if (weights.empty()) return -1;
  return int64_t(std::discrete_distribution<size_t>(weights.begin(), weights.end())(world.dice));
}

void drawStats(World& world, Json& card) {
  int64_t code = numberOf(card["grade"]) * 5 + numberOf(card["level"]) - 1;
  auto& bounds = world.content.row("CardBalanceData", code);
  auto draw = [&](const char* least, const char* most) {
    int64_t from = numberOf(bounds[least], 1), to = std::max(numberOf(bounds[most], from), from);
    int64_t value = std::uniform_int_distribution<int64_t>(from, to)(world.dice);
    return card["isPrism"] == Json(true) ? value * 11 / 10 : value;
  };
  card["energy"] = draw("minEnergy", "maxEnergy");
  card["score"] = draw("minScore", "maxScore");
}

Json makeCard(World& world, int64_t cardID, int64_t grade, int64_t level) {
  Json card = Json::Object{
      {"objectID", world.players.nextNumber()},
      {"energy", 0},
      {"score", 0},
      {"level", level},
      {"cardID", cardID},
      {"grade", grade},
      {"isEquip", false},
      {"isLock", false},
      {"isPrism", numberOf(world.content.row("CardData", cardID)["type"]) == 1},
  };
  drawStats(world, card);
  return card;
}

Json shortOf(Player& player, int64_t objectID) {
  auto card = withID(cardsOf(player), objectID);
  if (!card) return {};
  return Json::Object{
      {"c", (*card)["cardID"]},
      {"g", (*card)["grade"] },
      {"l", (*card)["level"] }
  };
}

void showCard(Player& player, int64_t objectID) {
  auto& shown = player.user["leaderCard"] = shortOf(player, objectID);
  player.state["profile"]["repCardInfo"] = nullptr;
  if (shown.isNull()) return;
  player.state["profile"]["repCardInfo"] = Json::Object{
      {"cardObejctID", objectID  },
      {"cardID",       shown["c"]},
      {"cardGrade",    shown["g"]},
      {"cardLevel",    shown["l"]}
  };
}

}  // namespace standin
