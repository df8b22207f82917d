#pragma once
#include "foundation/log.h"
#include "foundation/types.h"
#include "net/handler.h"
#include "net/records.h"

// What this folder asks of later ones: each stands for the operation of that name there, which fills it in when the
// program starts. Unset, it does nothing, or gives the answer that stands here.
namespace NetPorts {

using Answer = std::function<void(bool isOk)>;  // how a popup was closed

// A popup that nobody shows: said in the log, and closed in the next frame, so that no flow hangs.
template <class... A>
auto Unshown(std::string_view name) {
  return [name](A..., Answer answer) {
    DebugX::LogWarning("{0}: nobody shows this popup", name);
    if (answer) App::runOnMain([answer] { answer(false); });
  };
}

// --- Popups.
inline Delegate<void(int32_t code, Answer)> OpenNetworkFailedPopup = Unshown<int32_t>("OpenNetworkFailedPopup");
inline Delegate<void(int32_t code, Answer)> OpenNetworkIrreducibleFailedPopup =
    Unshown<int32_t>("OpenNetworkIrreducibleFailedPopup");
inline Delegate<void(std::string status, Answer)> OpenHttpErrorPopup = Unshown<std::string>("OpenHttpErrorPopup");
inline Delegate<void(Handle, Answer)> OpenLoginRestriction = Unshown<Handle>("OpenLoginRestriction");
inline Delegate<void(Answer)> OpenDuplicateLoginPopup = Unshown<>("OpenDuplicateLoginPopup");
inline Delegate<void(Answer)> OpenAssetDataUpdatedPopup = Unshown<>("OpenAssetDataUpdatedPopup");
inline Delegate<void(Answer)> OpenServerMainternancePopup = Unshown<>("OpenServerMainternancePopup");
inline Delegate<void(Answer)> OpenNetworkNotConnectedPopup_OneBtn_Retry =
    Unshown<>("OpenNetworkNotConnectedPopup_OneBtn_Retry");
inline Delegate<void(int32_t code, Answer)> OpenLocalePopup = Unshown<int32_t>("OpenLocalePopup");
inline Action OpenClientUpdatedPopup = [] { DebugX::LogWarning("OpenClientUpdatedPopup: nobody shows this popup"); };

struct PopupTexts {
  std::string icon, title, message, btnOkText, btnCancelText;
};
inline Delegate<void(PopupTexts, Answer)> OpenNoticePopup = Unshown<PopupTexts>("OpenNoticePopup");
// "System/Popup_Exception_2Btn", in front of all others; the back key counts as OK.
inline Delegate<void(PopupTexts, Answer)> OpenForemostPopup = Unshown<PopupTexts>("OpenForemostPopup");

struct ChosenServer {
  int32_t code = -1;
  std::string apiUrl, rankingUrl;
  bool useRankingUrl = false, useMaintenancePort = false;
};
inline Delegate<void(std::function<void(ChosenServer)>)> OpenSeverPopup;  // calls back only when closed with OK

// --- Waiting, texts, scenes, the program.
inline Action ActiveLoading, CompleteLoading;        // the indicator's first hold
inline Delegate<bool()> IsLoadingHeld;               // ... is taken
inline Action ActiveLoadingTwo, CompleteLoadingTwo;  // its second hold
inline Delegate<std::string(int32_t code)> GetString;
inline Delegate<std::string(int32_t code)> GetString_DeviceLanguage;  // before a language was chosen
inline Delegate<int32_t()> LanguageBuiltInType = [] { return 1; };    // 0: Korean
inline Delegate<int32_t()> SceneId;
inline Action AppSuspend, AppResume;
inline Delegate<void(bool)> SetEnableBackButton;
inline Action Reset = [] { DebugX::LogWarning("Reset: nobody restarts the game"); };
inline Action Quit = [] { App::quit(); };

// --- Downloads.
struct LoadedText {
  bool isSucceed = false;
  std::string text{}, error{};
};
void LoadTextByRequest(const std::string& url, std::function<void(LoadedText)> done);
// Ahead of all other downloads, and never from a cache.
inline Delegate<void(std::string url, std::function<void(LoadedText)> done)> LoadText = LoadTextByRequest;

// --- The device.
enum class AndroidPermission : int32_t {
  NONE,
  READ_PHONE_STATE,
  WRITE_EXTERNAL_STORAGE,
  READ_MEDIA_IMAGES,
  READ_MEDIA_VIDEO,
  READ_MEDIA_AUDIO,
  MAX
};
enum class PermissionAnswer : int32_t { Denied, Granted, AskAgain };  // AskAgain: after an explanation
inline Delegate<bool(AndroidPermission)> IsPermissionGranted = [](AndroidPermission) { return true; };
inline Delegate<void(AndroidPermission, std::function<void(PermissionAnswer)>)> RequestPermission =
    [](AndroidPermission, std::function<void(PermissionAnswer)> answer) { answer(PermissionAnswer::Granted); };
inline Delegate<void(AndroidPermission, Answer)> PermissionUpdatePopup =
    Unshown<AndroidPermission>("PermissionUpdatePopup");
inline Delegate<int32_t()> SDKInt;
inline Action GotoAppSettings;  // the system's page about this app
inline Delegate<int32_t()> BundleVersionCode;
inline Delegate<void(std::string url, std::function<void()> onHide)> ShowWebview =
    [](const std::string&, const std::function<void()>& onHide) {
      DebugX::LogWarning("ShowWebview: nobody shows pages");
      if (onHide) App::runOnMain(onHide);
    };
// The text that the device's key library holds under that number.
std::string KeyFromFile(int32_t provider, int32_t firstSize);
inline Delegate<std::string(int32_t provider, int32_t firstSize)> CopyStringManaged = KeyFromFile;

// --- Signing in.
inline Action OpenLogin;
inline Delegate<void(std::function<void(int32_t result)>)> UpdateAccessToken =
    [](const std::function<void(int32_t)>& done) { done(-1000); };  // nobody is signed in
inline Delegate<void(bool alsoQuarvAccount)> ClearAccount;
inline Delegate<bool()> IsGuest, IsLogined;

// --- The player.
inline Delegate<int64_t()> UserObjectID = [] { return int64_t(-1); };
inline Action CloseUser;
inline Action ClearFirstClearReward;
inline Delegate<void(int32_t cardID, int32_t level, int32_t grade, int64_t gotchaCardObjectID)> InitFirstClearReward;
inline Delegate<void(bool)> SetOpenMessagePopup;
inline Delegate<void(std::vector<int32_t>)> AddDuplicateBgCodes, AddDuplicateProfileCodes;
inline Delegate<int32_t()> ServerNoticeVersion;

// --- Tables that a reply fills.
inline Delegate<void(std::vector<Card>)> OpenCards;
inline Delegate<void(std::vector<Message>)> OpenMessages;
inline Delegate<void(std::vector<LiveThemeCard>)> OpenLiveThemeCards;
inline Delegate<void(const Json& musicList)> OpenRecords;

// --- Plays, events, missions.
inline Delegate<bool()> IsVimbrelLeague;  // the present play
inline Delegate<void(int32_t)> SetTicketCount;
inline Delegate<void(const Json& starPassStatus)> RefreshStarPassState;  // of the pass on display
inline Delegate<void(int16_t previousTier, int16_t currentTier)> SetTierInfo;
// Each stores the progress and gives the text of the notice: the mission's title.
inline Delegate<std::string(const MissionInfo&)> RefreshMission, RefreshEventMission, RefreshStarPassMission,
    RefreshMusicContentsMission;
inline Delegate<void(int32_t type, std::string text)> AddLocalNotice;
inline Delegate<void(int32_t)> SetMusicBattleWaitCount;

// --- Stores.
inline Delegate<int64_t(int16_t productCode)> FindLimitedCount;
inline Delegate<std::map<int16_t, int64_t>*()> LimitedCountMap;  // null until the store is open
inline Delegate<void(DateTime)> SetLimitedCountTime;

// Cards to choose from, as a push offers them: one entry of each list.
using TextLists = std::vector<std::vector<std::string>>;
inline Delegate<void(std::map<int16_t, int32_t> points, TextLists themes, std::vector<int32_t> grades)>
    SetPointRewardInfo;
inline Delegate<void(bool state, int32_t index, int32_t themeIndex, PaymentCategory, bool message)> SetPointRewardState;
inline Delegate<void(bool state, int64_t messageID, bool isLimited)> SetPointRewardMessage;
struct EventCards {
  TextLists themes;
  std::vector<int32_t> grades;
  TextLists groups, cards, artists;
  int32_t itemCode = 0;
  bool groupLimited = false;
};
inline Delegate<void(EventCards)> SetEventCardInfo;
inline Delegate<void(bool state, int64_t messageID, bool isLimited)> SetEventCardMessage;

}  // namespace NetPorts
