#pragma once
#include "net/enums.h"

// A new player chooses a nickname and gets an account, that of an outside platform with its token.
class CreateUserAssist {
 public:
  using CompleteCallback = std::function<void(bool isOk)>;
  static void Open(CompleteCallback, AuthProvider, SNSPlatformType, std::string idToken = "");
  static void Close();  // without an answer
};
