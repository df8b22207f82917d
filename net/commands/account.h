#pragma once
#include "foundation/types.h"
#include "net/commands/command.h"
#include "net/records.h"

// The player's account and profile. After a failure, and when the server sends nothing, records and lists are empty.
class Account : public ICommand {
 public:
  // --- New accounts and signing in. These send neither identifier nor token.
  static Handle createAuthentication(Reply<std::optional<Authentication>> callback);  // a guest's
  static Handle createAccount(Reply<> callback, AuthProvider authProvider, std::string authProviderUserID,
                              std::string authProviderAccessToken, std::string nickname, Language languageCode,
                              Channel channel);
  static Handle createSNSAccount(Reply<> callback, AuthProvider authProvider, std::string authProviderUserID,
                                 std::string authProviderAccessToken, SNSPlatformType snsChannel, std::string idToken,
                                 std::string nickname, Language languageCode, Channel deviceType);

  // The player, when the account was made (DateNone: unknown), its number, and two values of the play-time attendance.
  // The client knows the player from now on; the access token comes as a push.
  using LoginReply = Reply<std::optional<Player>, DateTime, std::optional<int64_t>, int32_t, int32_t>;
  static Handle login(LoginReply callback, AuthProvider authProvider, std::string authProviderUserID,
                      std::string authProviderAccessToken, std::string versionString, Channel channel, bool immediately,
                      bool isUpdateAccessToken,  // ahead of all requests that wait
                      bool isIgnoreAssetUpdate);
  static Handle loginSNS(LoginReply callback, std::string idToken, std::string versionString, Channel device,
                         SNSPlatformType snsChannel);

  static Handle checkSNS(Reply<bool> callback, std::string idToken, SNSPlatformType snsChannel);  // does it have one?
  static Handle checkAppleID(Reply<std::string, std::string> callback,
                             std::string authoricationCode);  // user, password
  static Handle DeleteAppleTokenData(int64_t userObjectID, std::string accessToken, std::string authorizationCode,
                                     Reply<> callback);

  // --- Tokens and links to other services.
  static Handle refreshAccessToken(Reply<> callback);  // the new one comes as a push
  // Tells the server that a renewed access token counts from now on, then uses it. With no token to apply, `callback`
  // runs at once, without a handle.
  static void ApplyAccessToken(std::function<void(Handle)> callback);
  static Handle leave(Reply<> callback, AuthProvider authProvider, std::string authProviderUserID,
                      std::string currentAuthProviderAccessToken);
  static Handle changeAuthentication(Reply<std::vector<RecentProvide>> callback, int64_t authObjectId,
                                     std::string curAuthAccessToken, AuthProvider authProvider,
                                     std::string newAuthUserID, std::string newAuthAccessToken, Channel newChannel);
  static Handle conversion(Reply<> callback, std::string idToken);  // to the maker's account
  static Handle connectSNS(Reply<> callback, std::string idToken, SNSPlatformType snsChannel);
  static Handle disconnectSNSBegin(Reply<std::optional<DisconnectResponse>> callback);
  static Handle disconnectSNSConfirm(Reply<> callback);
  static Handle disconnectQuarvSSO(Reply<std::optional<DisconnectResponse>> callback, std::string idToken);
  static Handle checkQuarvSSOReward(Reply<std::optional<CheckQuarvSSORewardEntity>> callback,
                                    std::string quarvid_token);
  static Handle requestReward(Reply<> callback, std::string type);
  static Handle changeADID(Reply<> callback, std::string value, int32_t platform);

  // --- The player's record and profile.
  static Handle getUserData(
      Reply<std::optional<Player>> callback);  // one's own; the client knows the player from now on
  static Handle getUserData(Reply<> callback, int64_t searchUserObjectID);
  static Handle getUserDataWithNickname(Reply<std::optional<User>> callback, std::string nickname);
  static Handle isValidNickname(Reply<> callback, std::string nickname);
  static Handle changeNickname(Reply<> callback, std::string nickname);
  static Handle changeLanguage(Reply<> callback, Language language);
  static Handle changeMyMember(Reply<> callback, int32_t memberCode, bool isProfileSetting);
  static Handle changeProfileImage(Reply<> callback, int32_t profileCode);
  static Handle buyProfileImage(Reply<> callback, int32_t code);
  static Handle getBuyProfileImage(Reply<std::vector<int32_t>> callback);
  static Handle getMyInfo(Reply<std::optional<PlayerInfo>> callback, int64_t targetUserObjectID);  // also another's
  static Handle changeMyInfo(Reply<> callback, PlayerInfoCategory category, int64_t numberValue, std::string strValue);
  static Handle getStatistics(Reply<std::vector<StatisticsInfo>> callback, int64_t targetUserObjectID);
  static Handle setStatistics(Reply<> callback, StatisticsInfoType type, std::string target, int32_t value);
  static Handle searchUser(Reply<std::vector<SearchUserInfo>> callback, std::string nickname);

  // --- Lobby backgrounds, contents, coupons, play time.
  static Handle getMyLobbyBgList(Reply<> callback);  // the list is in the handle's result: [{"bgCode":1}]
  static Handle changeMyLobbyBg(Reply<> callback, int16_t code);
  static Handle changeLobbyBgList(Reply<> callback, int32_t newBgCode, bool equip);
  static Handle getUserMusicContentsStatus(Reply<std::vector<MusicContentInfo>> callback);
  static Handle unlockUserMusicContents(Reply<std::optional<MusicContentInfo>> callback, int16_t contentsCode,
                                        int16_t type);
  static Handle getUserARContentsStatus(Reply<std::optional<ARRewardStatus>> callback, int32_t contentsCode);
  static Handle getARContentsReward(Reply<std::vector<RecentProvide>> callback, int32_t contentsCode);
  static Handle revokeARContentsStatus(Reply<std::optional<ARRewardStatus>> callback,
                                       int32_t contentsCode);  // none ever
  static Handle checkQRCodeCouponUseAndProvide(Reply<> callback, std::string couponCode);
  static void savePlayTime(int32_t playTimeTakeable, int32_t playTimeStatus);

 private:
  static void loginResult(const Handle& reply, const LoginReply& callback);
};
