#pragma once
#include "login/sign_in_kits.h"

struct SNSLoginRecords {  // what each platform tells
  struct Google {
    bool isSuccess = false, isUserCancel = false;
    std::string email, idToken;
  };
  struct Facebook {
    bool isSuccess = false, isCancel = false;
    std::string id, name, email, accessToken;
    const std::string& GetAccount() const { return email.empty() ? id : email; }
  };
  struct Apple {
    bool isSuccess = false;
    std::string userId;
    std::optional<AppleIdCredential> appleIdCredential;
    std::optional<ApplePasswordCredential> passwordCredential;
    std::string error;
    std::string accountCode, accessToken;  // from the game server

    std::string GetAuthorizationCode() const;  // empty: there is none
    std::string GetIdentityToken() const;
    void SetCodeNToken(std::string code, std::string token);
    bool HasLoginInfo() const { return !accountCode.empty() && !accessToken.empty(); }
  };
  struct QuarvAccount {  // the maker's
    bool isSuccess = false;
    bool isNeedEmailVerify = false, isIncorrectIDorPassword = false;  // why not
    bool isRestartSystem = false;  // the player goes on with the data of that account
    bool isCreateAccount = false;  // it is new
    std::string token, id, user_id, email, birth_year;
    int32_t gender = 0;
    bool mailing = false, is_linked = false;
    int32_t enable_reward = 0;  // 1: the gift for linking waits
  };
};

// How a sign-in at an outside platform ended. Only the record of that platform is there.
struct SNSLoginResult : SNSLoginRecords {
  enum class LoginType : int32_t { GOOGLE, FACEBOOK, APPLE, QUARV_ACCOUNT };

  LoginType currentLoginType;
  std::optional<Google> googleResult;
  std::optional<Facebook> facebookResult;
  std::optional<Apple> appleResult;
  std::optional<QuarvAccount> quarvResult;

  explicit SNSLoginResult(LoginType);
  bool HasQuarvAccountData() const { return quarvResult.has_value(); }
};
