#pragma once
#include "login/sns_login_result.h"

// Signing in with Apple. It is switched off: every sign-in fails at once.
class AppleLoginControl {
 public:
  using Callback = std::function<void(SNSLoginResult)>;

  static void Open(bool isAutoLogin, Callback);
  static void Close(bool isDeleteLocalID);
  static void GetAuthorizationCode(std::function<void(std::string code)>);  // empty: there is none

  // --- What waits for the day when it is switched on. Without a kit these fail.
  static void OpenWith(Shared<IAppleKit>);
  static bool IsOpened();
  static void SignInAgain(Callback);  // as whoever signed in last; asks only if the service no longer knows them
  static void SignIn(Callback);
  static Task ListenForRevocation();  // the player may take back there what the game was allowed
  static void Update();               // once a frame: brings the kit's answers
};
