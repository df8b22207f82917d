#pragma once
#include "engine/std.h"

// Headphones come back with time: one each `termMs`, until there are `limit` of them. Those that were bought or given
// may be more; then none come back until the player has spent enough. Both numbers stand in wallet/user_wallet.h, what
// a play of the league costs in stage/rules/league_fee.h.

struct RechargeRule {
  int64_t termMs;
  int32_t limit;
};

struct Headphones {
  int32_t paid = 0, free = 0;
  int64_t lastCharge = 0;  // server's milliseconds

  int64_t Total() const { return int64_t(paid) + free; }
  bool operator==(const Headphones&) const = default;
};

int64_t UntilNextCharge(const Headphones&, const RechargeRule&, int64_t now);  // milliseconds; 0 or less: it is due
Headphones Recharged(Headphones, const RechargeRule&, int64_t now);
