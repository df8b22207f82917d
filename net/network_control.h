#pragma once
#include "foundation/signal.h"
#include "net/handler.h"
#include "net/ports.h"

// Brings the connection to the game server up: which server it is, whether it takes this app and this player now, and
// what time it has. The entry and title screens look at the states every frame and show what they mean.
class NetworkControl {
 public:
  enum STATE : int {
    None,
    CheckServerUrl,
    CheckServerUrlFailed,  // no manifest
    CheckServerUrlExcept,  // an unreadable one
    CheckServerStatus,
    CheckServerStatusFailed,
    CheckClientIP,
    MaintenanceWebview,  // the end: a page is to be shown
    NeedsAppUpdate,      // the end, too
    Complete
  };
  static std::string_view NameOf(STATE);
  enum SERVER_STATE : int { Unknwon, Online, Maintenance, TimeOut, Updated, Error, Failed };

  static void Open();  // again after a reset, and when the player retries
  static void Close();
  static bool IsOpened();
  static void Update();  // once a frame

  static STATE State();
  static bool IsMaintenanceChecked();  // MaintenanceWebview and NeedsAppUpdate are final from now on
  static bool IsDone();                // the server has answered, or can't be reached
  static bool IsValid() { return State() == Complete; }
  static SERVER_STATE ServerState();
  static int32_t ServerStateErrCode();
  static std::string ServerStateErrHttpStatus();

  // From the server's manifest.
  static std::string MaintenanceUrl();  // empty: there is no maintenance
  static std::string ProbabilityUrl();
  static std::string OfferwallSuffix();
  static std::string TitleBackgroundUrl();  // "{0}": number of the picture
  static int32_t TitleBackgroundCount();
  static std::string TitleBackgroundVideoUrl();
  static int32_t VersionOfDateOfBirth();
  static bool IsQuarvAccountDev();
  static std::string GetMusicRankingAddress(int32_t musicCode, int32_t worldRecordCode, bool isSummary);

  // Kept on the device.
  static bool IsTermsAndPolicy();  // accepted as they are now
  static void SetTermsAndPolicy(bool);
  static bool IsOfferwallTutorialFinish();
  static void SetOfferwallTutorialFinish(bool);

  // Where the player is, as the server says.
  static void GetRegionInfo(std::function<void()> callback);
  static std::string Region();      // "KR"; "EN" until the server has told
  static bool CheckDownloadable();  // songs are fetched anew before each play

  // When the device's clock has run away from the server's, asks for the time again and suspends the scene meanwhile:
  // true. Not during a play, which it would disturb; then it is done at the next chance.
  static bool CheckTimeSync();
  static inline float TimeSyncCheckRange = 10;  // seconds

  static void OpenMaintenanceNoticeURL();  // quits when the page is closed
};
