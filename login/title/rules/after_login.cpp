/*
 * Maps the result code of an automatic login to the next step: six named codes decide by
 * themselves, while any other restarts for a guest and forgets another account.
 */
#include "login/title/rules/after_login.h"

#include "net/response_code.h"

AfterLogin AfterAutoLogin(int32_t result, bool isGuest) {
  using namespace ResponseCode;
  switch (result) {
    case OK:
      return AfterLogin::Enter;
    case IapExcept:
      return AfterLogin::RecoverPurchase;
    case NOT_EXIST_USER:
      return AfterLogin::NewGuest;
    case NOT_EXIST_AUTH_INFO:
    case AUTH_PROVIDER_FAIL:
    case INVALID_EMAIL_EXPRESSION:
      return AfterLogin::ForgetAccount;
    default:
      return isGuest ? AfterLogin::Restart : AfterLogin::ForgetAccount;
  }
}
