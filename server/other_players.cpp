#include "server/world.h"

// Players who came with the content. They stand in its rankings and in the leagues, and can be looked at.
namespace standin {

namespace {

Json shown(const Json& cardID, int64_t grade, int64_t level) {
  return Json::Object{
      {"cardID",    cardID},
      {"cardGrade", grade },
      {"cardLevel", level }
  };
}

std::map<int64_t, std::vector<int64_t>> cardsByTheme(World& world) {
  std::map<int64_t, std::vector<int64_t>> themes;
  for (auto& card : world.content.rows("CardData")) themes[numberOf(card["theme"])].push_back(numberOf(card["code"]));
  return themes;
}

// What he likes to show: his leader card, what he has of its theme, and a background.
Json profileOf(World& world, const Json& resident, const std::map<int64_t, std::vector<int64_t>>& themes) {
  auto objectID = numberOf(resident["objectID"]);
  auto& card = resident["leaderCard"];
  auto grade = numberOf(card["grade"]), level = numberOf(card["level"]);
  Json profile = Json::Object{
      {"stateMsg", resident["stateMsg"]},
      {"uiColorTop", "4a3fae"},
      {"uiColorBottom", "232a6b"},
      {"repCardInfo", shown(card["cardID"], grade, level)}
  };
  auto theme = numberOf(world.content.row("CardData", numberOf(card["cardID"]))["theme"]);
  if (auto cards = themes.find(theme); cards != themes.end()) {
    Json::Array owned;
    for (int64_t code : cards->second)
      if ((code + objectID) % 4 != 0) owned.push_back(shown(code, (code + grade) % 4, 1 + code % 5));
    profile["repThemeCode"] = theme;
    profile["repThemeCardList"] = std::move(owned);
  }
  auto& backgrounds = world.content.rows("LobbyBgData");
  if (!backgrounds.empty()) profile["repLobbyBgCode"] = backgrounds[size_t(objectID) % backgrounds.size()]["code"];
  return profile;
}

Handlers residents{[](World& world) {
  auto themes = cardsByTheme(world);
  for (auto& row : world.content.rows("Residents")) {
    auto objectID = numberOf(row["objectID"]);
    if (world.players.find(objectID)) continue;
    auto& card = row["leaderCard"];
    auto& player = world.players.add(objectID);
    player.nickname = fromJson<std::string>(row["nickname"]);
    player.createdAt = world.now();
    player.user["profileImage"] = row["profileCode"];
    player.user["specialUserCode"] = row["specialUserCode"];
    player.user["leaderCard"] = Json::Object{
        {"c", card["cardID"]},
        {"g", card["grade"] },
        {"l", card["level"] }
    };
    player.state["profile"] = profileOf(world, row, themes);
  }
}};

}  // namespace

}  // namespace standin
