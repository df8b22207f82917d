/*
 * Sorts payment categories into groups that build on each other: year, premium and prism packs
 * make up the premium packs, these and the listed ones all packs, and those with the tickets all
 * cards. Ranges compare enum values, so the order in the enum matters: a value inserted between
 * two ends joins that group.
 */
#include "store/rules/payment_category.h"

using enum PaymentCategory;

namespace {

// Both ends belong to the range.
bool IsWithin(PaymentCategory category, PaymentCategory first, PaymentCategory last) {
  return first <= category && category <= last;
}

bool IsOneOf(PaymentCategory category, std::initializer_list<PaymentCategory> list) {
  return std::ranges::find(list, category) != list.end();
}

}  // namespace

bool IsCardPackYear(PaymentCategory category) {
  // Two ranges instead of one keep out whatever the enum has between 2018 and 2019.
  return IsWithin(category, CARD_PACK_YEAR_2015, CARD_PACK_YEAR_2018) ||
         IsWithin(category, CARD_PACK_YEAR_2019, CARD_PACK_YEAR_2030);
}

// Limited premium packs and level cards count as premium too.
bool IsCardPackPremium(PaymentCategory category) {
  return IsOneOf(category, {CARD_PACK_PREMIUM, AD_CARD_PACK_PREMIUM}) ||
         IsWithin(category, CARD_PACK_PREMIUM_5, CARD_PACK_PREMIUM_30) ||
         IsWithin(category, CARD_PACK_PREMIUM_NEW1, CARD_PACK_PREMIUM_NEW3_30) || IsCardPacklimitedPremium(category) ||
         IsWithin(category, LEVEL_CARD, LEVEL_CARD_PACK_30);
}

bool IsCardPackPrism(PaymentCategory category) {
  return IsWithin(category, CARD_PACK_PRISM, CARD_PACK_PRISM_30) || IsCardPackLimitedPrism(category);
}

bool IsCardPacklimitedPremium(PaymentCategory category) {
  return IsWithin(category, LIMITED_CARD_PACK_PREMIUM, LIMITED_CARD_PACK_PREMIUM_30);
}

bool IsCardPackLimitedPrism(PaymentCategory category) {
  return IsWithin(category, LIMITED_PRISM_CARD_PACK_PREMIUM, LIMITED_PRISM_CARD_PACK_PREMIUM_30);
}

// PurchaseTracking also picks the reported currency by this, so a category added to one of the
// three groups is then reported as paid in diamonds.
bool IsPaymentTypePremiumCardPack(PaymentCategory category) {
  return IsCardPackYear(category) || IsCardPackPremium(category) || IsCardPackPrism(category);
}

bool IsPaymentTypeCardPack(PaymentCategory category) {
  return IsPaymentTypePremiumCardPack(category) ||
         IsOneOf(category,
                 {CARD_PACK_NORMAL, CARD_PACK_SPECIAL, CARD_PACK_EVENT, CARD_PACK_MATERIAL, SELECT_CARD_SELECTED,
                  SELECT_ARTIST_CARD_SELECTED, SELECT_GROUP_CARD_SELECTED, LIMITED_CARD_SELECT, LIMITED_CARD_SELECT_USE,
                  CARD_PACK_PRIZM_SPECIAL, CARD_PACK_1_R, CARD_PACK_2_R, LIMITED_THEME_CARD, AD_CARD_PACK_NORMAL,
                  CARD_PACK_NORMAL_1, CARD_PACK_NORMAL_2, CARD_PACK_NORMAL_3});
}

bool IsPaymentTypeCard(PaymentCategory category) {
  return IsPaymentTypeCardPack(category) || IsOneOf(category, {SELECT_CARD, JUMPUP_TICKET, EVENT_SELECT_CARD});
}

// Cuts across the groups above: SELECT_CARD_SELECTED and LIMITED_CARD_SELECT are packs as well,
// SELECT_CARD and EVENT_SELECT_CARD are not.
bool IsCardSelect(PaymentCategory category) {
  return IsOneOf(category, {SELECT_CARD, SELECT_CARD_SELECTED, LIMITED_CARD_SELECT, EVENT_SELECT_CARD});
}
