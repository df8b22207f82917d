#include "wallet/rewards/rules/card_pack_look.h"

#include "net/payment_category.h"

namespace {

using Looks = std::array<CardPackLook, 4>;  // of 1, 5, 10 and 30 cards

CardPackLook ByQuantity(const Looks& looks, int32_t quantity, CardPackLook otherwise) {
  constexpr int32_t quantities[] = {1, 5, 10, 30};
  auto found = std::ranges::find(quantities, quantity);
  return found == std::end(quantities) ? std::move(otherwise) : looks[size_t(found - std::begin(quantities))];
}

}  // namespace

CardPackLook LookOfNormalPack(int32_t quantity) {
  static const Looks looks{
      {{1200, "Normal1"}, {800, "Normal5"}, {801, "Normal10"}, {802, "Normal30"}}
  };
  return ByQuantity(looks, quantity, {1200, "Normal"});
}

CardPackLook LookOfPremiumPack(PaymentCategory category, int32_t quantity) {
  static const Looks usual{
      {{1201, "Premium1"}, {803, "Premium5"}, {804, "Premium10"}, {805, "Premium30"}}
  };
  static const Looks limited{
      {{754, "Premium1"}, {755, "Premium5"}, {756, "Premium10"}, {757, "Premium30"}}
  };
  return ByQuantity(IsCardPacklimitedPremium(category) ? limited : usual, quantity, {1201, "Premium"});
}

CardPackLook LookOfPrismPack(PaymentCategory category, int32_t quantity) {
  static const Looks usual{
      {{1202, "Prism1"}, {950, "Prism5"}, {951, "Prism10"}, {952, "Prism30"}}
  };
  static const Looks limited{
      {{758, "LE_Prism_1"}, {759, "LE_Prism_5"}, {760, "LE_Prism_10"}, {761, "LE_Prism_30"}}
  };
  return ByQuantity(IsCardPackLimitedPrism(category) ? limited : usual, quantity, {});
}

CardPackLook LookOfSpecialPack(std::optional<CardGrade> grade) {
  constexpr std::string_view endings[] = {"_C", "_B", "_A", "_S", "_R"};
  bool isKnown = grade && *grade >= CardGrade::C && *grade <= CardGrade::R;
  return {753, fmt::format("Card_1{}", isKnown ? endings[size_t(*grade)] : "")};
}

std::string NameOfYearPack(PaymentCategory category) {
  using enum PaymentCategory;
  switch (category) {
    case CARD_PACK_YEAR_2015:
      return "Year2015";
    case CARD_PACK_YEAR_2016:
      return "Year2016";
    case CARD_PACK_YEAR_2017:
      return "Year2017";
    case CARD_PACK_YEAR_2018:
      return "Year2018";
    case CARD_PACK_YEAR_2019:
      return "Year2019";
    default:
      return "Year2020";
  }
}

CardPackOpening OpeningOfPack(PaymentCategory category) {
  using enum PaymentCategory;
  using enum CardGetPopup::TYPE;
  switch (category) {
    case CARD_PACK_SPECIAL:
    case CARD_PACK_EVENT:
    case SELECT_CARD_SELECTED:
    case SELECT_ARTIST_CARD_SELECTED:
    case SELECT_GROUP_CARD_SELECTED:
    case CARD_PACK_PRIZM_SPECIAL:
    case CARD_PACK_1_R:
    case CARD_PACK_2_R:
    case LIMITED_THEME_CARD:
    case LEVEL_CARD:
      return {One, true};
    case CARD_PACK_NORMAL:
    case CARD_PACK_MATERIAL:
    case LIMITED_CARD_PACK_PREMIUM:
    case LIMITED_CARD_PACK_PREMIUM_5:
    case LIMITED_CARD_PACK_PREMIUM_10:
    case LIMITED_CARD_PACK_PREMIUM_30:
    case AD_CARD_PACK_NORMAL:
    case CARD_PACK_NORMAL_1:
    case CARD_PACK_NORMAL_2:
    case CARD_PACK_NORMAL_3:
      return {Normal};
    default:
      if (IsCardPackPrism(category)) return {Prism};
      return {IsPaymentTypePremiumCardPack(category) ? Premium : One};
  }
}
