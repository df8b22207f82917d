/*
 * Handles the store commands for artist packs and for a personal store whose goods are drawn for
 * each player. The personal store lives in the player's state, under the key of the line-up on
 * sale: getGoods fills it on the first visit of a day, renewGoods draws again for a price, and
 * buyGoods sells from what was drawn. So a player has to open the store before he can renew it or
 * buy there. The object at the end registers the handlers.
 */
#include "net/enums.h"
#include "server/cards.h"
#include "server/grant.h"
#include "server/products.h"
#include "server/recurring.h"

// Artist packs, and the personal store with goods that change.
namespace standin {

namespace {

enum Refusal {
  PackNotOwned = -5110,
  ClosedOrSoldOut = -6007,
  NoLineUp = -6050,
  CantRenew = -6052,
  PackOwned = -6056,
};

// --- Artist packs.

void buyPack(World& world, Player& player, int64_t code, Answer& answer) {
  auto& kind = productKind("buyArtistPack");
  auto& row = world.content.row(kind.table, code);
  bool isForGameMoney = isCurrency(numberOf(row["paymentType"]));
  if (!isForGameMoney || row["isNonPurchasable"] == Json(true)) return answer.refuse(ClosedOrSoldOut);
  // PackOwned is the refusal for a pack that he has already; sell runs only once isForSale agrees.
  if (isForSale(world, player, kind, row, PackOwned, answer)) sell(world, player, kind, row, Money::Game, answer);
}

void equipPack(Player& player, int64_t code, bool isEquip, Answer& answer) {
  auto& owned = player.list("artistPacks", "owned");
  // Ownership is asked for taking a pack off too, although that only sets the field to null.
  if (std::ranges::none_of(owned, [=](const Json& pack) { return pack["artistPackCode"] == Json(code); }))
    return answer.refuse(PackNotOwned);
  player.user["artistPack"] = isEquip ? Json(code) : Json();
}

// --- The personal store. Each player has goods of his own, for a day.

constexpr size_t places = 6;
// The order matters: the numbers 0, 1 and 2 are compared with the column goodsType.
enum class Goods { Card, Item, Box };

// The first row whose time includes now, with both ends counted. A row without an end stays on
// sale.
const Json* lineUpOnSale(World& world) {  // null: none
  auto& all = world.content.rows("MyStoreInfoData");
  auto found = std::ranges::find_if(all, [&](const Json& row) {
    return numberOf(row["sellStartAt"]) <= world.now() && world.now() <= numberOf(row["sellEndAt"], INT64_MAX);
  });
  return found == all.end() ? nullptr : &*found;
}

// The key holds the beginning of the line-up, so one that returns under the same code starts with
// an empty shop and a reset count of 0.
Json& shopOf(Player& player, const Json& lineUp) { return player.state["myStore"][keyOf(player, lineUp)]; }

Json::Array drawGoods(World& world) {
  auto& all = world.content.rows("MyStoreData");
  std::vector<double> weights(all.size(), 1);
  Json::Array drawn;
  // The smaller of the two sizes ends the loop when the table has fewer than six rows: by then
  // each weight is 0 and nothing is left to pick.
  while (drawn.size() < std::min(places, all.size())) {
    auto place = size_t(pick(world, weights));
    // A row that was drawn can't come again, so the goods in a list differ.
    weights[place] = 0;
    auto& goods = all[place];
    bool isCard = Goods(numberOf(goods["goodsType"])) == Goods::Card;
    // The card is settled here, not at the purchase: contentsOf later hands out this very cardID.
    // The objectID is what buyGoods finds the entry by.
    drawn.push_back(Json::Object{
        {"objectID", world.players.nextNumber()},
        {"cardID", isCard ? Json(drawCard(world, int64_t(PaymentCategory::CARD_PACK_PREMIUM))) : Json()},
        {"availableCount", 1},
        {"goodsType", goods["goodsType"]},
        {"myStoreDataCode", goods["code"]}
    });
  }
  return drawn;
}

void getGoods(World& world, Player& player, Answer& answer) {
  auto* lineUp = lineUpOnSale(world);
  if (!lineUp) return answer.refuse(NoLineUp);
  auto& shop = shopOf(player, *lineUp);
  // A new day brings new goods but keeps the reset count, so the price of renewing doesn't fall
  // overnight. The count is read from the old shop before the assignment replaces it.
  if (shop["day"] != Json(today(world)))
    shop = Json::Object{
        {"infoDataCode", (*lineUp)["code"]           },
        {"day",          today(world)                },
        {"resetCount",   numberOf(shop["resetCount"])},
        {"storeList",    drawGoods(world)            }
    };
  answer.result = shop;
}

void renewGoods(World& world, Player& player, int64_t resetCount, Answer& answer) {
  constexpr int64_t tiers = 5;
  auto* lineUp = lineUpOnSale(world);
  if (!lineUp) return answer.refuse(CantRenew);
  auto& shop = shopOf(player, *lineUp);
  // The count in the request must match the stored one: if the same request comes twice, the
  // second finds a higher count and isn't charged. With a limit of 3, the counts 0, 1 and 2 can be
  // renewed.
  if (shop.isNull() || numberOf(shop["resetCount"]) != resetCount || resetCount >= numberOf((*lineUp)["resetlimited"]))
    return answer.refuse(CantRenew);
  // Prices rise up to the fifth column: a count of 0 pays by column 1, 4 by column 5, and 7 still
  // by column 5.
  auto tier = std::to_string(std::min(resetCount + 1, tiers));
  if (!payIn(player, numberOf((*lineUp)["resetPaymentType" + tier]), numberOf((*lineUp)["resetPrice" + tier]), answer))
    return;
  shop["day"] = today(world);  // of the request: paid just before midnight, they stay for the new day
  shop["resetCount"] = resetCount + 1;
  shop["storeList"] = drawGoods(world);
  answer.result = shop;
}

std::vector<Gift> contentsOf(World& world, const Json& entry, const Json& goods) {
  using enum PaymentCategory;
  // A missing or zero value still gives one piece.
  int64_t quantity = std::max<int64_t>(numberOf(goods["value"]), 1);
  switch (Goods(numberOf(goods["goodsType"]))) {
    case Goods::Card: {
      constexpr std::string_view grades = "CBASR";
      // 0 gives "C" and 4 gives "R"; numbers outside are clamped, so 7 is "R" as well.
      std::string grade(1, grades[size_t(std::clamp<int64_t>(numberOf(goods["grade"]), 0, 4))]);
      return {
          {int64_t(CARD_PACK_PREMIUM), quantity, grade,
           std::vector<int64_t>(size_t(quantity), numberOf(entry["cardID"]))}
      };
    }
    case Goods::Item:
      return {
          {numberOf(goods["productType"]), quantity}
      };
    default:
      break;
  }
  const Gift surprises[] = {
      {int64_t(FREE_DIAMOND), 100},
      {int64_t(FREE_RHYTHM_POINT), 20'000},
      {int64_t(CARD_PACK_PREMIUM), 1, "A"},
      {int64_t(FREE_HEADPHONE), 10},
  };
  // Each of the four is equally likely. A value of 3 turns 100 diamonds into 300.
  auto surprise = surprises[size_t(pick(world, std::vector<double>(std::size(surprises), 1)))];
  surprise.quantity *= quantity;
  return {surprise};
}

void buyGoods(World& world, Player& player, int64_t objectID, Answer& answer) {
  auto* lineUp = lineUpOnSale(world);
  // Null if there is no line-up, or if the player hasn't opened this shop yet.
  auto* list = lineUp ? shopOf(player, *lineUp)["storeList"].as<Json::Array>() : nullptr;
  auto* entry = list ? withID(*list, objectID) : nullptr;
  if (!entry || numberOf((*entry)["availableCount"]) < 1) return answer.refuse(ClosedOrSoldOut);
  auto& goods = world.content.row("MyStoreData", numberOf((*entry)["myStoreDataCode"]));
  auto contents = contentsOf(world, *entry, goods);
  bool isBox = Goods(numberOf(goods["goodsType"])) == Goods::Box;
  // Room is checked before payment, so goods that don't fit cost nothing. A box skips this: its
  // content is already drawn, and a refusal would depend on the luck of that draw.
  if (!isBox && !hasRoomFor(player, contents, answer)) return;
  if (!payIn(player, numberOf(goods["paymentType"]), numberOf(goods["price"]), answer)) return;
  (*entry)["availableCount"] = numberOf((*entry)["availableCount"]) - 1;
  Json::Array provided;
  for (auto& gift : contents) deliver(world, player, gift, "buyMyStore", provided, answer);
  answer.result = std::move(provided);
}

// The handlers keep a reference to the world, which therefore has to outlive them.
Handlers specialStores{[](World& world) {
  world.on("Store", "buyArtistPack", [&world](Player& player, const Arguments& given, Answer& answer) {
    buyPack(world, player, given.number(0), answer);
  });
  world.on("Store", "equipArtistPack", [](Player& player, const Arguments& given, Answer& answer) {
    equipPack(player, given.number(0), given.flag(1), answer);
  });
  world.on("Store", "getMyStoreInfo",
           [&world](Player& player, const Arguments&, Answer& answer) { getGoods(world, player, answer); });
  world.on("Store", "resetMyStoreList", [&world](Player& player, const Arguments& given, Answer& answer) {
    renewGoods(world, player, given.number(0), answer);
  });
  world.on("Store", "buyMyStore", [&world](Player& player, const Arguments& given, Answer& answer) {
    buyGoods(world, player, given.number(0), answer);
  });
}};

}  // namespace

}  // namespace standin
