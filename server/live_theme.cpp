#include "server/world.h"

// The player's live-theme cards.
namespace standin {

namespace {

constexpr int notOwned = -1;

World::Handler mark(std::string_view flag) {
  return [flag](Player& player, const Arguments& given, Answer& answer) {
    auto card = withID(player.list("liveThemes", "cards"), given.number(0));
    if (!card) return answer.refuse(notOwned);
    (*card)[flag] = given.flag(1);
  };
}

Handlers liveThemes{[](World& world) {
  world.on("LiveThemeBook", "getList", [](Player& player, const Arguments&, Answer& answer) {
    answer.result = Json::Object{
        {"liveThemeCards", player.list("liveThemes", "cards")},
        {"liveThemeSounds", player.list("liveThemes", "sounds")},
        {"liveThemeGifs", player.list("liveThemes", "videos")},
        {"liveThemeLeader", player.state["liveThemes"]["leader"]}
    };
  });
  world.on("LiveThemeBook", "setLeader", [](Player& player, const Arguments& given, Answer&) {
    player.state["liveThemes"]["leader"] = given.flag(1) ? Json(given.number(0)) : Json();
  });
  world.on("LiveThemeBook", "equipCard", mark("isEquip"));
  world.on("LiveThemeBook", "equipBackground", mark("isBackground"));
}};

}  // namespace

}  // namespace standin
