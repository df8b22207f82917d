#pragma once
#include "app/records/reward.h"
#include "carddata/master/artist_control.h"
#include "data/records/account.h"
#include "wallet/profile_control.h"
#include "wallet/user_control.h"

// What others see of the player, and the requests that change it.
namespace UserControl {

// --- The profile: empty, or -1, until GetMyInfo has brought it.
const std::optional<PlayerInfo>& MyInfo();
std::string InfoPopupTopColor(), InfoPopupBottomColor();
int64_t LeaderCard();
int32_t LeaderTheme();
int16_t LeaderBackground();
std::string StatusMessage();
inline constexpr int32_t MinStatusMessageLength = 1, MaxStatusMessageLength = 40;

void GetMyInfo(Answer);
void ChangeMyInfo(PlayerInfoCategory, int64_t numberValue, std::string strValue, Answer);  // one of these values

// --- Name, language, picture.
void ValidNickname(std::string nickname, Answer);
void ChangeNickname(std::string nickname, Answer);  // costs a nickname changer, or diamonds
void ChangeLanguage(::Language, Answer);
void ChangeProfileImage(const ProfileControl::Data&, Answer);
void ChangeProfileImage(const ArtistControl::Data&, Answer);

void GetBuyProfileImage(Answer);  // which pictures the player owns
bool IsOwnProfile(int32_t code);
void AddOwnProfile(int32_t code);
void AddProfile(const std::vector<ProfileContext>&);

// --- The account.
void Leave(bool isRegular, std::string password, Answer);  // for good; signs out
void ChangeADID(std::function<void()> completed);          // tells the server the device's advertising id
enum class UPDATE_MY_EFFECT_RESULT : int32_t { Ok, Except };
void UpdateMyEffects(std::function<void(UPDATE_MY_EFFECT_RESULT, ProvideList)>);  // a step of the login, in a frame

// The age gate. "20080229"; false for what is no date, or none of somebody alive. The date itself isn't kept.
bool CheckDateOfBirth(const std::string& birthday);
bool IsAgeLimit();  // the player is older than 12: of this device, whoever plays
void SetIsAgeLimit(bool);

}  // namespace UserControl
