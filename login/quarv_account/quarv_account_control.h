#pragma once
#include "login/sns_login_result.h"

// The maker's account service: one account for all games of the maker.
class QuarvAccountControl {
 public:
  struct Info {  // of an account
    std::string id, user_id, email, birth_year;
    int32_t gender = 0;  // 0: none, 1: man, 2: woman
    bool mailing = false, is_linked = false;
    int32_t enable_reward = 0;  // 1: the gift for linking waits
  };

  // --- What the service knows of whoever holds this token. It may renew the token on the way: then the account secret
  // is another one afterwards (LoginControl::LoginAccessToken).
  static void GetInfo(std::string accessToken, std::function<void(bool isOk, std::optional<Info>)>);
  static void RefreshAccessToken(bool isNotice, std::function<void(bool isOk)>);  // isNotice: tells why it failed

  // --- The account that this device signed in with.
  static void DeleteQuarvAccountData();  // forgets it; the game's account stays
  static std::string GetToken();         // empty: none
  static std::string GetEmail();
  static std::string GetUserID();
  static bool GetMailing();
  static bool GetIsLinked();
  static bool GetEnableReward();  // the gift for linking waits
  static void SetEnableReward(bool);
  static void RequestQuarvAccountReward(std::function<void(bool isOk)>);

  // --- What the game offers.
  static inline bool IsEnableQuarvAccount = true;           // joining
  static inline bool IsQuarvAccountJoinEventPopup = false;  // its advertisement
  static inline bool IsViewJoinEvent = false;               // which the lobby may show once
};
