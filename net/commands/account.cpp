/*
 * Turns account operations into requests of the group "Account", from signing in to profiles,
 * links and rewards. Most hand their arguments and the callback to send; those that pick the reply
 * apart themselves use request with a lambda. Signing in and fetching the player's own record also
 * store the user's ID in Client, and ApplyAccessToken puts the next token in force. The arguments
 * are passed on without names, so their order within params and user is what tells them apart, and
 * it often differs from the order of the C++ parameters.
 */
#include "net/commands/account.h"

#include "foundation/time.h"
#include "net/error_router.h"

namespace {
constexpr const char* group = "Account";
}

// --- New accounts and signing in.

Handle Account::createAuthentication(Reply<std::optional<Authentication>> callback) {
  return send(group, "createAuthentication", params(), callback);
}

Handle Account::createAccount(Reply<> callback, AuthProvider authProvider, std::string authProviderUserID,
                              std::string authProviderAccessToken, std::string nickname, Language languageCode,
                              Channel channel) {
  return send(group, "createAccount",
              params(authProvider, authProviderUserID, authProviderAccessToken, nickname, languageCode, channel),
              callback);
}

Handle Account::createSNSAccount(Reply<> callback, AuthProvider authProvider, std::string authProviderUserID,
                                 std::string authProviderAccessToken, SNSPlatformType snsChannel, std::string idToken,
                                 std::string nickname, Language languageCode, Channel deviceType) {
  // Platform and ID token stand between the provider's token and the nickname, so this isn't
  // createAccount's list with something appended.
  return send(group, "createSNSAccount",
              params(authProvider, authProviderUserID, authProviderAccessToken, snsChannel, idToken, nickname,
                     languageCode, deviceType),
              callback);
}

namespace {

// The reply's own values win over those inside "user".
std::optional<Player> PlayerOf(const LoginResponse& login) {
  // Without a "user" there is no player, even if the reply has a nickname.
  if (!login.player) return {};
  // A copy, so the login reply itself stays as it was read.
  Player player = *login.player;
  player.specialUserCode = login.specialUserCode;
  player.nickname = login.nickname;
  player.userType = login.userType;
  return player;
}

}  // namespace

// Shared by both ways of signing in. It calls back exactly once, with empty values when no login
// could be read.
void Account::loginResult(const Handle& reply, const LoginReply& callback) {
  auto login = read<std::optional<LoginResponse>>(reply);
  if (!login) return callback(reply, {}, DateNone, {}, 0, 0);
  auto player = PlayerOf(*login);
  // Stored before the callback, which can thus already send requests for this player. A reply
  // without a player leaves the stored ID as it was.
  if (player) Client::setUserObjectID(player->objectID);
  // A time of 0 or less means that there is none and becomes DateNone, not a date.
  auto createdAt = login->createdAt > 0 ? TimeExtension::MsToDateTime(login->createdAt) : DateNone;
  callback(reply, player, createdAt, login->authObjectID, login->playTimeTakeable, login->playTimeStatus);
}

Handle Account::login(LoginReply callback, AuthProvider authProvider, std::string authProviderUserID,
                      std::string authProviderAccessToken, std::string versionString, Channel channel, bool immediately,
                      bool isUpdateAccessToken, bool isIgnoreAssetUpdate) {
  // Channel goes out before the version, the reverse of the parameters above. A sign-in that
  // renews the token asks for the front of the queue, since the requests behind it depend on the
  // new token.
  return request(group, "login",
                 params(authProvider, authProviderUserID, authProviderAccessToken, channel, versionString, immediately),
                 [callback](const Handle& reply) { loginResult(reply, callback); },
                 {.ignoreAsset = isIgnoreAssetUpdate, .front = isUpdateAccessToken});
}

