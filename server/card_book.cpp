#include "server/card_book.h"

#include "net/enums.h"
#include "server/cards.h"
#include "server/grant.h"

namespace standin {

namespace {

enum Refusal { NoSuchPlayer = -5002, NotReached = -9000 };

constexpr int64_t ofCards = 0, ofThemes = 1;  // the ladders
constexpr int64_t allClaimed = -1;
constexpr int64_t noDeckGroup = 9999;

Json::Array& entries(Player& player) { return player.list("cardBook", "cards"); }

Json* entryOf(Player& player, int64_t card) {
  auto& all = entries(player);
  auto found = std::ranges::find_if(all, [card](const Json& entry) { return entry["cardID"] == Json(card); });
  return found == all.end() ? nullptr : &*found;
}

bool enter(World& world, Player& player, int64_t card, int64_t grade) {  // false: it was there, as good or better
  auto known = entryOf(player, card);
  if (known && numberOf((*known)["grade"]) >= grade) return false;
  if (!known)
    known = &entries(player).emplace_back(Json::Object{
        {"cardID", card}
    });
  (*known)["grade"] = grade;
  (*known)["createdAt"] = world.now();
  return true;
}

// --- Theme points

using Theme = std::pair<int64_t, int64_t>;  // a group, and one of its themes

Theme themeOf(const Json& row) { return {numberOf(row["groupID"]), numberOf(row["theme"])}; }

bool isCollectable(World& world, const Json& row) {
  constexpr int64_t issueThemesOnly = 1;
  auto& type = typeOfArtist(world, row);
  auto view = numberOf(type["viewType"]);
  if (view != issueThemesOnly) return view == 0;
  auto* themes = world.content.row("ArtistData", numberOf(row["artistID"]))["issueThemeCode"].as<std::string>();
  auto list = fromText<std::vector<int64_t>>(themes && !themes->empty() ? *themes : "[]");
  return std::ranges::find(list, numberOf(row["theme"])) != list.end();
}

// The least grade among the cards that a theme must have; -1: one is missing. Prism cards aren't asked for.
std::map<Theme, int64_t> completeThemes(World& world, Player& player) {
  std::unordered_map<int64_t, int64_t> grades;
  for (auto& entry : entries(player)) grades[numberOf(entry["cardID"])] = numberOf(entry["grade"]);
  std::map<Theme, int64_t> themes;
  for (auto& row : world.content.rows("CardData")) {
    if (isMaterial(row) || numberOf(row["type"]) != 0 || !isCollectable(world, row)) continue;
    auto grade = grades.find(numberOf(row["code"]));
    int64_t reached = grade == grades.end() ? -1 : grade->second;
    auto [least, isNew] = themes.try_emplace(themeOf(row), reached);
    if (!isNew) least->second = std::min(least->second, reached);
  }
  return themes;
}

int64_t pointsUpTo(World& world, int64_t grade) {
  int64_t points = 0;
  for (auto& row : world.content.rows("CollectionPointData"))
    if (numberOf(row["collectionPointType"]) == 1 && numberOf(row["cardGrade"]) <= grade)
      points += numberOf(row["pointValue"]);
  return points;
}

Json::Array themePoints(World& world, Player& player, const std::set<Theme>* only = nullptr) {
  Json::Array list;
  for (auto& [theme, grade] : completeThemes(world, player))
    if (!only || only->contains(theme))
      list.push_back(Json::Object{
          {"groupID", theme.first},
          {"themeID", theme.second},
          {"themePoint", pointsUpTo(world, grade)}
      });
  return list;
}

// --- The ladders

std::vector<const Json*> ladder(World& world, int64_t type) {
  std::vector<const Json*> steps;
  for (auto& row : world.content.rows("CollectionAchievementData"))
    if (numberOf(row["collectionPointType"]) == type) steps.push_back(&row);
  std::ranges::stable_sort(steps, {}, [](auto* step) { return numberOf((*step)["level"]); });
  return steps;
}

// The code of the step that the player can claim next.
int64_t currentStep(World& world, Player& player, int64_t type) {
  auto& code = player.state["cardBook"][type == ofCards ? "cardRewardCode" : "themeRewardCode"];
  auto steps = ladder(world, type);
  if (code.isNull()) code = steps.empty() ? allClaimed : numberOf((*steps[0])["code"]);
  return numberOf(code);
}

int64_t reached(World& world, Player& player, int64_t type) {
  if (type == ofCards) return int64_t(entries(player).size());
  int64_t sum = 0;
  for (auto& theme : themePoints(world, player)) {
    bool isLimited = numberOf(world.content.row("ThemeData", numberOf(theme["themeID"]))["limitedType"]) == 1;
    if (!isLimited && theme["groupID"] != Json(noDeckGroup)) sum += numberOf(theme["themePoint"]);
  }
  return sum;
}

void claim(World& world, Player& player, int64_t code, int64_t type, Answer& answer) {
  auto steps = ladder(world, type);
  auto step = std::ranges::find_if(steps, [code](auto* each) { return (*each)["code"] == Json(code); });
  if (step == steps.end() || code != currentStep(world, player, type) ||
      reached(world, player, type) < numberOf((**step)["pointValue"]))
    return answer.refuse(NotReached);
  auto currency = type == ofCards ? PaymentCategory::FREE_DIAMOND : PaymentCategory::FREE_RHYTHM_POINT;
  answer.result =
      grant(world, player, {int64_t(currency), numberOf((**step)["rewardQuantity"])}, "cardBookReward", answer);
  bool isLast = ++step == steps.end();
  player.state["cardBook"][type == ofCards ? "cardRewardCode" : "themeRewardCode"] =
      isLast ? allClaimed : numberOf((**step)["code"]);
}

// --- Commands

std::optional<Theme> enterCard(World& world, Player& player, const Json& card) {  // its theme, if it is new or better
  auto& row = world.content.row("CardData", numberOf(card["cardID"]));
  if (row.isNull() || isMaterial(row) || !enter(world, player, numberOf(row["code"]), numberOf(card["grade"])))
    return {};
  return themeOf(row);
}

void regist(World& world, Player& player, const std::vector<int64_t>& ids, Answer& answer) {
  std::set<Theme> touched;
  for (auto id : ids)
    if (auto card = withID(player.list("cards", "all"), id))
      if (auto theme = enterCard(world, player, *card)) touched.insert(*theme);
  answer.result = themePoints(world, player, &touched);
}

void enterOwned(World& world, Player& player) {
  for (auto& card : player.list("cards", "all")) enterCard(world, player, card);
}

// A newcomer's first cards are no news to him. Who came with the content never made an account, and has played for
// long.
void beginBook(World& world, Player& player) {
  bool isResident = player.signIns.empty();
  isResident ? fillBook(world, player) : enterOwned(world, player);
}

void giveFavorites(World& world, Player& player) {
  auto& favorites = player.list("cardBook", "favoriteGroups");
  for (int64_t group : {1, 2, 4, 8})
    if (!world.content.row("GroupData", group).isNull()) favorites.push_back(group);
}

Handlers book{[](World& world) {
  world.whenPlayerBegins([&world](Player& player) { giveFavorites(world, player); });
  world.on("CardBook", "getList", [&world](Player&, const Arguments& given, Answer& answer) {
    auto owner = world.players.find(given.number(0));
    if (!owner) return answer.refuse(NoSuchPlayer);
    if (entries(*owner).empty()) beginBook(world, *owner);
    answer.result = Json::Object{
        {"card", entries(*owner)},
        {"themePointList", themePoints(world, *owner)},
        {"cardRewardCode", currentStep(world, *owner, ofCards)},
        {"themeRewardCode", currentStep(world, *owner, ofThemes)},
        {"totalBuff", 0}
    };
  });
  world.on("CardBook", "regist", [&world](Player& player, const Arguments& given, Answer& answer) {
    regist(world, player, given.list(0), answer);
  });
  world.on("CardBook", "getReward", [&world](Player& player, const Arguments& given, Answer& answer) {
    claim(world, player, given.number(0), given.number(1), answer);
  });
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

void collectGroup(World& world, Player& player, int64_t group, int64_t grade) {
  for (auto& row : world.content.rows("CardData"))
    if (numberOf(row["groupID"]) == group && isCollectable(world, row))
      enter(world, player, numberOf(row["code"]), grade);
}

void fillBook(World& world, Player& player) {
  enterOwned(world, player);
  auto& leader = player.user["leaderCard"];
  if (!leader.isNull()) enter(world, player, numberOf(leader["c"]), numberOf(leader["g"]));
  std::minstd_rand luck(uint32_t(player.objectID));
  for (auto& group : world.content.rows("GroupData"))
    if (luck() % 3 == 0) collectGroup(world, player, numberOf(group["code"]), int64_t(luck() % 5));
}

}  // namespace standin
