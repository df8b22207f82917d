#include "net/response_code.h"
#include "server/wallet.h"

// The backgrounds of the players' lobbies.
namespace standin {

namespace {

constexpr int notOwned = -5107, alreadyOwned = -5108, noSuchBackground = -5109, fullShow = -5111, notOnSale = -6007;

Json::Array& owned(Player& player) { return player.list("lobby", "backgrounds"); }
bool owns(Player& player, int64_t code) {
  return std::ranges::any_of(owned(player), [&](const Json& each) { return numberOf(each["bgCode"]) == code; });
}
bool exists(World& world, int64_t code) {
  return std::ranges::any_of(world.content.rows("LobbyBgData"),
                             [&](const Json& row) { return numberOf(row["code"]) == code; });
}
int whyNot(World& world, Player& player, int64_t code) {
  return !exists(world, code) ? noSuchBackground : !owns(player, code) ? notOwned : 0;
}

Json::Array& shown(Player& player) {
  Json& list = player.user["equipedLobbyBgList"];
  if (!list.as<Json::Array>()) list = Json::Array{};
  return *list.as<Json::Array>();
}

Json::Array codesOfNewPlayers(World& world) {
  for (auto& row : world.content.rows("GameConfigData"))
    if (row["code"] == Json(int64_t(GameConfig::DEFAULT_BG_LIST)))
      if (auto text = row["stringValue"].as<std::string>()) return *Json::parse(*text).as<Json::Array>();
  return {};
}

bool isForGameMoney(const Json& offer) {
  constexpr int64_t comesWithEvent = 2;
  auto* sku = offer["bgSku"].as<std::string>();
  return (!sku || sku->empty()) && offer["isNonPurchasable"] != Json(true) &&
         numberOf(offer["sellType"]) != comesWithEvent;
}

struct Price {
  PaymentCategory paid, free;
  const char* currency;
  int shortage;
};
const Price& priceOf(const Json& offer) {
  using enum PaymentCategory;
  static constexpr Price prices[] = {
      // also for what is no currency
      {RHYTHM_POINT, FREE_RHYTHM_POINT, "rhythmPoint", ResponseCode::TOO_FEW_RHYTHM_POINTS},
      {DIAMOND,      FREE_DIAMOND,      "diamond",     ResponseCode::TOO_FEW_DIAMONDS     },
      {QUARVCOIN,    FREE_QUARVCOIN,    "quarvCoin",   ResponseCode::TOO_FEW_COINS        },
  };
  auto category = PaymentCategory(numberOf(offer["paymentCategory"]));
  auto found = std::ranges::find_if(prices, [=](auto& each) { return each.paid == category || each.free == category; });
  return found == std::end(prices) ? prices[0] : *found;
}

Handlers lobby{[](World& world) {
  world.whenPlayerBegins([&world](Player& player) {
    for (auto& code : codesOfNewPlayers(world)) {
      owned(player).push_back(Json::Object{
          {"bgCode", code}
      });
      shown(player).push_back(code);
    }
  });
  world.on("Account", "getMyLobbyBgList",
           [](Player& player, const Arguments&, Answer& answer) { answer.result = owned(player); });
  world.on("Account", "changeLobbyBgList", [&world](Player& player, const Arguments& given, Answer& answer) {
    int64_t code = given.number(0);
    auto& list = shown(player);
    auto present = std::ranges::find(list, code, [](const Json& each) { return numberOf(each); });
    if (!given.flag(1)) {  // what is no longer there may go, too
      if (present != list.end()) list.erase(present);
      return;
    }
    if (int why = whyNot(world, player, code)) return answer.refuse(why);
    if (present != list.end()) return;
    if (int64_t(list.size()) >= setting(world, GameConfig::LOBBY_BG_SLIDE_MAX_COUNT, 5)) return answer.refuse(fullShow);
    list.push_back(code);
  });
  world.on("Account", "changeMyLobbyBg", [&world](Player& player, const Arguments& given, Answer& answer) {
    if (int why = whyNot(world, player, given.number(0))) return answer.refuse(why);
    shown(player) = {Json(given.number(0))};
  });
  world.on("Store", "buyLobbyBgItem", [&world](Player& player, const Arguments& given, Answer& answer) {
    auto& offers = world.content.rows("LobbyBgStoreData");
    auto offer = std::ranges::find(offers, given.number(0), [](const Json& row) { return numberOf(row["code"]); });
    if (offer == offers.end() || !isForGameMoney(*offer) || numberOf((*offer)["sellStartAt"]) > world.now() ||
        numberOf((*offer)["sellEndAt"], world.now() + 1) < world.now())
      return answer.refuse(notOnSale);
    int64_t code = numberOf((*offer)["lobbyBgID"]);
    if (!exists(world, code)) return answer.refuse(noSuchBackground);
    if (owns(player, code)) return answer.refuse(alreadyOwned);
    auto& price = priceOf(*offer);
    if (!pay(player, price.currency, numberOf((*offer)["bgPrice"]))) return answer.refuse(price.shortage);
    owned(player).push_back(Json::Object{
        {"bgCode", code}
    });
  });
}};

}  // namespace

}  // namespace standin