Handle Account::loginSNS(LoginReply callback, std::string idToken, std::string versionString, Channel device,
                         SNSPlatformType snsChannel) {
  // The parameters are rearranged here as well: the platform leads, and the version comes last.
  return request(group, "loginSNS", params(snsChannel, idToken, device, versionString),
                 [callback](const Handle& reply) { loginResult(reply, callback); });
}

Handle Account::checkSNS(Reply<bool> callback, std::string idToken, SNSPlatformType snsChannel) {
  // The lambda holds the callback by value because the reply arrives long after this function has
  // returned.
  return request(group, "checkSNS", params(snsChannel, idToken),
                 [callback](const Handle& reply) { callback(reply, readPresent<bool>(reply, "isSigned")); });
}

Handle Account::checkAppleID(Reply<std::string, std::string> callback, std::string authoricationCode) {
  return request(group, "checkAppleID", params(authoricationCode), [callback](const Handle& reply) {
    // The two values come from separate fields of one reply and reach the callback together.
    callback(reply, readPresent<std::string>(reply, "userId"), readPresent<std::string>(reply, "password"));
  });
}

// User and token come from the caller, not from Client, so it doesn't matter who is stored as the
// player.
Handle Account::DeleteAppleTokenData(int64_t userObjectID, std::string accessToken, std::string authorizationCode,
                                     Reply<> callback) {
  return send(group, "deleteAppleTokenData", params(userObjectID, accessToken, authorizationCode), callback);
}

// --- Tokens and links to other services.

Handle Account::refreshAccessToken(Reply<> callback) { return send(group, "refreshAccessToken", user(), callback); }

// Tells the server that the replacement token is taken up, then uses it. The callback must accept
// a null handle, which it gets when no replacement is owed. The option is set on the returned
// handle in time, because the polling task waits for the end of the frame before its first
// request.
void Account::ApplyAccessToken(std::function<void(Handle)> callback) {
  if (!Client::isRefreshAccessToken) return callback(nullptr);
  // Cleared before sending: a second call while the request is under way sends nothing and calls
  // back at once.
  Client::isRefreshAccessToken = false;
  // A failure is handed back, too: the sign-in that renews an expired token waits for this very request.
  request(group, "applyAccessToken", user(), [callback](Handle reply) {
    // Exchanged before the callback, so what the callback asks for is queued with the new token.
    // Requests queued earlier keep the old one.
    Client::accessToken = Client::accessTokenNext;
    callback(reply);
  })->setExternalOption(ApiExceptControl::FLAG_IGNORE);
}

Handle Account::leave(Reply<> callback, AuthProvider authProvider, std::string authProviderUserID,
                      std::string currentAuthProviderAccessToken) {
  return send(group, "leave", user(authProvider, authProviderUserID, currentAuthProviderAccessToken), callback);
}

Handle Account::changeAuthentication(Reply<std::vector<RecentProvide>> callback, int64_t authObjectId,
                                     std::string curAuthAccessToken, AuthProvider authProvider,
                                     std::string newAuthUserID, std::string newAuthAccessToken, Channel newChannel) {
  // The present sign-in comes first, as its ID and token, followed by the four values of the new
  // one.
  return send(group, "changeAuthentication",
              user(authObjectId, curAuthAccessToken, authProvider, newAuthUserID, newAuthAccessToken, newChannel),
              callback);
}

Handle Account::conversion(Reply<> callback, std::string idToken) {
  // The platform is fixed here, so callers bring only the token.
  return send(group, "conversion", user(SNSPlatformType::QUARV_ACCOUNT, idToken), callback);
}

Handle Account::connectSNS(Reply<> callback, std::string idToken, SNSPlatformType snsChannel) {
  // The platform goes out before the token, though the parameters have it last.
  return send(group, "connectSNS", user(snsChannel, idToken), callback);
}

// First of two steps. The body is to be read after a failure too, so a value in the callback
// doesn't prove success; the handle has to be asked.
Handle Account::disconnectSNSBegin(Reply<std::optional<DisconnectResponse>> callback) {
  return send(group, "disconnectSNSBegin", user(), callback, {.readAfterFailure = true});
}

