#pragma once
#include "foundation/record.h"
#include "ui/json_request.h"

// The requests to the maker's account service, which stands beside the game server. They only ask: every answer is
// handed over as it came, once, and QuarvAccountControl reads it. Passwords and tokens travel in them, so nobody logs
// their bodies or queries.
class QuarvAccount {
 public:
  enum class URL_TYPE : int32_t {
    CREATE_ACCOUNT,
    ACCOUNT_STATE_CHECK,
    INSERT_INFO,
    VERIFY_EMAIL,
    VERIFY_REFRESH_EMAIL,
    LOGIN,
    REFRESH_TOKEN,
    UPDATE_INFO,
    GET_INFO,
    FIND_EMAIL,
    FIND_PASSWORD,
  };
  enum class GRANT_TYPE : int32_t { password, refresh_token, access_token };
  struct ResponseCode;
  using Callback = std::function<void(const EngineExtension::ResponseData&)>;

  // isDevUrl: at the developers' address, which has accounts of its own.
  static void CreateAccount(const std::string& id, const std::string& pw, const std::string& packageName, bool isDevUrl,
                            Callback);
  static void AccountStateCheck(const std::string& id, const std::string& pw, bool isDevUrl, Callback);
  static void InsertInfo(const std::string& id, const std::string& pw, const std::string& email,
                         const std::string& year, int32_t gender, bool isReceiveMail, const std::string& region,
                         bool isDevUrl, Callback);
  static void CertificateEmailCode(const std::string& email, const std::string& code, bool isDevUrl, Callback);
  static void RefreshCertificateEmailCode(const std::string& id, const std::string& pw, const std::string& region,
                                          bool isDevUrl, Callback);
  static void Login(const std::string& id, const std::string& pw, bool isDevUrl, Callback);
  static void RefreshToken(const std::string& refreshToken, bool isDevUrl, Callback);
  static void UpdateInfo(const std::string& accessToken, const std::string& birth, int32_t gender, bool isMailing,
                         bool isDevUrl, Callback);
  static void GetInfo(const std::string& accessToken, bool isDevUrl, Callback);
  static void FindID(const std::string& email, const std::string& region, bool isDevUrl, Callback);
  static void FindPassword(const std::string& email, const std::string& region, bool isDevUrl, Callback);

  static std::string GetQuarvAccountUrl(URL_TYPE, bool isDevUrl);  // {0}, {1}: filled in by the request
  static std::string MyGamePageUrl(bool isDevUrl);                 // {0}: token, {1}: app, {2}: device, {3}: region
};

// What "code" says in an answer.
struct QuarvAccount::ResponseCode {
  static constexpr int64_t OK = 200;
  static constexpr int64_t UNKNOWN = -100;
  static constexpr int64_t INVALID_ID_FORMAT = -101;
  static constexpr int64_t INVALID_PASSWORD_FORMAT = -102;
  static constexpr int64_t INVALID_EMAIL_FORMAT = -103;
  static constexpr int64_t ID_ALREADY_EXISTS = -104;
  static constexpr int64_t EMAIL_ALREADY_EXISTS = -105;
  static constexpr int64_t ID_OR_PASSWORD_IS_INCORRECT = -106;
  static constexpr int64_t IS_NOT_IN_THE_PROCESS_OF_SIGN_IN = -107;
  static constexpr int64_t EMAIL_COULD_NOT_BE_SENT = -108;
  static constexpr int64_t VERIFICATION_CODE_IS_INVALID = -109;
  static constexpr int64_t ACCOUNT_REGISTRATION_FAILED_EMAIL = -110;
  static constexpr int64_t ACCOUNT_REGISTRATION_FAILED_NOT_MATCHED_CLIENT = -111;
  static constexpr int64_t LOGIN_FAILED_NOT_FOUND_ACCOUNT = -112;
  static constexpr int64_t LOGIN_FAILED_NOT_VERIFY_EMAIL = -113;
  static constexpr int64_t ACCESS_TOKEN_EXPIRED = -114;
  static constexpr int64_t REFRESH_TOKEN_EXPIRED = -115;
  static constexpr int64_t TOKEN_VERITY_FAILED = -116;
  static constexpr int64_t LOGIN_FAILED_NOT_FOUND_EMAIL = -117;
  static constexpr int64_t UNSIGNED_ID = -119;
  static constexpr int64_t SIGNED_ACCOUNT = -120;
  static constexpr int64_t VERIFY_CODE_EXPIRED = -121;
  static constexpr int64_t DB_ERROR = -200;
  static constexpr int64_t PARAMETER_ERROR = -300;
  static constexpr int64_t INVALID_REQUEST = -400;
  static constexpr int64_t INVALID_CLIENT = -401;
  static constexpr int64_t INVALID_GRANT = -402;
  static constexpr int64_t UNAUTHORIZED_CLIENT = -403;
  static constexpr int64_t UNSUPPORTED_GRANT_TYPE = -404;
  static constexpr int64_t INVALID_SCOPE = -405;
  static constexpr int64_t INVALID_AUTHORIZATION = -406;
};

// --- What the answers hold besides.

struct TokenInfo {
  std::string access_token, token_type, refresh_token;
  int64_t expires_in = 0;  // seconds that the access token lasts
  static const JsonFields& Fields();
};
struct QuarvAccountLoginEntity {
  TokenInfo info;
  static const JsonFields& Fields();
};

struct QuarvAccountInfo {
  std::string id, user_id, email, birth_year;
  int32_t gender = 0;
  bool mailing = false;       // wants news by e-mail
  bool is_linked = false;     // to a player of this game
  int32_t enable_reward = 0;  // 1: the gift for linking waits
  static const JsonFields& Fields();
};
struct QuarvAccountInfoEntity {
  QuarvAccountInfo info;
  static const JsonFields& Fields();
};
