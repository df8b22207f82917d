#pragma once
#include "login/sns_login_result.h"

// Signing in with Facebook.
class FacebookControl {
 public:
  using Callback = std::function<void(SNSLoginResult)>;

  static void OnSignIn(Callback, bool forceRefresh = false);
  static void OnSignOut();
  static bool IsOpened();  // its page is shown just now
  static bool IsSignIn();
  static std::string GetUserUniqueID();  // of whoever is signed in there; empty: nobody
  // What a player is known by here: also when the profile couldn't be read, since an empty account means "none".
  static std::string AccountOf(const SNSLoginResult::Facebook&);
};
