/*
 * Mails each new player one of every event ticket in the content, and decides which cards a ticket
 * may be traded for. Both read the table "EventTickets": the mail carries the ticket's code, and
 * allowsCard finds the ticket's row by that code again.
 */
#include "server/event_tickets.h"

#include "data/records/cards.h"
#include "net/enums.h"
#include "server/post_box.h"

namespace standin {

namespace {

bool lists(const Json& ticket, const char* which, const Json& code) {
  auto* codes = ticket[which].as<Json::Array>();
  // A missing list allows everything, while an empty one allows nothing. The lists hold codes as
  // texts, so 12 is looked for as "12".
  return !codes || std::ranges::count(*codes, Json(std::to_string(numberOf(code)))) > 0;
}

bool isOfKind(const Json& card, const Json& kind) {
  constexpr int64_t noPrisms = 1, onlyPrisms = 2;
  bool isPrism = numberOf(card["type"]) == int64_t(CardDataType::PRISM);
  // A cardType of 1 shuts out prisms and 2 shuts out all others; any other value lets both
  // through.
  return numberOf(kind["cardType"]) != (isPrism ? noPrisms : onlyPrisms);
}

// Every new player finds one of each.
Handlers tickets{[](World& world) {
  world.whenPlayerBegins([&world](Player& player) {
    for (auto& ticket : world.content.rows("EventTickets")) {
      auto words = [&](const std::string& name) {
        return Words(*ticket[name + "KR"].as<std::string>(), *ticket[name + "EN"].as<std::string>());
      };
      // The grade is an index into the letters, 0 for C up to 4 for R, and must stay within them.
      std::string grade(1, "CBASR"[numberOf(ticket["grade"])]);
      sendMail(world, player,
               {.subject = words("subject"),
                .description = words("description"),
                .item = int64_t(PaymentCategory::EVENT_SELECT_CARD),
                .quantity = 1,
                .sub = grade,
                .ticket = numberOf(ticket["code"])});
    }
  });
}};

}  // namespace

bool allowsCard(World& world, int64_t code, int64_t card) {
  auto& ticket = world.content.row("EventTickets", code);
  auto& row = world.content.row("CardData", card);
  auto& theme = world.content.row("ThemeData", numberOf(row["theme"]));
  // Both ends belong to the sale, and a card without an end stays on sale.
  bool isOnSale = numberOf(row["timeStartAt"]) <= world.now() && world.now() <= numberOf(row["timeEndAt"], INT64_MAX);
  bool isFree = numberOf(theme["limitedType"]) != 1 || ticket["groupLimited"] == Json(true);
  // Unknown codes gave null rows above; the first two tests refuse them.
  return !ticket.isNull() && !row.isNull() && isOnSale && isFree &&
         isOfKind(row, world.content.row("EventSelectCardData", numberOf(ticket["itemCode"]))) &&
         lists(ticket, "groupList", row["groupID"]) && lists(ticket, "themeList", row["theme"]) &&
         lists(ticket, "artist", row["artistID"]) && lists(ticket, "cardList", row["code"]);
}

}  // namespace standin
