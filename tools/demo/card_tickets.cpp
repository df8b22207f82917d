#include "data/records/event.h"
#include "tools/demo/world.h"

// Tickets for a card of one's choice. Every new player finds one of each in the mailbox.
namespace demo {

namespace {

enum Kind : int16_t { anyCard, noPrism, onlyPrisms };

struct Ticket {
  const char *subject, *description;
  Kind kind;
  int grade;  // 0: C, 4: R
  std::vector<std::string> groups, themes, cards;
  bool allowsLimited = false;
};
const Ticket tickets[] = {
    {"Your favourite", "One card of these groups.", noPrism, 3, {"1", "2", "3", "4", "5", "6", "7", "8"}, {}, {}},
    {"Two themes",
     "One card of two themes, with a prism if you like.", anyCard,
     2, {"1", "2", "3"},
     {"802", "804"},
     {}},
    {"A chosen few", "One of five cards.", anyCard, 4, {}, {}, {"802001", "803001", "802002", "803006", "804007"}},
    {"Prisms", "One of two cards with a prism.", onlyPrisms, 1, {}, {"804"}, {"1804001", "1804002", "804003"}},
    {"Only now", "A card of a theme that won't come back.", anyCard, 2, {"1", "2"}, {"805"}, {}, true},
};

Json textsOf(const std::vector<std::string>& codes) {
  Json::Array texts(codes.begin(), codes.end());
  return texts.empty() ? Json() : Json(std::move(texts));
}

}  // namespace

void addCardTickets(World& world) {
  constexpr std::pair<const char*, const char*> names[] = {
      {"이벤트 카드 선택권", "Event card ticket"},
      {"일반 카드 선택권",   "Card ticket"      },
      {"프리즘 카드 선택권", "Prism card ticket"}
  };
  for (int16_t kind : {anyCard, noPrism, onlyPrisms}) {
    auto& row = world.add<EventSelectCardData>(kind + 1);
    row.name = world.text(names[kind].first, names[kind].second);
    row.description = world.text("원하는 카드를 고르세요.", "Choose the card that you want.");
    row.productImage = world.file("event/card_ticket.png", cutOut("tools/demo/icons.png", 12, 96));
    row.cardType = kind;
  }

  Json::Array all;
  for (auto& ticket : tickets)
    all.push_back(Json::Object{
        {"code",         int64_t(all.size()) + 1},
        {"subject",      ticket.subject         },
        {"description",  ticket.description     },
        {"itemCode",     ticket.kind + 1        },
        {"grade",        ticket.grade           },
        {"groupList",    textsOf(ticket.groups) },
        {"themeList",    textsOf(ticket.themes) },
        {"cardList",     textsOf(ticket.cards)  },
        {"groupLimited", ticket.allowsLimited   }
    });
  world.others["EventTickets"] = std::move(all);
}

}  // namespace demo
