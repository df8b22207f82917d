#include "device/tracking/business_events.h"

#include "device/ports.h"
#include "device/tracking/tracking_control.h"
#include "foundation/log.h"

namespace {

// Each range reaches from its own start to its end, both inside. The last has none.
struct Range {
  int32_t first, last;
};
constexpr int32_t open = INT32_MAX;
constexpr Range diamonds[] = {
    {0,     100  },
    {101,   300  },
    {301,   500  },
    {501,   1000 },
    {1001,  2500 },
    {2501,  5000 },
    {5001,  10000},
    {10001, 25000},
    {25001, 50000},
    {50001, open }
};
constexpr Range rhythmPoints[] = {
    {0,       5000   },
    {5001,    10000  },
    {10001,   25000  },
    {25001,   50000  },
    {50001,   75000  },
    {75001,   100000 },
    {100001,  250000 },
    {250001,  500000 },
    {500001,  1000000},
    {1000001, 2500000},
    {2500001, 5000000},
    {5000001, open   }
};
constexpr Range headphones[] = {
    {0,    10  },
    {11,   30  },
    {31,   50  },
    {51,   100 },
    {101,  250 },
    {251,  500 },
    {501,  1000},
    {1001, open}
};
constexpr Range quarvCoins[] = {
    {0,      1000  },
    {1001,   3000  },
    {3001,   5000  },
    {5001,   10000 },
    {10001,  25000 },
    {25001,  50000 },
    {50001,  100000},
    {100001, open  }
};
constexpr Range inventories[] = {
    {0,    50  },
    {51,   100 },
    {101,  200 },
    {201,  400 },
    {401,  600 },
    {601,  800 },
    {801,  1000},
    {1001, 1250},
    {1251, 1500},
    {1501, open}
};
constexpr Range cards[] = {
    {0,   40  },
    {41,  80  },
    {81,  120 },
    {121, 160 },
    {161, 200 },
    {201, 300 },
    {301, 400 },
    {401, 500 },
    {501, 600 },
    {601, 700 },
    {701, open}
};
constexpr Range capacities[] = {
    {220,  300 },
    {320,  400 },
    {420,  500 },
    {520,  600 },
    {620,  700 },
    {720,  800 },
    {820,  900 },
    {920,  1000},
    {1020, 1100},
    {1120, 1200},
    {1220, 1300},
    {1320, 1400},
    {1420, open}
};

void SendRange(const std::string& category, const std::string& name, const std::string& parameter1,
               std::span<const Range> ranges, int32_t value) {
  for (auto& range : ranges) {
    if (value < range.first || value > range.last) continue;
    auto text = range.last == open ? fmt::format("{}~", range.first) : fmt::format("{}~{}", range.first, range.last);
    return TrackingControl::TrackEvent({category, name, parameter1, "", {{text}}});
  }
}

std::string GradeName(int64_t grade) {  // empty for none
  constexpr std::string_view names = "CBASR";
  return grade >= 0 && grade < int64_t(names.size()) ? std::string(1, names[size_t(grade)]) : "";
}
std::string GradeName(CardGrade grade) { return GradeName(int64_t(grade)); }

std::string GradeLabel(const TrackingBusinessControl::Card& card) {
  return fmt::format("{}.{}{}", GradeName(card.grade), card.level, card.isPrism ? ".prism" : "");
}

TrackedEvent CardEvent(const std::string& name, const TrackingBusinessControl::Card& card) {
  if (card.isMaterial) return {"03_card", name, "MaterialCard_MaterialCard", "MaterialCard", {{GradeLabel(card)}}};
  auto label = fmt::format("{}_{}_{}", card.groupLabel, card.artistLabel, card.themeLabel);
  return {"03_card", name, label, card.groupLabel, {{GradeLabel(card)}}};
}

// A number in the first entry of a reward's context. Most contexts are empty.
std::optional<int64_t> InContext(const RecentProvide& provide, std::string_view name) {
  auto* entries = provide.context.as<Json::Array>();
  if (provide.context.isNull() || (entries && entries->empty())) return {};
  if (!entries || !entries->front().as<Json::Object>()) {
    DebugX::LogWarning("The context of a reward can't be read: {0}", provide.context.text());
    return {};
  }
  auto* number = entries->front()[name].as<int64_t>();
  return number ? std::optional(*number) : std::nullopt;
}

// "Card_1_S": with the grade that the reward's context names.
std::string PackLabel(const std::string& label, const RecentProvide& provide) {
  auto grade = GradeName(InContext(provide, "grade").value_or(-1));
  return grade.empty() ? label : label + "_" + grade;
}

std::string MaterialLabel(const RecentProvide& provide) {
  auto card = InContext(provide, "cardID");
  return card ? fmt::format("materialCard_{}", Ports::CardControl_IntensifyPercentage(int32_t(*card))) : "materialCard";
}

std::string LeagueName(int16_t leagueClass) {
  constexpr std::array<std::string_view, 4> metals{"bronze", "silver", "gold", "platinum"};
  auto index = size_t(leagueClass);
  return index < metals.size() * 3 ? fmt::format("{} {:02}", metals[index / 3], index % 3 + 1) : "";
}

}  // namespace

