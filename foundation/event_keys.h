#pragma once
#include "engine/engine.h"
#include "foundation/json.h"

// What is announced on the event bus, and with which value. A key and its value type belong together: a bus of another
// value type doesn't take the key.
template <class V>
struct EventKey {
  std::string_view text;
  constexpr EventKey(std::string_view text) : text(text) {}
  constexpr EventKey(const char* text) : text(text) {}
  EventKey(const std::string& text) : text(text) {}
};

struct NoArgs {};  // the value of those that carry none

// Overlays that lock the screen: true while they cover it. Sent on the bus of numbers and flags.
namespace ScreenLockKeys {
inline constexpr int Popup = 7771;
inline constexpr int Fade = 7772;
inline constexpr int LoadingIndicator = 7773;
inline constexpr int Wait = 7774;
inline constexpr int SceneLayout = 7775;  // canvases and top bar are hidden, or the live theme is being changed
}  // namespace ScreenLockKeys

namespace EventKeys {

// The player's balances and profile.
inline constexpr EventKey<NoArgs> Diamond = "com.quarvex.account.user.diamond";  // paid or free ones
inline constexpr EventKey<NoArgs> RhythmPoint = "com.quarvex.account.user.rhythmpoint";
inline constexpr EventKey<NoArgs> Headphone = "com.quarvex.account.user.headphone";          // stamina
inline constexpr EventKey<NoArgs> RemainingTime = "com.quarvex.account.user.remainingtime";  // until stamina recharges
inline constexpr EventKey<NoArgs> QuarvCoin = "com.quarvex.account.user.quarvcoin";
inline constexpr EventKey<NoArgs> ArenaCoin = "com.quarvex.account.user.arenacoin";
inline constexpr EventKey<NoArgs> QuarvIDReward = "com.quarvex.account.user.quarvidreward";
inline constexpr EventKey<NoArgs> Nickname = "com.quarvex.account.user.nickname";
inline constexpr EventKey<NoArgs> NicknameChanger = "com.quarvex.account.user.nickname.changer";  // change tickets
inline constexpr EventKey<NoArgs> Profile = "com.quarvex.account.user.profile";                   // the picture
inline constexpr EventKey<NoArgs> Emblem = "com.quarvex.account.user.emblem";
inline constexpr EventKey<NoArgs> Language = "com.quarvex.account.user.language";
inline constexpr EventKey<NoArgs> League = "com.quarvex.account.user.league";
inline constexpr EventKey<NoArgs> Membership = "com.quarvex.account.user.membership";
inline constexpr EventKey<NoArgs> Message = "com.quarvex.account.user.message";             // new mail
inline constexpr EventKey<NoArgs> LobbyMessage = "com.quarvex.account.user.lobby.message";  // its mark may have changed
inline constexpr EventKey<NoArgs> CardInvenExpand = "com.quarvex.account.user.cardinven.expand";
inline constexpr EventKey<int> LeagueRankRefresh = "com.quarvex.leaguerank.refresh";  // the player's rank

// Cards.
inline constexpr EventKey<NoArgs> CardGet = "com.quarvex.inventory.card.get";
inline constexpr EventKey<NoArgs> CardSell = "com.quarvex.inventory.card.sell";
inline constexpr EventKey<NoArgs> CardEquip = "com.quarvex.inventory.card.equip";
inline constexpr EventKey<NoArgs> CardUnequip = "com.quarvex.inventory.card.unequip";
inline constexpr EventKey<NoArgs> CardAllLock = "com.quarvex.inventory.card.all.lock";  // locks of several cards
inline constexpr EventKey<NoArgs> CardCount = "com.quarvex.inventory.card.count";       // count or limit
inline constexpr EventKey<NoArgs> ThemeExchangeRefresh = "com.quarvex.inventory.themeexchange.refresh";
inline constexpr EventKey<bool> CardBookBestCard = "com.quarvex.cardbook.bestCard";      // sent true
inline constexpr EventKey<bool> CardBookCardNew = "com.quarvex.cardbook.card.new";       // sent false
inline constexpr EventKey<bool> CardBookCollection = "com.quarvex.cardbook.collection";  // sent true
inline constexpr EventKey<bool> CardBookFavoriteGroup = "com.quarvex.cardbook.user.favoritegroup.refresh";  // sent true

// Lobby and events.
inline constexpr EventKey<NoArgs> EventRefresh = "com.quarvex.event.refresh";
inline constexpr EventKey<NoArgs> EventNewMark = "com.quarvex.eventnewmark.refresh";
inline constexpr EventKey<NoArgs> EventAttendanceNewMark = "com.quarvex.eventattendancenewmark.refresh";
inline constexpr EventKey<NoArgs> MissionNewMark = "com.quarvex.lobby.missionNewMark";
inline constexpr EventKey<NoArgs> MissionNavi = "com.quarvex.lobby.missionnavi.refresh";
inline constexpr EventKey<NoArgs> MusicBattle = "com.quarvex.lobby.musicbattle.refresh";
inline constexpr EventKey<NoArgs> ShowLobby = "com.quarvex.lobby.showlobby";  // the personal lobby's data
inline constexpr EventKey<NoArgs> MemberRefresh = "com.quarvex.member.refresh";
inline constexpr EventKey<NoArgs> NewsUpdate = "com.quarvex.news.update";
inline constexpr EventKey<NoArgs> LiveThemeCardRefresh = "com.quarvex.livethemecard.refresh";  // the setting
inline constexpr EventKey<NoArgs> LiveThemeCardGet = "com.quarvex.livethemebook.livethemecard.get";

// An artist pack was applied or equipped.
inline constexpr EventKey<NoArgs> AutographLobby = "com.quarvex.autograph.lobby.refresh";
inline constexpr EventKey<NoArgs> AutographResult = "com.quarvex.autograph.result.refresh";
inline constexpr EventKey<NoArgs> AutographSelectMusic = "com.quarvex.autograph.selectmusic.refresh";

// Store.
inline constexpr EventKey<NoArgs> StoreHeadphone = "com.quarvex.store.user.headphone";
inline constexpr EventKey<NoArgs> MusicBattleHeadphone = "com.quarvex.musicbattle.user.headphone";
inline constexpr EventKey<NoArgs> StoreFree = "com.quarvex.storefree.refresh";  // free card packs are on offer, or not
inline constexpr EventKey<NoArgs> StoreNewMark = "com.quarvex.storenewmark.refresh";
inline constexpr EventKey<Action> StoreMenuItems = "com.quarvex.store.refreshmenuItems";  // sent empty

// Screens.
inline constexpr EventKey<Vec2> ScreenResolution = "com.quarvex.ScreenResolutionChecker";  // the new width and height
inline constexpr EventKey<NoArgs> MusicContent = "com.quarvex.musiccontent.refresh";
inline constexpr EventKey<bool> MusicContentPreview = "com.quarvex.musiccontent.preview.bgm";  // false: lower the music
inline constexpr EventKey<NoArgs> SelectMusicTouched = "com.quarvex.selectmusic.touched";
inline constexpr EventKey<NoArgs> TopViewText = "com.quarvex.topview.text";
inline constexpr EventKey<NoArgs> TopViewShare = "com.quarvex.topview.share";
inline constexpr EventKey<NoArgs> UpdateBluetooth = "com.quarvex.update.bluetooth";
inline constexpr EventKey<NoArgs> UpdateStartButton = "com.quarvex.update.startBtn";
inline constexpr EventKey<NoArgs> UpdateMusicSelectButton = "com.quarvex.update.musicSelectBtn";

// The live battle against another player.
inline constexpr EventKey<std::any> MatchServerConnected = "com.quarvex.pvp.matchserver.connected";  // sent empty
inline constexpr EventKey<std::string> MatchServerMatched = "com.quarvex.pvp.matchserver.matched";   // game server
inline constexpr EventKey<Json> MatchServerReject = "com.quarvex.pvp.matchserver.reject";
inline constexpr EventKey<std::any> GameServerConnected = "com.quarvex.pvp.gameserver.connected";  // sent empty
inline constexpr EventKey<Json> GameServerLoading = "com.quarvex.pvp.gameserver.loading";
inline constexpr EventKey<std::pair<bool, int>> GameServerPlay = "com.quarvex.pvp.gameserver.play";  // missed, score
inline constexpr EventKey<std::pair<int, int>> GameServerUse = "com.quarvex.pvp.gameserver.use";     // item, level
inline constexpr EventKey<bool> GameServerResult = "com.quarvex.pvp.gameserver.result";              // true: won
inline constexpr EventKey<Json> GameServerReject = "com.quarvex.pvp.gameserver.reject";

}  // namespace EventKeys
