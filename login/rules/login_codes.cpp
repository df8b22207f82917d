#include "login/rules/login_codes.h"

#include "net/response_code.h"

namespace {

enum Refusal : int32_t {
  UNKNOWN_SNS_CHANNEL_TYPE = -3100,
  GOOGLE_ID_TOKEN_VERIFY_FAIL = -3101,
  GOOGLE_INVALID_ID_TOKEN = -3102,
  GOOGLE_ID_TOKEN_EXPIRED = -3103,
  FACEBOOK_INPUT_TOKEN_VERIFT_FAIL = -3105,
  FACEBOOK_INPUT_TOKEN_EXPIRED = -3106,
  FACEBOOK_RESPONSE_ERROR = -3107,
  QUARV_SSO_TOKEN_VERIFY_FAIL = -3118,
  QUARV_SSO_TOKEN_EXPIRED = -3119,
  QUARV_SSO_RESPONSE_ERROR = -3120,
};

}  // namespace

AfterRefusal AfterLogin(int32_t code) {
  switch (code) {
    case ResponseCode::NOT_EXIST_USER:
      return AfterRefusal::NoPlayer;
    case ResponseCode::NOT_EXIST_AUTH_INFO:
    case ResponseCode::INVALID_EMAIL_EXPRESSION:
      return AfterRefusal::NoAccount;
  }
  return AfterRefusal::Finish;
}

AfterRefusal AfterLoginSNS(int32_t code) {
  if (code <= ResponseCode::APPLE_ID_TOKEN_EXPIRED && code >= ResponseCode::APPLE_ID_INVALID_SCOPE)
    return AfterRefusal::AppleAgain;
  switch (code) {
    case UNKNOWN_SNS_CHANNEL_TYPE:
    case GOOGLE_ID_TOKEN_VERIFY_FAIL:
    case GOOGLE_INVALID_ID_TOKEN:
    case FACEBOOK_INPUT_TOKEN_VERIFT_FAIL:
      return AfterRefusal::NoAccount;
    case GOOGLE_ID_TOKEN_EXPIRED:
      return AfterRefusal::GoogleAgain;
    case FACEBOOK_INPUT_TOKEN_EXPIRED:
    case FACEBOOK_RESPONSE_ERROR:
      return AfterRefusal::FacebookAgain;
    case QUARV_SSO_TOKEN_VERIFY_FAIL:
    case QUARV_SSO_TOKEN_EXPIRED:
      return AfterRefusal::MakersRenewal;
    case QUARV_SSO_RESPONSE_ERROR:
      return AfterRefusal::MakersFailed;
  }
  return AfterRefusal::Finish;
}
