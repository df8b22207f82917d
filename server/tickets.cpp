#include "server/tickets.h"

#include "data/enums.h"
#include "net/enums.h"
#include "server/cards.h"
#include "server/event_tickets.h"
#include "server/wallet.h"

namespace standin {

namespace {

constexpr int tooFewTickets = -6038, noSuchThing = -6007;

struct Kind {
  PaymentCategory ticket, given;
  std::string_view name;            // in the table of tickets
  std::optional<GameConfig> price;  // for grade R; those for S to C follow. None: always one ticket
};
constexpr Kind kinds[] = {
    {PaymentCategory::SELECT_CARD,   PaymentCategory::SELECT_CARD_SELECTED,        "selectTicket", {}},
    {PaymentCategory::SELECT_ARTIST, PaymentCategory::SELECT_ARTIST_CARD_SELECTED, "artistTicket",
     GameConfig::SPECIAL_STORE_ARTIST_SELECT_R                                                       },
    {PaymentCategory::SELECT_GROUP,  PaymentCategory::SELECT_GROUP_CARD_SELECTED,  "groupTicket",
     GameConfig::SPECIAL_STORE_GROUP_SELECT_R                                                        },
};

constexpr std::string_view grades = "RSABC";  // as tickets count them

// What the tables say of that ticket; null: there is none.
const Json* productOf(World& world, const Kind& kind, char grade) {
  for (auto& ticket : world.content.rows("SelectCardData"))
    if (ticket["cardData"] == Json(std::string(kind.name)) && "CBASR"[numberOf(ticket["grade"])] == grade)
      return &ticket;
  return nullptr;
}

// Cards of artists who aren't shown fit no deck, and the card book doesn't count them.
bool isShown(World& world, const Json& card) {
  return ArtistCardAppearType(numberOf(typeOfArtist(world, card)["cardAppearType"])) !=
         ArtistCardAppearType::NOT_APPEAR;
}

bool isAllowed(World& world, const Kind& kind, char grade, const Json& card) {
  bool isOpen = numberOf(card["selectStartAt"]) <= world.now();
  auto product = productOf(world, kind, grade);
  if (!product || card["isSelect"] != Json(true) || !isOpen || !isShown(world, card)) return false;
  auto* text = (*product)["groupData"].as<std::string>();
  auto groups = Json::parse(text && !text->empty() ? *text : "[]");
  auto* list = groups.as<Json::Array>();
  return !list || list->empty() || std::ranges::find(*list, card["groupID"]) != list->end();
}

int64_t levelOf(World& world, const Kind& kind, char grade) {
  auto product = productOf(world, kind, grade);
  return product ? numberOf((*product)["level"], 1) : 1;
}

// One of each artist.
std::vector<int64_t> drawOfGroup(World& world, const Kind& kind, char grade, int64_t group) {
  std::map<int64_t, std::vector<int64_t>> ofArtists;
  for (auto& card : world.content.rows("CardData"))
    if (numberOf(card["groupID"]) == group && isAllowed(world, kind, grade, card))
      ofArtists[numberOf(card["artistID"])].push_back(numberOf(card["code"]));
  std::vector<int64_t> drawn;
  for (auto& [artist, cards] : ofArtists)
    drawn.push_back(cards[size_t(pick(world, std::vector<double>(cards.size(), 1.0)))]);
  return drawn;
}

// `chosen`: a card, or a group.
void use(World& world, Player& player, int64_t product, int64_t chosen, Answer& answer) {
  auto& row = world.content.row("SpecialStoreData", product);
  auto kind = std::ranges::find(kinds, PaymentCategory(numberOf(row["itemCategory"])), &Kind::ticket);
  if (row.isNull() || kind == std::end(kinds)) return answer.refuse(noSuchThing);
  auto code = size_t(numberOf(row["itemDetailCode"]));
  char grade = grades[code < grades.size() ? code : 0];
  int64_t price = kind->price ? setting(world, GameConfig(int32_t(*kind->price) + int32_t(code)), 0) : 1;

  auto& held = player.list("items", "tickets");
  auto ticket = std::ranges::find_if(held, [&](const Json& each) {
    return each["paymentCategory"] == row["itemCategory"] && each["code"] == row["itemDetailCode"];
  });
  if (ticket == held.end() || numberOf((*ticket)["count"]) < price) return answer.refuse(tooFewTickets);

  Gift gift{int64_t(kind->given), 1, std::string(1, grade), {chosen}};
  gift.level = levelOf(world, *kind, grade);
  if (kind->price) {
    gift.cards = drawOfGroup(world, *kind, grade, chosen);
    gift.quantity = int64_t(gift.cards.size());
  }
  if (gift.cards.empty() || (!kind->price && !isAllowed(world, *kind, grade, world.content.row("CardData", chosen))))
    return answer.refuse(noSuchThing);
  if (!hasRoomFor(player, std::array{gift}, answer)) return;
  (*ticket)["count"] = numberOf((*ticket)["count"]) - price;
  answer.result = grant(world, player, gift, "selectItem", answer);
}

Handlers tickets{[](World& world) {
  world.on("Store", "selectItem", [&world](Player& player, const Arguments& given, Answer& answer) {
    use(world, player, given.number(0), given.number(1), answer);
  });
}};

}  // namespace

std::optional<Gift> chosenFor(World& world, const Gift& ticket, int64_t card) {
  Gift gift{int64_t(PaymentCategory::SELECT_CARD_SELECTED), 1, ticket.sub, {card}};
  auto& row = world.content.row("CardData", card);
  if (row.isNull()) return {};
  auto kind = std::ranges::find(kinds, PaymentCategory(ticket.category), &Kind::ticket);
  if (PaymentCategory(ticket.category) == PaymentCategory::EVENT_SELECT_CARD)
    return allowsCard(world, ticket.code, card) ? std::optional(gift) : std::nullopt;
  if (kind == std::end(kinds)) return gift;  // from any theme
  char grade = ticket.sub.empty() ? 'C' : ticket.sub[0];
  gift.level = levelOf(world, *kind, grade);
  return isAllowed(world, *kind, grade, row) ? std::optional(gift) : std::nullopt;
}

}  // namespace standin
