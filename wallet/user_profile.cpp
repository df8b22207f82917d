/*
 * Sends the requests that concern the player's account and, once the server agrees, brings the
 * local state in line before the caller's Answer is told. The profile sits in userState.myInfo,
 * which GetMyInfo fills and the getters read; the codes of owned pictures sit in a set of this
 * file, and the result of the age gate in the device's preferences. Replies come later, so their
 * lambdas hold copies of what they need.
 */
#include "wallet/user_profile.h"

#include "app/texts/locale.h"
#include "cards/inventory_control.h"
#include "device/ads/ad_control.h"
#include "device/ports.h"
#include "device/tracking/tracking_control.h"
#include "engine/store.h"
#include "foundation/task_manager.h"
#include "login/login_control.h"
#include "net/commands/account.h"
#include "net/network_control.h"
#include "net/version.h"
#include "wallet/player_info.h"
#include "wallet/rules/birthday.h"
#include "wallet/user_state.h"
#include "wallet/user_wallet.h"

namespace {

// The comma operator stores the function in the port first and then yields true for the constant.
const bool isFilled = [] { return Ports::UserControl_IsAgeLimit = &UserControl::IsAgeLimit, true; }();

constexpr const char* ageLimitKey = "age_limit";  // of the device

// GetBuyProfileImage starts it afresh; AddOwnProfile and AddProfile add to it in between.
std::set<int32_t> ownProfiles;

// T comes from the field alone, since a {} argument can't decide it. For an optional field that {}
// is an empty optional, so one value_or at the caller covers both a missing profile and a missing
// value.
template <class T>
T OfMyInfo(T PlayerInfo::* field, T otherwise) {
  return userState.myInfo ? (*userState.myInfo).*field : otherwise;
}

DateTime DeviceDate() {  // as the calendar on the player's wall has it
  std::time_t now = Time::unixMs() / 1000;
  std::tm local{};
  localtime_r(&now, &local);
  // tm counts years from 1900 and months from 0, so 124 and 1 stand for February 2024.
  return {local.tm_year + 1900, local.tm_mon + 1, local.tm_mday};
}

CardInfo LeaderCardInfo(int64_t objectID) {
  // A card that the inventory doesn't have still keeps its object id, with zeros for the rest.
  CardInfo info{objectID, 0, 0, 0};
  if (auto card = InventoryControl::FindToCardItem(objectID)) {
    info.cardID = card->CardID();
    info.cardGrade = int32_t(card->Grade());
    info.cardLevel = card->Level();
  }
  return info;
}

// Repeats on the local copy what the server has accepted. Colours and the message take the text,
// the others the number, which has to fit the narrower type of its field. Other categories change
// nothing.
void ChangeInfo(PlayerInfo& info, PlayerInfoCategory category, int64_t number, const std::string& text) {
  switch (category) {
    case PlayerInfoCategory::InfoPopupTopColor:
      info.uiColorTop = text;
      break;
    case PlayerInfoCategory::InfoPopupBottomColor:
      info.uiColorBottom = text;
      break;
    case PlayerInfoCategory::LeaderCard:
      info.repCardInfo = LeaderCardInfo(number);
      break;
    case PlayerInfoCategory::LeaderTheme:
      info.repThemeCode = int32_t(number);
      break;
    case PlayerInfoCategory::LeaderBackground:
      info.repLobbyBgCode = int16_t(number);
      break;
    case PlayerInfoCategory::StatusMsg:
      info.stateMsg = text;
      break;
  }
}

void PayForNickname() {
  using namespace UserControl;
  // A changer goes first: with 2 of them, 1 is left and no diamonds are touched. The event reports
  // spent diamonds, so this way out skips it.
  if (NicknameChanger() >= 1) return SetNicknameChanger(NicknameChanger() - 1);
  DecreaseDiamond(NicknameChangeDiamondCost);
  TrackingControl::TrackEvent({
      .category = "01_economy",
      .name = "useDia",
      .parameter1 = "normal",
      .values = {{"quantity", NicknameChangeDiamondCost}, {"buyNicknameChanger", NicknameChangeDiamondCost}},
  });
}

void ChangePicture(int32_t code, const UserControl::Answer& answer, std::function<void()> changed = {}) {
  if (!IsSignedInFor(answer)) return;
  auto onReply = [=](const Handle& reply) {
    if (reply->isSucceed()) {
      UserControl::SetProfileCode(code);
      // The picture code is set by now, and the answer comes last, so whoever is told finds
      // everything up to date.
      if (changed) changed();
    }
    Tell(answer, ResultOf(reply));
  };
  Account::changeProfileImage(onReply, code);
}

// The callback is taken by value so that it lives in the coroutine's frame across the wait; a
// reference could be dead by the next frame.
Task AnswerNextFrame(std::function<void(UserControl::UPDATE_MY_EFFECT_RESULT, ProvideList)> done) {
  co_await nextFrame();
  done(UserControl::UPDATE_MY_EFFECT_RESULT::Ok, {});
}

}  // namespace

