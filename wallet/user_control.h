#pragma once
#include "foundation/types.h"
#include "net/records.h"

// The player who is signed in, from the login's reply until the sign-out. Here stand the record and who the player is;
// the rest of this namespace has headers of its own:
//   user_wallet.h      currencies, headphones that recharge, the size of the card inventory
//   user_profile.h     what others see, and the requests that change it
//   user_items.h       tickets, memberships, the card of a first clear
//   user_statistics.h  statistics, unlocked contents of songs, other players
//   user_prefs.h       what this device remembers for each player
//
// While nobody is signed in, values are 0, -1 or empty, and setters do nothing.
namespace UserControl {

// How requests end, once each: 1000, or the code of what went wrong. -1000: nobody is signed in, so nothing was sent.
using Answer = std::function<void(int32_t result)>;  // may be empty

void Open(Player);  // signs in, and whoever was signed in out. Opens all that belongs to a player
void Close();       // signs out
bool IsOpened();

// What the server last told of the player. Null while nobody is signed in. Whoever keeps it keeps an old one after
// UpdatePlayerInfo.
const Shared<Player>& Me();
void UpdatePlayerInfo(std::function<void(bool isOk)>);  // reads the record anew, then announces all of it
void NotifyUserData();                                  // to those who show name, picture, league and balances

int64_t ObjectID();
std::string Nickname();
void SetNickname(std::string);
SPECIAL_USER_TYPE MySpecialUserType();
AttendanceType UserType();
std::optional<::Channel> Channel();
std::optional<::Language> Language();
void SetLanguage(std::optional<::Language>);  // also of the texts, signed in or not. None: that of this build
int32_t ProfileCode();                        // of the player's picture
void SetProfileCode(int32_t);
TutorialStep TutorialStepValue();
void SetTutorialStepValue(TutorialStep);
int32_t MusicBattleRewardCode();  // the season whose reward waits
void SetMusicBattleRewardCode(int32_t);
int16_t ArtistPackCode();  // the one in use
void SetArtistPackCode(int16_t);
DateTime LastLoginTime();
std::vector<int32_t>&
MyLobbySlide();  // codes of the backgrounds in the lobby, to be changed there. Only when signed in

// --- The menus at the sides of the lobby. Both are closed after a sign-in.
bool IsLobbyLeftMenuOpen();
bool IsLobbyRightMenuOpen();
void SetLobbyLeftMenu(bool isOpen);
void SetLobbyRightMenu(bool isOpen);
void LobbyMenuInit();

}  // namespace UserControl
