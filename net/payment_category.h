#pragma once
#include <algorithm>
#include <initializer_list>

#include "net/enums.h"

// Which kinds of things are cards. A category that we don't know is none of these. The stand-in server asks, too, and
// is linked without this folder: so all of it stands here.

struct PaymentCategories {  // from the first to the last
  PaymentCategory first, last;
  constexpr PaymentCategories(PaymentCategory only) : first(only), last(only) {}
  constexpr PaymentCategories(PaymentCategory first, PaymentCategory last) : first(first), last(last) {}
};
constexpr bool IsOneOf(PaymentCategory category, std::initializer_list<PaymentCategories> all) {
  return std::any_of(all.begin(), all.end(),
                     [category](auto& some) { return some.first <= category && category <= some.last; });
}

// --- Packs of cards, by their grade.

constexpr bool IsCardPackYear(PaymentCategory category) {
  using enum PaymentCategory;
  return IsOneOf(category, {
                               {CARD_PACK_YEAR_2015, CARD_PACK_YEAR_2018},
                               {CARD_PACK_YEAR_2019, CARD_PACK_YEAR_2030}
  });
}

constexpr bool IsCardPacklimitedPremium(PaymentCategory category) {
  using enum PaymentCategory;
  return IsOneOf(category, {
                               {LIMITED_CARD_PACK_PREMIUM, LIMITED_CARD_PACK_PREMIUM_30}
  });
}

constexpr bool IsCardPackPremium(PaymentCategory category) {
  using enum PaymentCategory;
  return IsCardPacklimitedPremium(category) ||
         IsOneOf(category, {
                               CARD_PACK_PREMIUM,
                               {CARD_PACK_PREMIUM_5,    CARD_PACK_PREMIUM_30     },
                               {CARD_PACK_PREMIUM_NEW1, CARD_PACK_PREMIUM_NEW3_30},
                               AD_CARD_PACK_PREMIUM,
                               {LEVEL_CARD,             LEVEL_CARD_PACK_30       }
  });
}

constexpr bool IsCardPackLimitedPrism(PaymentCategory category) {
  using enum PaymentCategory;
  return IsOneOf(category, {
                               {LIMITED_PRISM_CARD_PACK_PREMIUM, LIMITED_PRISM_CARD_PACK_PREMIUM_30}
  });
}

constexpr bool IsCardPackPrism(PaymentCategory category) {
  using enum PaymentCategory;
  return IsCardPackLimitedPrism(category) || IsOneOf(category, {
                                                                   {CARD_PACK_PRISM, CARD_PACK_PRISM_30}
  });
}

constexpr bool IsPaymentTypePremiumCardPack(PaymentCategory category) {  // any pack of the above
  return IsCardPackYear(category) || IsCardPackPremium(category) || IsCardPackPrism(category);
}

// --- All of them.

constexpr bool IsPaymentTypeCardPack(PaymentCategory category) {  // any pack, also the card that came for a ticket
  using enum PaymentCategory;
  return IsPaymentTypePremiumCardPack(category) ||
         IsOneOf(category, {
                               CARD_PACK_NORMAL,
                               CARD_PACK_SPECIAL,
                               CARD_PACK_EVENT,
                               CARD_PACK_MATERIAL,
                               SELECT_CARD_SELECTED,
                               {SELECT_ARTIST_CARD_SELECTED, SELECT_GROUP_CARD_SELECTED},
                               {LIMITED_CARD_SELECT,         LIMITED_CARD_SELECT_USE   },
                               CARD_PACK_PRIZM_SPECIAL,
                               {CARD_PACK_1_R,               CARD_PACK_2_R             },
                               LIMITED_THEME_CARD,
                               AD_CARD_PACK_NORMAL,
                               {CARD_PACK_NORMAL_1,          CARD_PACK_NORMAL_3        }
  });
}

constexpr bool IsPaymentTypeCard(PaymentCategory category) {  // any pack or ticket
  using enum PaymentCategory;
  return IsPaymentTypeCardPack(category) || IsOneOf(category, {SELECT_CARD, JUMPUP_TICKET, EVENT_SELECT_CARD});
}

constexpr bool IsCardSelect(PaymentCategory category) {  // lets the player choose a card
  using enum PaymentCategory;
  return IsOneOf(category, {SELECT_CARD, SELECT_CARD_SELECTED, LIMITED_CARD_SELECT, EVENT_SELECT_CARD});
}

constexpr bool IsTicket(PaymentCategory category) {  // counted by the code of its kind, until it is used
  using enum PaymentCategory;
  return IsOneOf(category, {SELECT_CARD, SELECT_ARTIST, SELECT_GROUP, JUMPUP_TICKET});
}