void TrackingBusinessControl::SendProvideList(const Provides* list, const std::string& parameter1,
                                              const std::string& valueName) {
  using enum PaymentCategory;
  if (!list) return;
  struct Currency {
    PaymentCategory paid, free;
    const char* name;
  };
  constexpr Currency currencies[] = {
      {DIAMOND,      FREE_DIAMOND,      "earnDia"      },
      {RHYTHM_POINT, FREE_RHYTHM_POINT, "earnRP"       },
      {HEADPHONE,    FREE_HEADPHONE,    "earnHP"       },
      {QUARVCOIN,    FREE_QUARVCOIN,    "earnQuarvCoin"},
  };
  for (auto& currency : currencies) {
    int64_t paid = 0, free = 0;
    for (auto& provide : *list) {
      if (provide.item == currency.paid) paid += provide.quantity;
      if (provide.item == currency.free) free += provide.quantity;
    }
    if (paid + free < 1) continue;
    TrackedEvent event{"01_economy", currency.name, parameter1, "", {{"quantity", paid + free}}};
    if (paid >= 1) event.values.push_back({"PAID_" + valueName, paid});
    if (free >= 1) event.values.push_back({"FREE_" + valueName, free});
    TrackingControl::TrackEvent(event);
  }
}

void TrackingBusinessControl::SendProvideList_EarnAds(const Provides* list, const std::string& ads_place) {
  if (!list) return;
  int64_t diamonds = 0, rhythmPoints = 0;
  std::string special, material, normal, premium;  // of several packs of a kind, the last
  for (auto& provide : *list) {
    switch (provide.item.value_or(PaymentCategory::MAX)) {
      case PaymentCategory::CARD_PACK_SPECIAL:
        special = PackLabel("Card_1", provide);
        break;
      case PaymentCategory::CARD_PACK_MATERIAL:
        material = MaterialLabel(provide);
        break;
      case PaymentCategory::AD_CARD_PACK_NORMAL:
        normal = PackLabel("normal_cardPack", provide);
        break;
      case PaymentCategory::AD_CARD_PACK_PREMIUM:
        premium = PackLabel("premium_cardPack", provide);
        break;
      case PaymentCategory::FREE_DIAMOND:
        diamonds += provide.quantity;
        break;
      case PaymentCategory::FREE_RHYTHM_POINT:
        rhythmPoints += provide.quantity;
        break;
      default:
        break;
    }
  }
  auto send = [&](const std::string& what, int64_t value) {
    if (!what.empty() && value >= 1)
      TrackingControl::TrackEvent({"01_economy", "Ads-earn", what, ads_place, {{ads_place + "_" + what, value}}});
  };
  send("Dia", diamonds);
  send("Rp", rhythmPoints);
  for (auto& label : {special, material, normal, premium}) send(label, 1);
}

