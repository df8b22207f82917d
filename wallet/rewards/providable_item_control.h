#pragma once
#include "net/enums.h"
#include "wallet/currencies.h"

// Tables name what a product costs or gives by providable item codes. Which currency is it?
namespace ProvidableItemControl::ProvidableCash {

enum ProvidableItem_Cash : int32_t {  // the maker's coin has codes of its own, from the key vault
  DIAMOND = 1,
  FREE_DIAMOND,
  RHYTHM_POINT,
  FREE_RHYTHM_POINT,
  HEADPHONE,
  FREE_HEADPHONE,
  MIC = 15,
  FREE_MIC,
  ARENACOIN,
  FREE_ARENACOIN,
  NONE,
};
inline constexpr int32_t ARTIST_PACK_FREE = -91;

PaymentCash::TYPE GetProvidableCashType(int32_t code);  // for icons and texts
PaymentCategory GetChangePaymentType(int32_t code);     // as it is paid; NONE for what is no currency of today

}  // namespace ProvidableItemControl::ProvidableCash
