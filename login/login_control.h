#pragma once
#include "app/records/reward.h"
#include "foundation/types.h"
#include "login/sns_login_result.h"
#include "net/enums.h"
#include "wallet/preference.h"

// The account that this device signs in with, and signing in. The rest of this namespace has headers of its own:
//   account_link.h       other ways into the same account: members, outside platforms, new passwords
//   limits.h             how long names and passwords may be
//   preferences.h        what else this device remembers: sounds, sort orders, favourites
//   title/login_queue.h  the queue in front of the server
//
// Three kinds of token: the game token (Client::accessToken) lives in memory and comes as a push. The account secret
// (LoginAccessToken) is a guest's password made by the server, a member's own, or the identity token of a platform. The
// maker token belongs to the maker's account service; after a sign-in with that it is the account secret, too.
namespace LoginControl {

using Answer = std::function<void(int32_t result)>;  // 1000, or the code of what went wrong
// The rewards that came with the sign-in; none when there weren't any. Besides the server's codes: -1000 when a
// platform or a later request failed, -5002 when there is no such player, -30001 for a purchase that isn't settled,
// -31003 for a sign-in without credentials.
using LoginCallback = std::function<void(int32_t result, std::optional<ProvideList> rewards)>;

void Open();  // each time the connection is brought up
void Close();
bool IsOpened();

// --- The stored account. An outside platform always goes with GUEST.
AuthProvider Provider();
SNSPlatformType SNSPlatform();
std::string AccountCode();       // a guest's number, a member's e-mail address, the platform's account; empty: none
std::string LoginAccessToken();  // the account secret
int64_t AuthObjectId();          // the server's number for the sign-in; 0: none
void SetAuthObjectId(int64_t);

bool IsGuest(), IsGoogle(), IsFacebook(), IsAppleAccount(), IsQuarvAccount();
bool IsMembership();
bool IsAccountExists();
bool IsLoginAvailable();  // the server has given it a number
bool IsLogined();         // and its player is here

// The only writer of the account. Without `isUpdateData` code and secret stay as they are.
void SetupAccount(AuthProvider, SNSPlatformType, const std::string& accountCode, const std::string& loginAccessToken,
                  bool isUpdateData = true);
void SetAccountCode(const std::string&);
void SetAccessToken(const std::string& loginAccessToken);
void ClearAccount(bool isDeleteQuarvAccountData);  // forgets it and signs the player out

// --- A link to a platform that is being made. What it was when the app stopped, the title undoes or takes up again.
enum : int32_t { ConnectingNone, ConnectingNewAccount, ConnectingLogin };
struct ConnectingStep {
  const char* key;

  int32_t operator()() const;
  void Set(int32_t) const;
};
inline constexpr ConnectingStep ConnectingGoogleStep{"rnfmrfrhdmsl"}, ConnectingFacebookStep{"vpdltmqnrtmxpq"},
    ConnectingAppleStep{"dovmftmxpq"}, ConnectingQuarvAccountStep{"qowrvnastel"};

// --- What this run knows of the sign-in. A restart of the game forgets it.
DateTime CreatedAt();  // when the account was made
void SetCreatedAt(DateTime);
bool IsCreatedNow();  // in this run
void SetIsCreatedNow(bool);
bool IsAutoLogin();  // nobody chose how to sign in
void SetIsAutoLogin(bool);
bool ResetCard();  // the player begins anew with the same account
void SetResetCard(bool);

// --- For reports of how players sign in. These outlive a restart.
inline bool isTitleLogin = false;   // a way to sign in was chosen at the title
inline bool isChangeLogin = false;  // the player changes it; the next SetupAccount writes down how:
inline std::string strChangeLogin;  // "guest_google"
inline constexpr DeviceNumber MemberofProvider{"ynhklop", -1};  // the last AuthProvider that was reported
void ReportMember();                                            // the present one
void ReportChange();                                            // strChangeLogin, if there is one; forgets it

// --- Signing in. One at a time; all that the lobby needs has come when it answers.
void LoginAuto(LoginCallback);  // with the stored account
void Login(AuthProvider, SNSPlatformType, std::string accountCode, std::string loginAccessToken, bool isAutoLogin,
           LoginCallback);
void LoginSNS(SNSPlatformType, SNSLoginResult, bool isAutoLogin, LoginCallback);

// A new account; `idToken` of the platform, if any. It is stored, but nobody is signed in yet.
void CreateAuthentication(AuthProvider, SNSPlatformType, std::string idToken, std::string nickname, Language, Answer);

// --- A new game token for the player who is signed in: 1000 or -1000.
void UpdateAccessToken(Answer);   // by signing in again
void RefreshAccessToken(Answer);  // by asking for one, while the old one still holds

}  // namespace LoginControl