// Second step. It passes on nothing from the first one's reply, so the caller needn't keep any of
// it for this.
Handle Account::disconnectSNSConfirm(Reply<> callback) { return send(group, "disconnectSNSConfirm", user(), callback); }

Handle Account::disconnectQuarvSSO(Reply<std::optional<DisconnectResponse>> callback, std::string idToken) {
  // One request, without a confirming step here. A failed reply is read as well, as in
  // disconnectSNSBegin.
  return send(group, "disconnectQuarvSSO", user(idToken), callback, {.readAfterFailure = true});
}

Handle Account::checkQuarvSSOReward(Reply<std::optional<CheckQuarvSSORewardEntity>> callback,
                                    std::string quarvid_token) {
  // Read after a failure, too: look at the handle before relying on the entity.
  return send(group, "checkQuarvSSOReward", user(quarvid_token), callback, {.readAfterFailure = true});
}

Handle Account::requestReward(Reply<> callback, std::string type) {
  return send(group, "requestReward", user(type), callback);
}

Handle Account::changeADID(Reply<> callback, std::string value, int32_t platform) {
  // The stored ID is put into the list by hand; it is 0 while nobody is known on the device.
  return send(group, "changeADID", params(Client::userObjectID(), value, platform), callback);
}

// --- The player's record and profile.

Handle Account::getUserData(Reply<std::optional<Player>> callback) {
  // For the player's own record. The nickname lies beside "user" in the reply, not inside it, so
  // it is copied over. Without a "user" the stored ID stays and the callback gets no player.
  return request(group, "getUserData", user(), [callback](const Handle& reply) {
    auto player = read<std::optional<Player>>(reply, "user");
    if (player) {
      player->nickname = read<std::string>(reply, "nickname");
      Client::setUserObjectID(player->objectID);
    }
    callback(reply, player);
  });
}

// The same server method with an ID added, for looking up a user. It hands over only the handle
// and leaves the stored ID alone, so the type of the callback decides which overload runs and
// whether Client changes.
Handle Account::getUserData(Reply<> callback, int64_t searchUserObjectID) {
  return send(group, "getUserData", user(searchUserObjectID), callback);
}

Handle Account::getUserDataWithNickname(Reply<std::optional<User>> callback, std::string nickname) {
  // Gives at most one user, and may give it after a failure; searchUser returns a list instead.
  return send(group, "getUserDataWithNickname", user(nickname), callback, {.readAfterFailure = true});
}

Handle Account::isValidNickname(Reply<> callback, std::string nickname) {
  // The verdict is the outcome of the request, since no value is handed over. changeNickname
  // doesn't call this first; that is up to the caller.
  return send(group, "isValidNickname", user(nickname), callback);
}

Handle Account::changeNickname(Reply<> callback, std::string nickname) {
  return send(group, "changeNickname", user(nickname), callback);
}

Handle Account::changeLanguage(Reply<> callback, Language language) {
  // Only the server is told. Nothing on the device changes here, so the caller has to switch its
  // own language.
  return send(group, "changeLanguage", user(language), callback);
}

Handle Account::changeMyMember(Reply<> callback, int32_t memberCode, bool isProfileSetting) {
  return send(group, "changeMyMember", user(memberCode, isProfileSetting), callback);
}

Handle Account::changeProfileImage(Reply<> callback, int32_t profileCode) {
  return send(group, "changeProfileImage", user(profileCode), callback);
}

Handle Account::buyProfileImage(Reply<> callback, int32_t code) {
  // Asks for the asset version to be ignored, as getBuyProfileImage does; AskFor sends such a wish
  // as a header.
  return send(group, "buyProfileImage", user(code), callback, {.ignoreAsset = true});
}

