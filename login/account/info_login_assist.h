#pragma once
#include "engine/std.h"

// What the player's account may be linked to, or is.
enum class ACCOUNT_TYPE : int32_t { RegularQuarvAccount, RegularGoogle, RegularFacebook, RegularApple };

// A guest chooses what to link it to.
class InfoLoginAssist {
 public:
  static void Open(std::function<void(bool isOk, ACCOUNT_TYPE)>, bool isSign);
};

// Shows what it is linked to, and asks whether to sign out.
class InfoLogoutAssist {
 public:
  static void Open(std::function<void(bool isOk, ACCOUNT_TYPE)>);
};
