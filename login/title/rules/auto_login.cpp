/*
 * Turns the server's result code for a stored account into what the title does next.
 */
#include "login/title/rules/auto_login.h"

#include "net/response_code.h"

AutoLoginEnd AfterAutoLogin(int32_t result, bool isOnlyHere) {
  using namespace ResponseCode;
  switch (result) {
    case OK:
      return AutoLoginEnd::Enter;
    case IapExcept:
      return AutoLoginEnd::RecoverPurchase;
    case NOT_EXIST_USER:
      return AutoLoginEnd::NewGuest;
    case NOT_EXIST_AUTH_INFO:
    case AUTH_PROVIDER_FAIL:
    case INVALID_EMAIL_EXPRESSION:
      return AutoLoginEnd::ForgetAccount;
    default:
      // Codes not named above say nothing about the account itself, so one that couldn't be
      // reached again is kept.
      return isOnlyHere ? AutoLoginEnd::Restart : AutoLoginEnd::ForgetAccount;
  }
}
