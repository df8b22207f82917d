#include "server/account.h"
#include "server/cards.h"
#include "server/wallet.h"

// The player's profile, and what others see of it.
namespace standin {

namespace {

enum Refusal { NoSuchPlayer = -5002, TooFewDiamonds = -6001 };

// What others see of a player.
Json cardOf(const Player& player) {
  Json card = Json::Object{
      {"objectID", player.objectID},
      {"nickname", player.nickname}
  };
  for (auto name : {"specialUserCode", "userType", "profileImage", "leaderCard"})
    if (auto& value = player.user[name]; !value.isNull()) card[name] = value;
  return card;
}

bool payForNickname(World& world, Player& player) {
  constexpr int price = 7;  // its code in the configuration
  auto& changers = player.user["nicknameChanger"];
  if (numberOf(changers) < 1) return pay(player, "diamond", setting(world, price, 50));
  changers = numberOf(changers) - 1;
  return true;
}

void changeProfile(Player& player, int64_t what, int64_t number, const std::string& text) {
  constexpr int leaderCard = 2;
  auto& profile = player.state["profile"];
  if (what == leaderCard) return showCard(player, number);
  static const std::map<int64_t, std::string_view> texts = {
      {0, "uiColorTop"   },
      {1, "uiColorBottom"},
      {5, "stateMsg"     }
  };
  static const std::map<int64_t, std::string_view> numbers = {
      {3, "repThemeCode"  },
      {4, "repLobbyBgCode"}
  };
  if (auto member = texts.find(what); member != texts.end()) profile[member->second] = text;
  if (auto member = numbers.find(what); member != numbers.end()) profile[member->second] = number;
}

Handlers profiles{[](World& world) {
  world.on("Account", "getUserData", [&](Player& player, const Arguments& given, Answer& answer) {
    auto shown = given.size() ? world.players.find(given.number(0)) : &player;
    if (!shown) return answer.refuse(NoSuchPlayer);
    if (shown == &player) recharge(world, player);
    answer.result["user"] = shown == &player ? recordOf(player) : cardOf(*shown);
    answer.result["nickname"] = shown->nickname;
  });
  world.on("Account", "getUserDataWithNickname", [&](Player&, const Arguments& given, Answer& answer) {
    auto shown = world.players.named(given.text(0));
    if (!shown) return answer.refuse(NoSuchPlayer);
    answer.result = cardOf(*shown);
  });
  world.on("Account", "searchUser", [&](Player&, const Arguments& given, Answer& answer) {
    auto shown = world.players.named(given.text(0));
    if (shown) answer.result = Json::Array{cardOf(*shown)};
  });
  world.on("Account", "isValidNickname", [&](Player&, const Arguments& given, Answer& answer) {
    if (int refusal = refusalOfNickname(world, given.text(0), Player())) answer.refuse(refusal);
  });
  world.on("Account", "changeNickname", [&](Player& player, const Arguments& given, Answer& answer) {
    if (int refusal = refusalOfNickname(world, given.text(0), player)) return answer.refuse(refusal);
    if (!payForNickname(world, player)) return answer.refuse(TooFewDiamonds);
    player.nickname = given.text(0);
  });
  world.on("Account", "changeLanguage",
           [](Player& player, const Arguments& given, Answer&) { player.user["language"] = given.number(0); });
  world.on("Account", "changeMyMember", [](Player& player, const Arguments& given, Answer&) {
    player.state["account"]["member"] = given.number(0);
  });
  world.on("Account", "changeProfileImage",
           [](Player& player, const Arguments& given, Answer&) { player.user["profileImage"] = given.number(0); });
  world.on("Account", "buyProfileImage", [](Player& player, const Arguments& given, Answer&) {
    player.list("profiles", "owned")
        .push_back(Json::Object{
            {"profileCode", given.number(0)}
    });
  });
  world.on("Account", "getBuyProfileImage", [](Player& player, const Arguments&, Answer& answer) {
    Json::Array codes;  // bought ones and gifts
    for (auto& owned : player.list("profiles", "owned")) codes.push_back(owned["profileCode"]);
    answer.result = std::move(codes);
  });
  world.on("Account", "getMyInfo", [&](Player&, const Arguments& given, Answer& answer) {
    auto shown = world.players.find(given.number(0));
    if (!shown) return answer.refuse(NoSuchPlayer);
    if (auto& profile = shown->state["profile"]; !profile.isNull()) answer.result = profile;
  });
  world.on("Account", "changeMyInfo", [](Player& player, const Arguments& given, Answer&) {
    changeProfile(player, given.number(0), given.number(1), given.text(2));
  });
}};

}  // namespace

}  // namespace standin
