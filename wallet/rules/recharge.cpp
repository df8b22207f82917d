#include "wallet/rules/recharge.h"

namespace {

// A record may hold any time: what doesn't fit wraps around.
int64_t Minus(int64_t a, int64_t b) { return int64_t(uint64_t(a) - uint64_t(b)); }

}  // namespace

int64_t UntilNextCharge(const Headphones& held, const RechargeRule& rule, int64_t now) {
  return Minus(rule.termMs, Minus(now, held.lastCharge));
}

Headphones Recharged(Headphones held, const RechargeRule& rule, int64_t now) {
  int64_t missing = rule.limit - held.Total();
  if (missing <= 0 || UntilNextCharge(held, rule, now) > 0) return held;
  int64_t steps = rule.termMs > 0 ? Minus(now, held.lastCharge) / rule.termMs : missing;
  if (steps < missing) {
    held.free += int32_t(steps);
    held.lastCharge += steps * rule.termMs;  // what has gone by of the next term counts
  } else {
    held.free = int32_t(held.free + missing);
    held.lastCharge = now;
  }
  return held;
}
