#pragma once
#include "engine/std.h"

// Asks for name and password: of members, whom it signs in, or of the maker's accounts.
class LoginAssist {
 public:
  using CompleteCallback = std::function<void(bool isOk, std::string id, std::string password)>;

  static void OpenLogin(bool isQuarvAccount, CompleteCallback);  // gives neither name nor password
  static void OpenQuarvAccountLogin(CompleteCallback);

  static void OpenIapRecoveryFaieldPopup(std::function<void(bool isOk)>, bool showCancelButton);
};
