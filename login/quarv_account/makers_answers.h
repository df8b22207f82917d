#pragma once
#include "login/quarv_account/quarv_account.h"

// Asks the maker's account service until there is an answer that counts. Requests are sent again when the player wants
// to after a broken connection, and once when the token had ended and was renewed; failures are told to the player.
namespace MakersAnswers {

enum class CHECK_RESULT : int32_t {  // what an answer means
  SUCCESS,
  FAILED,
  FAILED_ID_OR_PASSWORD_IS_INCORRECT,
  RETRY,  // the player wants to
  TIMEOUT,
  REFRESH_TOKEN,  // the token was renewed: ask again with that
  LOGIN_FAILED_NOT_VERIFY_EMAIL
};

enum class Waiting { Shares, Takes };  // the loading indicator: only while nobody else holds it, or in any case

struct Question {
  std::function<void(const std::string& token, QuarvAccount::Callback)> send;
  std::string token{};   // for the first time
  bool isNotice = true;  // the player is told
  bool mayRenew = true;  // the token, when it has ended
  Waiting waiting = Waiting::Shares;
};
// Tells the end once; but when the service no longer knows the account by which this device plays, the game begins anew
// instead.
Task Ask(Question, std::function<void(CHECK_RESULT, const Json& body)>);

// "info" of an answer in its record. One that doesn't fit is none.
template <class Entity>
std::optional<Entity> Read(const Json& body) try {
  if (!body["info"].as<Json::Object>()) return std::nullopt;
  return fromJson<Entity>(body);
} catch (const JsonError&) {  // its text may hold a token
  return std::nullopt;
}

// --- The tokens of this device. The one for renewals outlives the program.
std::string Token();  // the newest; empty: none
void StoreTokens(const TokenInfo&);
void ForgetTokens();
bool IsTokenExpired();  // false when nobody knows

enum class Renewal { Done, Failed, SignInEnded };  // SignInEnded: for good, and told already
void Renew(bool isNotice, std::function<void(Renewal)>);
void EndSignIn(bool isNotice, std::function<void()> goesOn);  // as when the service doesn't know this device any more

}  // namespace MakersAnswers
