#include "wallet/mail/rules/attachment_name.h"

AttachmentText TextOfAttachment(PaymentCategory category) {
  using enum AttachmentText::Filling;
  using enum PaymentCategory;
  switch (category) {
    case DIAMOND:
    case FREE_DIAMOND:
      return {Quantity, 300};
    case FREE_RHYTHM_POINT:
      return {Quantity, 301};
    case HEADPHONE:
    case FREE_HEADPHONE:
      return {Quantity, 302};
    case QUARVCOIN:
    case FREE_QUARVCOIN:
      return {Quantity, 303};
    case CARD_PACK_PREMIUM_5:
    case CARD_PACK_PREMIUM_NEW1_5:
    case CARD_PACK_PREMIUM_NEW2_5:
    case CARD_PACK_PREMIUM_NEW3_5:
    case LEVEL_CARD_PACK_5:
      return {Plain, 305};
    case CARD_PACK_PREMIUM_10:
    case CARD_PACK_PREMIUM_NEW1_10:
    case CARD_PACK_PREMIUM_NEW2_10:
    case CARD_PACK_PREMIUM_NEW3_10:
    case LEVEL_CARD_PACK_10:
      return {Plain, 306};
    case CARD_PACK_PREMIUM_30:
    case CARD_PACK_PREMIUM_NEW1_30:
    case CARD_PACK_PREMIUM_NEW2_30:
    case CARD_PACK_PREMIUM_NEW3_30:
    case LEVEL_CARD_PACK_30:
      return {Plain, 307};
    case CARD_PACK_NORMAL:
    case CARD_PACK_NORMAL_1:
    case CARD_PACK_NORMAL_2:
    case CARD_PACK_NORMAL_3:
      return {Quantity, 308};
    case CARD_PACK_PRISM:
    case CARD_PACK_PRISM_5:
    case CARD_PACK_PRISM_10:
    case CARD_PACK_PRISM_30:
      return {Quantity, 309};
    case CARD_PACK_SPECIAL:
    case CARD_PACK_1_R:
    case CARD_PACK_2_R:
    case LIMITED_THEME_CARD:
    case LEVEL_CARD:
      return {SubAndQuantity, 310};
    case CARD_PACK_PRIZM_SPECIAL:
      return {SubAndQuantity, 311};
    case CARD_PACK_MATERIAL:
      return {Quantity, 312};
    case SELECT_CARD:
    case SELECT_CARD_SELECTED:
      return {SubAndQuantity, 313};
    case SELECT_ARTIST:
    case SELECT_ARTIST_CARD_SELECTED:
      return {SubAndQuantity, 314};
    case SELECT_GROUP:
    case SELECT_GROUP_CARD_SELECTED:
      return {SubAndQuantity, 315};
    case THEME_CHANGER:
      return {Quantity, 316};
    case CARD_PACK_PREMIUM:
    case CARD_PACK_PREMIUM_NEW1:
    case CARD_PACK_PREMIUM_NEW2:
    case CARD_PACK_PREMIUM_NEW3:
      return {Quantity, 317};
    case LIVE_THEME_CARD:
      return {Quantity, 320};
    case MYLOBBY_BG:
      return {Quantity, 321};
    case SOUND:
      return {Quantity, 322};
    case VIDEO:
      return {Quantity, 323};
    case EVENT_SELECT_CARD:
      return {SubAndQuantity, 324};
    case LIMITED_CARD_PACK_PREMIUM:
      return {Plain, 325};
    case LIMITED_CARD_PACK_PREMIUM_5:
      return {Plain, 326};
    case LIMITED_CARD_PACK_PREMIUM_10:
      return {Plain, 327};
    case LIMITED_CARD_PACK_PREMIUM_30:
      return {Plain, 328};
    case LIMITED_PRISM_CARD_PACK_PREMIUM:
      return {Plain, 329};
    case LIMITED_PRISM_CARD_PACK_PREMIUM_5:
      return {Plain, 330};
    case LIMITED_PRISM_CARD_PACK_PREMIUM_10:
      return {Plain, 331};
    case LIMITED_PRISM_CARD_PACK_PREMIUM_30:
      return {Plain, 332};
    default:
      return {};
  }
}

int32_t GradeIndexOf(std::string_view letter) {
  constexpr std::string_view grades[] = {"R", "S", "A", "B"};
  return int32_t(std::ranges::find(grades, letter) - std::begin(grades));
}
