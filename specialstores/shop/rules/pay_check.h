#pragma once
#include "wallet/currencies.h"

// What the player has to pay with, and to put cards into.
struct Purse {
  int32_t diamonds = 0, rhythmPoints = 0, coins = 0;
  int32_t freePlaces = 0;  // of the card inventory
};

// 1000, or the server's code of what is missing: TOO_FEW_DIAMONDS and its like, or -7010 for places. A lack of
// places is told first.
int32_t PayCheck(PaymentCash::TYPE, int32_t price, int32_t cards, const Purse&);
