#include "server/grant.h"

#include "net/enums.h"
#include "server/cards.h"
#include "store/rules/payment_category.h"

namespace standin {

namespace {

constexpr int inventoryFull = -7010, ticketsFull = -5106;
constexpr int64_t mostTickets = 999, diamondsForDuplicate = 10;

bool isTicket(int64_t category) {
  auto kind = PaymentCategory(category);
  return kind == PaymentCategory::SELECT_CARD || kind == PaymentCategory::SELECT_ARTIST ||
         kind == PaymentCategory::SELECT_GROUP;
}

int64_t gradeOf(const std::string& letter) {
  constexpr std::string_view grades = "CBASR";
  auto at = letter.size() == 1 ? grades.find(letter) : std::string_view::npos;
  return at == std::string_view::npos ? 0 : int64_t(at);
}

// The code of a card that packs hold; -1 when there is none.
int64_t drawCard(World& world, bool wantsMaterial) {
  std::vector<int64_t> cards;
  std::vector<double> weights;
  for (auto& row : world.content.rows("CardData")) {
    auto* share = row["percentage"].as<double>();
    double weight = share ? *share : double(numberOf(row["percentage"]));
    if (isMaterial(row) != wantsMaterial || (!wantsMaterial && weight <= 0)) continue;
    cards.push_back(numberOf(row["code"]));
    weights.push_back(std::max(weight, 1e-3));
  }
  return cards.empty() ? -1 : cards[size_t(pick(weights))];
}

Json::Array drawCards(World& world, Player& player, const Gift& gift) {
  bool wantsMaterial = PaymentCategory(gift.category) == PaymentCategory::CARD_PACK_MATERIAL;
  Json::Array drawn;
  for (size_t i = 0; i < size_t(gift.quantity); ++i) {
    int64_t code = i < gift.cards.size() ? gift.cards[i] : drawCard(world, wantsMaterial);
    if (code < 0) break;
    drawn.push_back(makeCard(world, code, gradeOf(gift.sub)));
    player.list("cards", "all").push_back(drawn.back());
  }
  return drawn;
}

Json::Array addTickets(Player& player, const Gift& gift) {
  int64_t code = 4 - gradeOf(gift.sub);  // "R" is 0
  auto& held = player.list("items", "tickets");
  auto same = std::ranges::find_if(held, [&](const Json& each) {
    return each["paymentCategory"] == Json(gift.category) && each["code"] == Json(code);
  });
  if (same == held.end()) {
    held.push_back(Json::Object{
        {"paymentCategory", gift.category},
        {"code",            code         },
        {"count",           0            }
    });
    same = held.end() - 1;
  }
  (*same)["count"] = numberOf((*same)["count"]) + gift.quantity;
  return {*same};
}

// Pictures and backgrounds are owned once; another one becomes diamonds.
struct Ownable {
  PaymentCategory category;
  std::string_view area, name, key, push;
};
constexpr Ownable ownables[] = {
    {PaymentCategory::PROFILE,    "profiles", "owned", "profileCode", "duplidateProfile"},
    {PaymentCategory::MYLOBBY_BG, "lobby",    "owned", "bgCode",      "duplidateBg"     },
};

Json record(const std::string& tag, int64_t category, int64_t quantity, Json::Array context) {
  return Json::Object{
      {"tag",                tag               },
      {"item",               category          },
      {"quantity",           quantity          },
      {"context",            std::move(context)},
      {"providableItemCode", 0                 }
  };
}

Json::Array own(World& world, Player& player, const Ownable& kind, const Gift& gift, const std::string& tag,
                Answer& answer) {
  int64_t code = std::atoll(gift.sub.c_str());
  auto& owned = player.list(kind.area, kind.name);
  if (std::ranges::any_of(owned, [&](const Json& each) { return each[kind.key] == Json(code); })) {
    answer.push(std::string(kind.push), {code});
    player.give(int64_t(PaymentCategory::FREE_DIAMOND), diamondsForDuplicate);
    return {record("duplicateItemReward", int64_t(PaymentCategory::FREE_DIAMOND), diamondsForDuplicate, {})};
  }
  Json thing = Json::Object{
      {"objectID",            world.players.nextNumber()},
      {"owner",               player.objectID           },
      {std::string(kind.key), code                      },
      {"createdAt",           world.now()               }
  };
  owned.push_back(thing);
  return {record(tag, gift.category, gift.quantity, {std::move(thing)})};
}

}  // namespace

bool hasRoomFor(Player& player, std::span<const Gift> gifts, Answer& answer) {
  auto cards = int64_t(player.list("cards", "all").size());
  for (auto& gift : gifts) {
    if (IsPaymentTypeCardPack(PaymentCategory(gift.category))) cards += gift.quantity;
    if (!isTicket(gift.category)) continue;
    for (auto& held : player.list("items", "tickets"))
      if (held["paymentCategory"] == Json(gift.category) && held["code"] == Json(4 - gradeOf(gift.sub)) &&
          numberOf(held["count"]) + gift.quantity > mostTickets)
        return answer.refuse(ticketsFull), false;
  }
  if (cards <= numberOf(player.user["maxCardInvenCount"], 200)) return true;
  return answer.refuse(inventoryFull), false;
}

Json::Array grant(World& world, Player& player, const Gift& gift, const std::string& tag, Answer& answer) {
  auto kind = std::ranges::find(ownables, PaymentCategory(gift.category), &Ownable::category);
  if (kind != std::end(ownables)) return own(world, player, *kind, gift, tag, answer);
  Json::Array context;
  if (IsPaymentTypeCardPack(PaymentCategory(gift.category)))
    context = drawCards(world, player, gift);
  else if (isTicket(gift.category))
    context = addTickets(player, gift);
  else
    player.give(gift.category, gift.quantity);
  return {record(tag, gift.category, gift.quantity, std::move(context))};
}

}  // namespace standin
