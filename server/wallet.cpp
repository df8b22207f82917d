#include "server/wallet.h"

namespace standin {

namespace {

std::string freePartOf(std::string currency) {
  currency[0] = char(std::toupper(uint8_t(currency[0])));
  return "free" + currency;
}

void giveFirstThings(World& world, Player& player) {
  player.user["freeDiamond"] = 300;
  player.user["freeRhythmPoint"] = 50'000;
  player.user["freeQuarvCoin"] = 10;
  player.user["freeHeadphone"] = setting(world, GameConfig::MAX_RECHARGABBLE_HEADPHONE, 5);
  player.user["lastHeadphoneCharge"] = world.now();
  player.user["maxCardInvenCount"] = setting(world, GameConfig::INIT_MAX_CARD_INVENTORY, 200);
  player.user["themeChanger"] = 3;
  player.user["tutorialStep"] = -1;
}

Handlers beginning{
    [](World& world) { world.whenPlayerBegins([&world](Player& player) { giveFirstThings(world, player); }); }};

}  // namespace

int64_t setting(World& world, GameConfig name, int64_t otherwise) {
  for (auto& row : world.content.rows("GameConfigData"))
    if (row["code"] == Json(int64_t(name))) return numberOf(row["integerValue"], otherwise);
  return otherwise;
}

void recharge(World& world, Player& player) {
  const int64_t term = setting(world, GameConfig::HEADPHONE_RECHARGE_PERIOD, 300'000),
                limit = setting(world, GameConfig::MAX_RECHARGABBLE_HEADPHONE, 5);
  const int64_t paid = numberOf(player.user["headphone"]);
  int64_t free = numberOf(player.user["freeHeadphone"]), last = numberOf(player.user["lastHeadphoneCharge"]);
  while (paid + free < limit && last + term <= world.now()) {
    ++free;
    last = paid + free < limit ? last + term : world.now();
  }
  player.user["freeHeadphone"] = free;
  player.user["lastHeadphoneCharge"] = last;
}

bool pay(Player& player, const std::string& currency, int64_t amount) {
  int64_t paid = numberOf(player.user[currency]), free = numberOf(player.user[freePartOf(currency)]);
  if (paid + free < amount) return false;
  int64_t ofPaid = std::min(paid, amount);
  player.user[currency] = paid - ofPaid;
  player.user[freePartOf(currency)] = free - (amount - ofPaid);
  return true;
}

bool useHeadphones(World& world, Player& player, int64_t count) {
  recharge(world, player);
  bool wasFull = numberOf(player.user["headphone"]) + numberOf(player.user["freeHeadphone"]) ==
                 setting(world, GameConfig::MAX_RECHARGABBLE_HEADPHONE, 5);
  if (!pay(player, "headphone", count)) return false;
  if (wasFull) player.user["lastHeadphoneCharge"] = world.now();  // a new term begins
  return true;
}

}  // namespace standin