Handle Account::getBuyProfileImage(Reply<std::vector<int32_t>> callback) {
  return send(group, "getBuyProfileImage", user(), callback, {.ignoreAsset = true});
}

Handle Account::getMyInfo(Reply<std::optional<PlayerInfo>> callback, int64_t targetUserObjectID) {
  // Takes the ID of the user to show, so it isn't limited to the player.
  return send(group, "getMyInfo", user(targetUserObjectID), callback);
}

Handle Account::changeMyInfo(Reply<> callback, PlayerInfoCategory category, int64_t numberValue, std::string strValue) {
  // Both forms of the value go out whatever the category is, the number before the text.
  return send(group, "changeMyInfo", user(category, numberValue, strValue), callback);
}

Handle Account::getStatistics(Reply<std::vector<StatisticsInfo>> callback, int64_t targetUserObjectID) {
  return send(group, "getStatistics", user(targetUserObjectID), callback);
}

Handle Account::setStatistics(Reply<> callback, StatisticsInfoType type, std::string target, int32_t value) {
  // The target is a text here and belongs to the statistic; in getStatistics it is the ID of a
  // user.
  return send(group, "setStatistics", user(type, target, value), callback);
}

Handle Account::searchUser(Reply<std::vector<SearchUserInfo>> callback, std::string nickname) {
  return send(group, "searchUser", user(nickname), callback);
}

// --- Lobby backgrounds, contents, coupons, play time.

Handle Account::getMyLobbyBgList(Reply<> callback) { return send(group, "getMyLobbyBgList", user(), callback); }

Handle Account::changeMyLobbyBg(Reply<> callback, int16_t code) {
  // The code has 16 bits here but 32 in changeLobbyBgList, so one above 32767 fits only the
  // latter.
  return send(group, "changeMyLobbyBg", user(code), callback);
}

Handle Account::changeLobbyBgList(Reply<> callback, int32_t newBgCode, bool equip) {
  return send(group, "changeLobbyBgList", user(newBgCode, equip), callback);
}

Handle Account::getUserMusicContentsStatus(Reply<std::vector<MusicContentInfo>> callback) {
  return send(group, "getUserMusicContentsStatus", user(), callback);
}

Handle Account::unlockUserMusicContents(Reply<std::optional<MusicContentInfo>> callback, int16_t contentsCode,
                                        int16_t type) {
  // Returns the one content concerned, where getUserMusicContentsStatus returns a list. Content
  // code and type both have 16 bits.
  return send(group, "unlockUserMusicContents", user(contentsCode, type), callback);
}

Handle Account::getUserARContentsStatus(Reply<std::optional<ARRewardStatus>> callback, int32_t contentsCode) {
  return send(group, "getUserARContentsStatus", user(contentsCode), callback);
}

Handle Account::getARContentsReward(Reply<std::vector<RecentProvide>> callback, int32_t contentsCode) {
  return send(group, "getARContentsReward", user(contentsCode), callback);
}

Handle Account::revokeARContentsStatus(Reply<std::optional<ARRewardStatus>> callback, int32_t contentsCode) {
  // The callback's status is empty in every case, so the handle alone tells how it went. For the
  // status itself, ask getUserARContentsStatus.
  return request(group, "revokeARContentsStatus", user(contentsCode),
                 [callback](const Handle& reply) { callback(reply, {}); });
}

Handle Account::checkQRCodeCouponUseAndProvide(Reply<> callback, std::string couponCode) {
  // No reward is handed over in the callback, only the handle.
  return send(group, "checkQRCodeCouponUseAndProvide", user(couponCode), callback);
}

void Account::savePlayTime(int32_t playTimeTakeable, int32_t playTimeStatus) {
  // Sent without a callback, and the handle isn't returned, so the caller can neither follow nor
  // cancel it. The two numbers are the pair that loginResult hands over, in the same order.
  send(group, "savePlayTime", user(playTimeTakeable, playTimeStatus), {});
}
