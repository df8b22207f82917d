#include "login/apple_login_control.h"

void AppleLoginControl::Open(bool, Callback done) {
  SNSLoginResult failed(SNSLoginResult::LoginType::APPLE);
  failed.appleResult->error = "Disable APPLE SIGNIN";
  done(failed);
}
void AppleLoginControl::Close(bool) {}
void AppleLoginControl::GetAuthorizationCode(std::function<void(std::string)> done) { done(""); }
