#pragma once
#include "login/quarv_account/quarv_account.h"
#include "login/sns_login_result.h"

// The maker's account service: one account for all games of the maker. Failures are told to the player here, except
// where `isNotice` is false; callers only hear how it ended, once each. When the service no longer knows the account by
// which this device plays, the game begins anew, and nobody hears anything.
class QuarvAccountControl {
 public:
  using Info = QuarvAccountInfo;
  using Answer = std::function<void(bool isOk)>;
  using LoginAnswer = std::function<void(SNSLoginResult)>;  // with a record of the maker's account

  // --- A new account: id and password, then the address, then the code that was mailed to it.
  static void CreateAccount(std::string id, std::string pw, std::string packageName, Answer);
  static void InsertInfo(std::string id, std::string pw, std::string email, bool isMailing, std::string region, Answer);
  static void CertificateEmailCode(std::string email, std::string code, Answer);
  static void RefreshCertificateEmailCode(std::string id, std::string pw, std::string region, Answer);  // mails another
  // How far it is. 0: no address yet; 1: not confirmed, and what the service knows is here now; 2: complete; -1:
  // failed.
  static void AccountStateCheck(std::string id, std::string pw, std::function<void(bool isOk, int32_t step)>);

  // --- Signing in. isSimple: only for the token; nothing is stored, and this device goes on as it was.
  static void Login(std::string id, std::string pw, bool isSimple, bool isNotice, LoginAnswer);
  static void RefreshAccessToken(bool isNotice, Answer);
  // For what goes to the game server with the token by which this device plays: when that had ended, it is renewed, and
  // the request sent once more. Answers with the last result.
  using Request = std::function<void(std::function<void(int32_t result)>)>;
  static void SendWithToken(Request, std::function<void(int32_t result)>);

  // --- What the service knows of whoever holds this token. It may renew the token on the way: then the account secret
  // is another one afterwards (LoginControl::LoginAccessToken).
  static void GetInfo(std::string accessToken, std::function<void(bool isOk, std::optional<Info>)>);
  static void UpdateInfo(std::string accessToken, bool isMailing, Answer);
  static SNSLoginResult ToLoginResult(const std::string& token, const std::optional<Info>&);  // none: it failed

  // --- For the forgetful. Both mail to the address.
  static void FindID(std::string email, std::string region, Answer);
  static void FindPassword(std::string email, std::string region, Answer, bool isNotice);

  // --- The account that this device signed in with, as the service told last.
  static void ChangeAccountInfo(const std::string& email, const std::string& token,
                                bool isUpdateState);  // play with it
  static void DeleteQuarvAccountData();               // forgets it; the game's account stays
  static std::string GetToken();                      // empty: none
  static std::string GetEmail();
  static std::string GetID();
  static std::string GetUserID();
  static bool GetMailing();  // true while nothing is known
  static bool GetIsLinked();
  static bool GetEnableReward();  // the gift for linking waits
  static void SetEnableReward(int32_t value);
  static void RequestQuarvAccountReward(Answer);
  static void ViewMyGamePage();

  // --- What the game offers.
  static inline bool IsEnableQuarvAccount = true;           // joining
  static inline bool IsQuarvAccountJoinEventPopup = false;  // its advertisement
  static inline bool IsViewJoinEvent = false;               // which the lobby may show once
};
