#pragma once
#include "login/sns_login_result.h"

// Signing in with Apple. It is switched off: every sign-in fails at once.
class AppleLoginControl {
 public:
  using Callback = std::function<void(SNSLoginResult)>;

  static void Open(bool isAutoLogin, Callback);
  static void Close(bool isDeleteLocalID);
  static void GetAuthorizationCode(std::function<void(std::string code)>);  // empty: there is none
};
