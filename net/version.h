#pragma once
#include "foundation/record.h"
#include "net/enums.h"

// Which app this is, which server it talks to, and which versions are in play.
class VersionControl {
 public:
  enum GAME_TYPE : int32_t {  // editions of the game
    OLVANE,
    TESMER,
    CORVINT,
    PARDEUX,
    HALVO,
    DRELMAR,
    THEVIMBREL,
    MARVIK,
    TOLLARIS,
    KELMORA,
    VENHALLO,
    ORVESSA,
    PIMMEREL,
    ZANDREL,
    FAYWICK,
    NORRITH,
    OLVANECN
  };
  enum TRACKING_TYPE : int32_t { None, Real, Dev };

  struct BuildConfig {  // Data/build.json
    int32_t buildNumber = 0;
    int32_t versionBuiltIn = 1;  // of the content packed into the app
    GAME_TYPE gameType = OLVANE;
    int32_t serverType = 0;
    bool useSelectableServer = false;  // a developer build: the server is chosen at the start
    Language buildLanguage = Language::enUS;
    Channel channel = Channel::ENGINE;
    bool useChannel = false;
    TRACKING_TYPE trackingType = None;
    bool trackingDebugMode = false;
    static const JsonFields& Fields();
  };

  static void Open();

  static const BuildConfig& Config();
  static int32_t BuildNumber() { return Config().buildNumber; }
  static int32_t VersionBuiltIn() { return Config().versionBuiltIn; }
  static Language BuildLanguage() { return Config().buildLanguage; }
  static bool IsSelectableServer() { return Config().useSelectableServer; }
  static GAME_TYPE GetGameType() { return Config().gameType; }
  static TRACKING_TYPE TrackingTypeValue() { return Config().trackingType; }
  static std::string TrackingTypeString();  // "real"
  static bool TrackingDebug() { return Config().trackingDebugMode; }

  // The server: the build's own, until a developer's choice takes its place.
  static void RedirectServer(int32_t serverType);
  static void ClearRedirectServerDatas();
  static void ClearDisplayRedirectServerDatas();  // the version text names the build's own server again
  static int32_t ServerType();                    // its code in the key vault's list
  static std::string ServerCode();                // as it stands in addresses
  static int32_t ServerNumber() { return ServerType() + 1; }
  static std::string DisplayServerCode();

  static std::string VersionString();  // "1.2.3"
  static int32_t VersionCode();
  static int32_t LastVersionCode();  // of the last run
  static int32_t VersionClientApi();
  static int32_t VersionClientAsset();
  static constexpr Channel TargetDevice = Channel::ANDROID;
  // Is the app older? Missing parts count as 0. Throws std::invalid_argument when a part is no number.
  static bool IsLessVersion(std::string_view cutlineVersion);
  static std::string VersionStringDistribution();  // for players
  static std::string VersionStringDevelopment();   // for error reports

  // The date-of-birth question: its version that the signed-in player has answered, 0 for none.
  static int32_t DateOfBirth();
  static void SetDateOfBirth(int32_t version);
  static bool IsDateOfBirth();  // the present version is answered
  static void SetIsDateOfBirth(bool);
  static void CheckDateOfBirth(int32_t version);
};
