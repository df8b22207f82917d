/*
 * Compares cards and price with the purse and returns the first lack found.
 */
#include "specialstores/shop/rules/pay_check.h"

#include "net/response_code.h"

int32_t PayCheck(PaymentCash::TYPE currency, int32_t price, int32_t cards, const Purse& purse) {
  constexpr int32_t noRoom = -7010;
  // Three cards with two free places give -7010; without cards, a full inventory doesn't matter.
  if (cards > 0 && purse.freePlaces < cards) return noRoom;
  if (currency == PaymentCash::TYPE::Diamond && purse.diamonds < price) return ResponseCode::TOO_FEW_DIAMONDS;
  if (currency == PaymentCash::TYPE::RhythmPoint && purse.rhythmPoints < price)
    return ResponseCode::TOO_FEW_RHYTHM_POINTS;
  if (currency == PaymentCash::TYPE::QuarvCoin && purse.coins < price) return ResponseCode::TOO_FEW_COINS;
  return ResponseCode::OK;
}
