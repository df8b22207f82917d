#pragma once
#include "store/payment/zvp.h"

// The price as the device's store writes it, taken apart: "$0.99" is "$" and "0.99".
ZVP::PriceInfo ToPriceInfo(const IPurchaseKit::Product&, double localPrice);
