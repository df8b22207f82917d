#pragma once
#include "login/sns_login_result.h"

// Signing in with Google.
class GoogleSignInControl {
 public:
  using Callback = std::function<void(SNSLoginResult)>;

  static void OnSignIn(Callback);
  static void OnSignInSilently(Callback);  // without a question, with the account that was used before
  static void OnSignOut();
  static bool IsOpened();  // its page is shown just now

  static bool ForceRefresh();  // asks for a new token, not one from the kit's cache
  static void SetForceRefresh(bool);
};
