#include "data/records/event.h"
#include "server/words.h"
#include "tools/demo/world.h"

// Tickets for a card of one's choice. Every new player finds one of each in the mailbox.
namespace demo {

namespace {

enum Kind : int16_t { anyCard, noPrism, onlyPrisms };

struct Ticket {
  standin::Words subject, description;
  Kind kind = anyCard;
  int grade;  // 0: C, 4: R
  std::vector<std::string> groups{}, themes{}, cards{};
  bool allowsLimited = false;
};
const Ticket tickets[] = {
    {.subject = {"최애 카드", "Your favorite"},
     .description = {"이 그룹들의 카드 한 장입니다.", "One card of these groups."},
     .kind = noPrism,
     .grade = 3,
     .groups = {"1", "2", "3", "4", "5", "6", "7", "8"}},
    {.subject = {"두 테마", "Two themes"},
     .description = {"두 테마의 카드 한 장입니다. 프리즘 카드도 고를 수 있습니다.",
                     "One card of two themes, with a prism if you like."},
     .grade = 2,
     .groups = {"1"},
     .themes = {"802", "804"}},
    {.subject = {"엄선한 카드", "A chosen few"},
     .description = {"다섯 장 중 한 장입니다.", "One of five cards."},
     .grade = 4,
     .cards = {"802001", "803001", "802002", "803006", "804007"}},
    {.subject = {"프리즘", "Prisms"},
     .description = {"프리즘 카드 두 장 중 한 장입니다.", "One of two cards with a prism."},
     .kind = onlyPrisms,
     .grade = 1,
     .themes = {"804"},
     .cards = {"1804001", "1804002", "804003"}},
    {.subject = {"지금만", "Only now"},
     .description = {"다시 나오지 않는 테마의 카드입니다.", "A card of a theme that won't come back."},
     .grade = 2,
     .groups = {"1"},
     .themes = {"805"},
     .allowsLimited = true},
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
        {"code",          int64_t(all.size()) + 1                },
        {"subjectKR",     std::string(ticket.subject.korean)     },
        {"subjectEN",     std::string(ticket.subject.english)    },
        {"descriptionKR", std::string(ticket.description.korean) },
        {"descriptionEN", std::string(ticket.description.english)},
        {"itemCode",      ticket.kind + 1                        },
        {"grade",         ticket.grade                           },
        {"groupList",     textsOf(ticket.groups)                 },
        {"themeList",     textsOf(ticket.themes)                 },
        {"cardList",      textsOf(ticket.cards)                  },
        {"groupLimited",  ticket.allowsLimited                   }
    });
  world.others["EventTickets"] = std::move(all);
}

}  // namespace demo
