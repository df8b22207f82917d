#pragma once
#include "engine/std.h"

// What follows the answer to a stored account that signed in by itself.
enum class AutoLoginEnd {
  Enter,            // the lobby
  RecoverPurchase,  // an unfinished purchase couldn't be settled
  NewGuest,         // the server knows the account, but it has no player
  ForgetAccount,    // the player chooses anew
  Restart           // the account stays: nothing was wrong with it
};

// `isOnlyHere`: the title's choice has no way back to the account, as to a guest's, whose secret exists on this device
// alone. Only the server's own word ends such a one, and no lost answer.
AutoLoginEnd AfterAutoLogin(int32_t result, bool isOnlyHere);
