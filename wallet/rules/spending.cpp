#include "wallet/rules/spending.h"

void CalcDecrease(int32_t& amount, int32_t& free, int32_t& paid) {
  for (auto part : {&paid, &free}) {
    if (*part <= 0) continue;
    int32_t taken = std::min(*part, amount);
    *part -= taken;
    amount -= taken;
  }
}
