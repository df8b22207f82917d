#include "net/payment_category.h"
#include "server/grant.h"

// The rewards of AR pictures: each player gets one of each film.
namespace standin {

namespace {

constexpr int alreadyTaken = -9004;  // a code that comes back to who asked
constexpr int64_t video = 0, reward = 300, takenByAll = 6;

Json::Array& taken(Player& player) { return player.list("ar", "rewards"); }
bool hasTaken(Player& player, int64_t code) { return std::ranges::count(taken(player), Json(code)) > 0; }

Handlers ar{[](World& world) {
  world.whenPlayerBegins([](Player& player) { taken(player).push_back(takenByAll); });
  world.on("Account", "getUserARContentsStatus", [](Player& player, const Arguments& given, Answer& answer) {
    answer.result = Json::Object{
        {"contentsCode", given.number(0)},
        {"status", hasTaken(player, given.number(0)) ? 1 : 0}
    };
  });
  world.on("Account", "getARContentsReward", [&world](Player& player, const Arguments& given, Answer& answer) {
    int64_t code = given.number(0);
    auto& row = world.content.row("ARData", code);
    if (row.isNull() || row["contensType"] != Json(video) || hasTaken(player, code)) return answer.refuse(alreadyTaken);
    answer.result = grant(world, player, {int64_t(PaymentCategory::FREE_RHYTHM_POINT), reward}, "arReward", answer);
    taken(player).push_back(code);
  });
  world.on("Account", "revokeARContentsStatus",
           [](Player& player, const Arguments& given, Answer&) { std::erase(taken(player), Json(given.number(0))); });
}};

}  // namespace

}  // namespace standin
