#pragma once
#include "carddata/card_get_popup.h"
#include "net/enums.h"

// How a pack of cards looks when it is opened, by its kind and the number of cards.
struct CardPackLook {
  int16_t icon = -1;  // an extra resource; -1: it has none
  std::string name;   // for the reports of events
  bool operator==(const CardPackLook&) const = default;
};

CardPackLook LookOfNormalPack(int32_t quantity);
CardPackLook LookOfPremiumPack(PaymentCategory, int32_t quantity);
CardPackLook LookOfPrismPack(PaymentCategory, int32_t quantity);
CardPackLook LookOfSpecialPack(std::optional<CardGrade>);  // of its first card
std::string NameOfYearPack(PaymentCategory);               // its icon stands in a table of its own

struct CardPackOpening {
  CardGetPopup::TYPE itemType{};
  bool countsCards = false;  // reports count each card, not the pack
};
CardPackOpening OpeningOfPack(PaymentCategory);
