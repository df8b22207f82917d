#pragma once
#include <cstdint>

// What a material costs in rhythm points. `priceRate` is the discount of an event, in percent; exactly 1 means that
// there is none. The server reckons alike.
inline int32_t EnhancementPrice(int32_t price, double priceRate) {
  double discount = priceRate == 1 ? 0 : priceRate * 0.01;
  return int32_t(price - discount * price);
}
