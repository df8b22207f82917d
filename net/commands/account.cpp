#include "net/commands/account.h"

void Account::ApplyAccessToken(std::function<void(Handle)> callback) {
  if (!Client::isRefreshAccessToken) return callback(nullptr);
  Client::isRefreshAccessToken = false;
  request("Account", "applyAccessToken", user(), [callback](Handle reply) {
    Client::accessToken = Client::accessTokenNext;
    callback(reply);
  });
}
