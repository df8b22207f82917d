#pragma once
#include "login/login_control.h"
#include "net/records.h"

// Other ways into the account of the player who is signed in. Each stores the new way once the server has taken it, and
// then answers; after a refusal the old one stays.
namespace LoginControl {

// --- Members.
using AuthAnswer = std::function<void(int32_t result, std::vector<RecentProvide>)>;  // with gifts
void ChangeAuth(AuthProvider, SNSPlatformType, std::string id, std::string newAccessToken, AuthAnswer);
void ChangeEmail(std::string email, std::string password, Answer);
void ChangePassword(std::string password, std::string passwordNew, Answer);

// --- Outside platforms. Some refusals end or restart the game, and then nobody gets an answer.
void ConnectSNS(SNSPlatformType, std::string email, std::string idToken, Answer);
void DisconnectSNS(std::function<void(bool isOk)>);
void DisconnectQuarvAccount(std::function<void(bool isOk)>);
void DeleteAppleToken(std::function<void(bool isOk)>);

}  // namespace LoginControl
