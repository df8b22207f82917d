/*
 * Sorts what a purchase check ends with into the few outcomes that the game tells apart. The
 * functions are plain tables without state: one leads from a response code to a ZVP::Response,
 * another from a ZVP::ResultState to an IAP_RESULT.
 */
#include "store/payment/rules/check_answer.h"

#include "net/response_code.h"

bool IsAnswered(int32_t code) {
  using namespace ResponseCode;
  constexpr int32_t turnedAway[] = {RETRY,           MAINTENANCE,       ASSET_UPDATED,        CLIENT_UPDATED,
                                    DUPLICATE_LOGIN, LOGIN_RESTRICTION, LOGIN_RESTRICTION_ETC};
  // -30,000 itself still counts as an answer; -30,001 doesn't, nor does a code in the list.
  return code >= -30'000 && std::ranges::find(turnedAway, code) == std::end(turnedAway);
}

ZVP::Response IAP_ParseCheckCode(int32_t code, bool forceFinish) {
  using enum ZVP::Response;
  if (code >= 0) return Success;
  switch (code) {
    case -6030:
    case -6027:
    case -6026:
    case -6025:
    case -6024:
    case -6023:
    case -6019:
      return InvalidPurchaseExcept;
    case -6011:
      return ZVP::Response::ExceededNumberOfPurchases;
    case -6009:
      return DuplicateExcept;
    default:
      // A negative code without a case, such as -6010, passes for a network error; with
      // forceFinish it ends as an invalid purchase instead.
      return forceFinish ? InvalidPurchaseExcept : NetworkExcept;
  }
}

IAP_RESULT IAP_ParseResultValue(ZVP::ResultState state) {
  using enum ZVP::ResultState;
  switch (state) {
    case Success:
      return IAP_RESULT::Ok;
    case Canceled:
      return IAP_RESULT::Cancel;
    case Fail_ReceiptDecodeError:
    case Fail_GameServer_Duplicated:
      return IAP_RESULT::AlreadyReceived;
    case Fail_GameServer_NetworkExcept:
      return IAP_RESULT::NetworkExcept;
    case Fail_GameServer_InvalidPurchaseExcept:
      return IAP_RESULT::InvalidPurchaseExcept;
    case Fail_GameServer_ExceededNumberOfPurchases:
      return IAP_RESULT::ExceededNumberOfPurchases;
    default:
      return IAP_RESULT::Except;
  }
}
