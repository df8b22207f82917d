#pragma once
#include "login/sns_login_result.h"

// Leads through the maker's account: signing in with one, a new one, and moving the present player onto it.
class QuarvAccountAssist {
 public:
  enum class STATE : int32_t {  // its pages
    INVALID = -1,
    SELECT_LOGIN_TYPE,
    CONVERSION_QUARV_ACCOUNT,
    NOTICE,
    EMAIL_RECEIVED_CHECK,
    CREATE_ID_PW,
    INPUT_EMAIL,
    CERTIFICATE
  };
  enum class RESULT_STATE : int32_t { SUCCESS, FAILED };
  struct PopupResult {
    RESULT_STATE state = RESULT_STATE::FAILED;
    std::optional<SNSLoginResult> snsLoginResult{};
    bool HasQuarvAccountData() const { return snsLoginResult && snsLoginResult->HasQuarvAccountData(); }
  };

  static void Open(STATE startState, bool isNeedConversion, bool isInLobby, std::function<void(PopupResult)>);
};
