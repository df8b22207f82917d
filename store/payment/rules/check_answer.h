#pragma once
#include "app/records/purchase.h"
#include "store/payment/zvp.h"

// What the server's answer to a receipt means.

// Refusals are answers, too: they end the purchase. These codes say that nobody has looked at the receipt.
bool IsAnswered(int32_t responseCode);
// forceFinish: what we don't know counts as an invalid purchase.
ZVP::Response IAP_ParseCheckCode(int32_t responseCode, bool forceFinish);

IAP_RESULT IAP_ParseResultValue(ZVP::ResultState);
