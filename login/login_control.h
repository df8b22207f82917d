#pragma once
#include "net/enums.h"

// The account that this device signs in with.
class LoginControl {
 public:
  static AuthProvider Provider();
  static std::string AccountCode();                         // empty: there is no account yet
  static void ClearAccount(bool isDeleteQuarvAccountData);  // forgets it
};