void TrackingBusinessControl::SendCard(const std::string& name, const Card& card) {
  TrackingControl::TrackEvent(CardEvent(name, card));
}

void TrackingBusinessControl::SendCardPackOpen(std::string kind) {
  TrackingControl::TrackEvent({.category = "08_connecting",
                               .name = "CardPackOpen",
                               .parameter1 = std::move(kind),
                               .values = {{"total_value", 1}}});
}

void TrackingBusinessControl::SendCardSell(const Card& card) {
  int64_t price = card.sellPrice;
  TrackingControl::TrackEvent({
      "01_economy", "earnRP", "normal", "", {{"quantity", price}, {"FREE_cardSell", price}, {"FREE_quantity", price}}
  });
  SendCard("sellCard", card);
}

void TrackingBusinessControl::SendBuyInvenExpand(const InvenExpand& bought) {
  TrackingControl::TrackEvent({
      "01_economy",
      "useDia",
      bought.eventCode == "1" ? "event" : "normal",
      "",
      {{"quantity", bought.price}, {bought.label, bought.price}}
  });
  SendRange("01_economy", "expansionInventory", "expansionInventory", capacities, bought.capacity);
}

void TrackingBusinessControl::SendDiamond(const std::string& name, int32_t value) {
  SendRange("01_economy", name, "", diamonds, value);
}
void TrackingBusinessControl::SendRhythmPoint(const std::string& name, int32_t value) {
  SendRange("01_economy", name, "", rhythmPoints, value);
}
void TrackingBusinessControl::SendHeadphone(const std::string& name, int32_t value) {
  SendRange("01_economy", name, "", headphones, value);
}
void TrackingBusinessControl::SendQuarvCoin(const std::string& name, int32_t value) {
  SendRange("01_economy", name, "", quarvCoins, value);
}
void TrackingBusinessControl::SendArenacoin(const std::string& name, int32_t value) {
  SendRange("01_economy", name, "", diamonds, value);
}
void TrackingBusinessControl::SendMic(const std::string& name, int32_t value) {
  SendRange("01_economy", name, "", headphones, value);
}
void TrackingBusinessControl::SendExpasionInventory(int32_t value) {
  SendRange("02_information", "propertyInventory", "", inventories, value);
}
void TrackingBusinessControl::SendHaveCard(const std::string& name, int32_t value) {
  SendRange("02_information", name, "", cards, value);
}
void TrackingBusinessControl::SendHaveCard_R() {
  SendHaveCard("haveRcard", Ports::InventoryControl_CountOf(CardGrade::R));
}
void TrackingBusinessControl::SendHaveCard_S() {
  SendHaveCard("haveScard", Ports::InventoryControl_CountOf(CardGrade::S));
}
void TrackingBusinessControl::SendHaveSelectArtist(const std::string& name, int32_t value) {
  SendRange("09_artist_ticket", name, "", cards, value);
}
void TrackingBusinessControl::SendSelectedArtistCard(const std::string& name, int32_t value) {
  SendRange("09_artist_ticket", name, "", cards, value);
}
void TrackingBusinessControl::SendHaveSelectGroup(const std::string& name, int32_t value) {
  SendRange("10_group_ticket", name, "", cards, value);
}
void TrackingBusinessControl::SendSelectedGroupCard(const std::string& name, int32_t value) {
  SendRange("10_group_ticket", name, "", cards, value);
}

void TrackingBusinessControl::SendCardBook(std::span<const BookGroup> groups) {
  for (auto& group : groups) {
    auto rating = GradeName(group.rating);
    if (group.rating == CardGrade::R) rating += std::to_string(group.level);
    if (!rating.empty())
      TrackingControl::TrackEvent({"06_cardbook", "currentRating" + group.label, "", "", {{rating}}});
  }
}

void TrackingBusinessControl::SendLeagueResult(int16_t leagueClass, int16_t updateClass) {
  auto name = LeagueName(updateClass);
  TrackingControl::TrackEvent(
      {"05_league", "result", updateClass > leagueClass ? name : "", updateClass < leagueClass ? name : "", {{name}}});
}
