/*
 * Lets players open boxes for tickets, for diamonds or for free while an event's tickets can be
 * used. collectTickets adds tickets after a play, and openBox checks the time, the day's limit and
 * the price before it takes anything and delivers what draw gave. Both work on the same entry in
 * the player's state, which stateOf finds by the event's code.
 */
#include "server/collect_event.h"

#include "net/enums.h"
#include "net/response_code.h"
#include "server/products.h"
#include "server/wallet.h"

// Boxes that open for tickets which plays collect.
namespace standin {

namespace {

constexpr int isOver = -9008, notNow = -9005;
constexpr int64_t hour = 3'600'000;

// The hub's row of the event with that code, or of any; null when its tickets can't be used now.
const Json* runningEvent(World& world, std::optional<int64_t> code = {}) {
  for (auto& row : world.content.rows("EventManagementData")) {
    // The later of the two ends counts, so tickets can stay usable after the event itself has
    // ended.
    auto end = std::max(numberOf(row["timeEndAt"]), numberOf(row["eventItemEndAt"]));
    if (numberOf(row["eventType"]) == 1 && (!code || row["eventCode"] == Json(*code)) &&
        numberOf(row["timeStartAt"]) < world.now() && world.now() < end)
      return &row;
  }
  return nullptr;
}

// {"tickets", "last": when the premium box was opened, "count": how often on that day, "day"}
Json& stateOf(World& world, Player& player, int64_t code) {
  auto& state = player.state["collect"][std::to_string(code)];
  // The daily count starts again at the first look on a new day; tickets and the last opening
  // stay. Whoever reads the count must therefore come through here.
  if (state["day"] != Json(today(world))) {
    state["day"] = today(world);
    state["count"] = 0;
  }
  return state;
}

// General boxes hold something small, premium ones a card, diamonds, or a card of one's choice.
Gift draw(World& world, bool isPremium) {
  using enum PaymentCategory;
  const Gift small[] = {
      {int64_t(FREE_RHYTHM_POINT), 1000},
      {int64_t(FREE_HEADPHONE),    3   },
      {int64_t(FREE_DIAMOND),      5   }
  };
  const Gift large[] = {
      {int64_t(CARD_PACK_NORMAL), 1, "A"},
      {int64_t(FREE_DIAMOND), 30},
      {int64_t(SELECT_CARD), 1, "A"}
  };
  // The remainder picks the line, so another line in a table lowers the share of the others.
  return isPremium ? large[world.dice() % std::size(large)] : small[world.dice() % std::size(small)];
}

void openBox(World& world, Player& player, int64_t code, CollectEventBoxOpenType type, Answer& answer) {
  using enum CollectEventBoxOpenType;
  auto& event = world.content.row("CollectEventData", code);
  if (!runningEvent(world, code) || event.isNull()) return answer.refuse(isOver);
  auto& state = stateOf(world, player, code);
  auto now = world.now();
  bool isPremium = type != GeneralBox;
  // Days change at midnight of UTC+9: 15:00 UTC is 54,000,000 ms, and with 9 hours more it makes
  // 86,400,000, the start of day 1.
  bool isFirstToday = (numberOf(state["last"]) + 9 * hour) / (24 * hour) != today(world);
  // With a cooltime of 4 hours, a box opened at 10:00 is free again from 14:00 on, or on the next
  // day if that comes first.
  bool isFree = isFirstToday || now >= numberOf(state["last"]) + numberOf(event["openItemCooltime2"]) * hour;
  // The limit holds for premium boxes however they are paid for; the day's first one passes in any
  // case.
  if (isPremium && !isFirstToday && numberOf(state["count"]) >= numberOf(event["openItemMaxcount"]))
    return answer.refuse(notNow);
  if (type == PremiumBoxFree && !isFree) return answer.refuse(notNow);

  // Stays 0 for a free box and for one paid with diamonds, so the ticket check below lets them
  // through.
  int64_t price = 0;
  if (type == GeneralBox) price = numberOf(event["openItemValue1"]);
  if (type == PremiumBoxUseItem) price = numberOf(event["openItemValue2"]);
  if (numberOf(state["tickets"]) < price) return answer.refuse(notNow);
  // Paying is the last check, so a refusal for the time, the limit or the tickets costs no
  // diamonds.
  if (type == PremiumBoxDiamond && !pay(player, "diamond", numberOf(event["openItemValue3"])))
    return answer.refuse(ResponseCode::TOO_FEW_DIAMONDS);
  state["tickets"] = numberOf(state["tickets"]) - price;
  // General boxes touch neither the time nor the count, so they don't delay a free premium box.
  if (isPremium) {
    state["last"] = now;
    state["count"] = numberOf(state["count"]) + 1;
  }
  Json::Array contents;
  deliver(world, player, draw(world, isPremium), "playGotcha", contents, answer);
  answer.result = Json::Object{
      {"receiveItem", std::move(contents)       },
      {"ticketCount", numberOf(state["tickets"])}
  };
}

Handlers boxes{[](World& world) {
  world.on("Promotion", "getCollectEventInfo", [&world](Player& player, const Arguments& given, Answer& answer) {
    auto& state = stateOf(world, player, given.number(0));
    answer.result = Json::Object{
        {"ticketCount",            numberOf(state["tickets"])},
        {"premiumBoxLastOpenTime", state["last"]             },
        {"premiumBoxOpenCount",    state["count"]            }
    };
  });
  world.on("Promotion", "playGotcha", [&world](Player& player, const Arguments& given, Answer& answer) {
    openBox(world, player, given.number(0), CollectEventBoxOpenType(given.number(1)), answer);
  });
}};

}  // namespace

int64_t collectTickets(World& world, Player& player, int64_t caught) {
  auto event = runningEvent(world);
  if (!event) return 0;
  auto& tickets = stateOf(world, player, numberOf((*event)["eventCode"]))["tickets"];
  // A negative catch counts as 0 and can't take tickets away.
  tickets = numberOf(tickets) + std::max<int64_t>(caught, 0);
  return numberOf(tickets);
}

}  // namespace standin
