#include "wallet/rewards/providable_item_control.h"

#include "net/key_vault.h"

namespace ProvidableItemControl::ProvidableCash {

namespace {

using CashType = PaymentCash::TYPE;

struct Cash {
  CashType type = CashType::NONE;
  PaymentCategory category = PaymentCategory::NONE;
};

Cash CashOf(int32_t code) {
  switch (code) {
    case DIAMOND:
      return {CashType::Diamond, PaymentCategory::DIAMOND};
    case FREE_DIAMOND:
      return {CashType::Diamond, PaymentCategory::FREE_DIAMOND};
    case RHYTHM_POINT:
      return {CashType::RhythmPoint, PaymentCategory::RHYTHM_POINT};
    case FREE_RHYTHM_POINT:
      return {CashType::RhythmPoint, PaymentCategory::FREE_RHYTHM_POINT};
    case HEADPHONE:
      return {CashType::Headphone, PaymentCategory::HEADPHONE};
    case FREE_HEADPHONE:
      return {CashType::Headphone, PaymentCategory::FREE_HEADPHONE};
    case MIC:
    case FREE_MIC:
      return {CashType::Mic};  // nobody is paid in these two any more
    case ARENACOIN:
    case FREE_ARENACOIN:
      return {CashType::ArenaCoin};
    case NONE:
    case ARTIST_PACK_FREE:
      return {};
  }
  auto& coins = KeyVault::ProvidableItemCashQuarvCoinInfo();
  if (code == coins.quarvCoin) return {CashType::QuarvCoin, PaymentCategory::QUARVCOIN};
  if (code == coins.freeQuarvCoin) return {CashType::QuarvCoin, PaymentCategory::FREE_QUARVCOIN};
  return {};
}

}  // namespace

PaymentCash::TYPE GetProvidableCashType(int32_t code) { return CashOf(code).type; }
PaymentCategory GetChangePaymentType(int32_t code) { return CashOf(code).category; }

}  // namespace ProvidableItemControl::ProvidableCash