namespace UserControl {

// --- The profile

const std::optional<PlayerInfo>& MyInfo() { return userState.myInfo; }
std::string InfoPopupTopColor() { return OfMyInfo(&PlayerInfo::uiColorTop, {}); }
std::string InfoPopupBottomColor() { return OfMyInfo(&PlayerInfo::uiColorBottom, {}); }
std::string StatusMessage() { return OfMyInfo(&PlayerInfo::stateMsg, {}); }
int64_t LeaderCard() { return OfMyInfo(&PlayerInfo::repCardInfo, {}).value_or(CardInfo()).cardObejctID; }
int32_t LeaderTheme() { return OfMyInfo(&PlayerInfo::repThemeCode, {}).value_or(-1); }
int16_t LeaderBackground() { return OfMyInfo(&PlayerInfo::repLobbyBgCode, {}).value_or(-1); }

void GetMyInfo(Answer answer) {
  if (!IsSignedInFor(answer)) return;
  auto onReply = [answer](const Handle& reply, const std::optional<PlayerInfo>& info) {
    // The player may have signed out while the request was under way, and the profile must not
    // land in the emptied state. A success without a record stores a blank profile, which counts
    // as loaded.
    if (reply->isSucceed() && IsOpened()) userState.myInfo = CopyOf(info.value_or(PlayerInfo()));
    Tell(answer, reply->code());
  };
  Account::getMyInfo(onReply, ObjectID());
}

void ChangeMyInfo(PlayerInfoCategory category, int64_t numberValue, std::string strValue, Answer answer) {
  if (!IsSignedInFor(answer)) return;
  auto onReply = [=](const Handle& reply) {
    // Without a loaded profile there is nothing to adjust; the next GetMyInfo brings the new
    // value.
    if (reply->isSucceed() && userState.myInfo) ChangeInfo(*userState.myInfo, category, numberValue, strValue);
    Tell(answer, reply->code());
  };
  Account::changeMyInfo(onReply, category, numberValue, strValue);
}

// --- Name, language, picture

void ValidNickname(std::string nickname, Answer answer) {
  if (!IsSignedInFor(answer)) return;
  Account::isValidNickname([answer](const Handle& reply) { Tell(answer, ResultOf(reply)); }, std::move(nickname));
}

void ChangeNickname(std::string nickname, Answer answer) {
  if (!IsSignedInFor(answer)) return;
  auto onReply = [=](const Handle& reply) {
    // A refused name changes nothing here: both the new name and its price wait for success.
    if (reply->isSucceed()) {
      SetNickname(nickname);
      PayForNickname();
    }
    Tell(answer, ResultOf(reply));
  };
  Account::changeNickname(onReply, nickname);
}

void ChangeLanguage(::Language language, Answer answer) {
  if (!IsSignedInFor(answer)) return;
  auto onReply = [=](const Handle& reply) {
    if (reply->isSucceed()) {
      // The language is set before the notice goes out, so those who redraw their text on it find
      // the new one.
      SetLanguage(language);
      TrackingControl::SetTargetingData("Language", std::to_string(int32_t(language)));
      UserEvents::Notify(EventKeys::TopViewText);
    }
    Tell(answer, ResultOf(reply));
  };
  Account::changeLanguage(onReply, language);
}

void ChangeProfileImage(const ProfileControl::Data& profile, Answer answer) {
  auto artist = ArtistControl::Find(profile.ArtistCode());
  // Copies the values out of the profile and the artist now, since the reply may come after both
  // references are gone. ChangePicture runs this on success alone, so a failed change sends no
  // events.
  auto tell = [code = profile.Code(), label = profile.AnalyticsData(), name = artist ? artist->ArtistName() : ""] {
    TrackingControl::TrackEvent(
        {.category = "02_information", .name = "accountInfomation", .values = {{"changeProfileImage", 1}}});
    TrackingControl::TrackEvent({
        .category = "02_information",
        .name = "profileImage",
        .parameter1 = label,
        .parameter2 = name,
        .values = {{"quantity", 1}, {name, 1}}
    });
    TrackingControl::SetTargetingData("Profile", std::to_string(code));
  };
  ChangePicture(profile.Code(), answer, tell);
}
void ChangeProfileImage(const ArtistControl::Data& artist, Answer answer) { ChangePicture(artist.Code(), answer); }

void GetBuyProfileImage(Answer answer) {
  Account::getBuyProfileImage([answer](const Handle& reply, const std::vector<int32_t>& codes) {
    // The set is emptied before the result is looked at, so after a failure no picture counts as
    // owned until codes are added again.
    ownProfiles.clear();
    if (reply->isSucceed()) std::ranges::for_each(codes, &AddOwnProfile);
    Tell(answer, ResultOf(reply));
  });
}
bool IsOwnProfile(int32_t code) { return ownProfiles.contains(code); }
void AddOwnProfile(int32_t code) {
  // Since -1 never gets in, IsOwnProfile(-1) is false. Adding a code twice does no harm in a set.
  if (code != -1) ownProfiles.insert(code);
}
void AddProfile(const std::vector<ProfileContext>& list) {
  for (auto& profile : list) AddOwnProfile(profile.profileCode);
}

// --- The account

void Leave(bool, std::string password, Answer answer) {
  auto onReply = [answer](const Handle& reply) {
    if (reply->isSucceed()) {
      Close();
      LoginControl::ClearAccount(true);
      TrackingControl::TrackEvent(
          {.category = "02_information", .name = "accountInfomation", .values = {{"deleteAccount", 1}}});
    }
    Tell(answer, ResultOf(reply));
  };
  // Provider and account code are read while sending, when the account is still there;
  // ClearAccount runs in the reply. A failure leaves the local account as it was.
  Account::leave(onReply, LoginControl::Provider(), LoginControl::AccountCode(), std::move(password));
}

// Calls back at once, inside this call, so the callback must not be empty.
void ChangeADID(std::function<void()> completed) { completed(); }  // this system gives no such id

void UpdateMyEffects(std::function<void(UPDATE_MY_EFFECT_RESULT, ProvideList)> done) {
  CoroutineTaskManager::AddTask(AnswerNextFrame(std::move(done)));
}

bool CheckDateOfBirth(const std::string& typed) {
  // One date serves both steps, so the birthday is checked and the age is counted against the same
  // day, even around midnight.
  auto today = DeviceDate();
  auto birthday = ToBirthday(typed, today);
  if (!birthday) return false;
  // The answer is stored before SetPlacement runs, so IsAgeLimit already gives the new one by
  // then. An invalid date has returned above and changes nothing.
  SetIsAgeLimit(IsOlderThan12(*birthday, today));
  VersionControl::SetDateOfBirth(NetworkControl::VersionOfDateOfBirth());
  ADControl::SetPlacement();
  return true;
}
// True means older than 12, whatever the name suggests. It goes past Prefs, so it needs no
// signed-in player and has no identifier in its key.
bool IsAgeLimit() { return engine::preferences().getInt(ageLimitKey) == 1; }
void SetIsAgeLimit(bool isOlder) { engine::preferences().setInt(ageLimitKey, isOlder); }

}  // namespace UserControl
