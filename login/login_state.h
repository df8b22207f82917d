#pragma once
#include "login/login_control.h"

// What the files of LoginControl share; nobody else looks at it. A restart of the game empties it.
struct LoginState {
  bool isOpened = false;
  bool isCreatedNow = false, isAutoLogin = false, resetCard = false;
  DateTime createdAt;
  std::optional<ProvideList> rewards;                 // that came since the sign-in began; shown after it
  std::vector<LoginControl::Answer> waitingForToken;  // requests whose game token has expired
};
extern LoginState loginState;

std::string_view NameOf(SNSPlatformType);  // in reports: "google"; "guest" for none, empty for an unknown one
