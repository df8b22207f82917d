#pragma once
#include "foundation/record.h"
#include "net/enums.h"

// What differs between editions of the game and must not stand in code: servers, service keys, page addresses. Shipped
// as Data/KeyVaultData.json and only read.
//   KeyVault::ETCInfo().GetTosUrl()
class KeyVault {
 public:
  struct AdsData {
    struct ADUnitID {
      std::string lobbyID, messageID, rewardID, normalCardPackID, premiumCardPackID, gamePlayID, cardRefreshID;
      static const JsonFields& Fields();
    };
    std::string mediationAppKeyAndroid, mediationAppKeyIOS;
    ADUnitID androidDev, androidRelease, iOSDev, iOSRelease;

    // Of the set in use, which is always the live Android one.
    std::string GetMediationAppKey() const;
    std::string GetADUnitID(ADType) const;  // empty for the kinds that have none
    static const JsonFields& Fields();
  };

  struct WebClientIdData {
    std::string webClientID;  // for signing in with Google
    static const JsonFields& Fields();
  };

  struct GameControlData {
    int16_t musicAutoSync = 0;      // the song by which the timing is calibrated
    int32_t materialCardGroup = 0;  // the group that marks cards for enhancement
    static const JsonFields& Fields();
  };

  struct NetworkControlData {
    enum ManifestType : int { OLVANE, TESMER, ETC };  // how the manifest's address is built
    std::string manifestHead;
    ManifestType manifestType = OLVANE;

    std::string GetManifestURL(bool isRealServer, std::string_view serverCode, std::string_view versionString,
                               int64_t dateTimeToUnixTimeMs) const;
    static const JsonFields& Fields();
  };

  struct OfferwallData {
    std::string realAndroidKey, devAndroidKey, realIOSKey, devIOSKey;
    const std::string& CurrentAndroidKey() const { return realAndroidKey; }
    const std::string& CurrentIOSKey() const { return realIOSKey; }
    static const JsonFields& Fields();
  };

  struct SecondOfferwallData {
    struct KeyInfo {
      std::string appKey, hashKey;
      static const JsonFields& Fields();
    };
    KeyInfo devAndroid, realAndroid, devIOS, realIOS;
    const KeyInfo& CurrentKeyInfo() const { return realAndroid; }
    static const JsonFields& Fields();
  };

  struct LoginControlData {
    std::string sequentialLoginEnter, sequentialLoginLeave;  // of the login queue; {0}: its caller fills it in
    static const JsonFields& Fields();
  };

  struct QuarvAccountAPIData {
    std::string apiHeader;  // "Authorization" for the maker's account service
    static const JsonFields& Fields();
  };

  struct ETCData {
    std::string sequentialRequestHeader;  // "Accept" for the login queue
    std::string shortProjectName;
    std::string tosURL, termsURL, privacyURL, privacyPolicyURL;  // {0}: language, {1}: the project's name
    std::string registerURL;                                     // {0}: "" or "stage.", {1}: language
    bool isArabicLanguage = false, isTurkishLanguage = false, isChineseLanguage = false, isJapaneseLanguage = false;

    std::string GetLocalCode() const;  // the language in which the pages are shown
    std::string GetTosUrl() const;
    std::string GetTermsUrl() const;
    std::string GetPrivacyUrl() const;
    std::string GetPrivacyPolicyUrl() const;
    std::string GetRegisterUrl(int32_t serverType) const;
    static const JsonFields& Fields();
  };

  struct SelectGroupCardPackImageData {
    int16_t selectGroupCardPack = 0;
    static const JsonFields& Fields();
  };

  struct ProvidableItemCashQuarvCoinData {
    int16_t quarvCoin = 0, freeQuarvCoin = 0;  // item codes of the maker's coin
    static const JsonFields& Fields();
  };

  struct RehearsalDeckSettingData {
    int32_t cardMaxLevel = 0;
    int16_t deckInfoIndex = 0;
    static const JsonFields& Fields();
  };

  struct InGameTutorialData {
    int16_t musicCode = 0;
    std::vector<int32_t> memberArr;
    std::string step2Start, step2End, step3Start, step3End, step4Start, step4End, step5Start, step5End;  // "3-1":
                                                                                                         // measure-beat
    static const JsonFields& Fields();
  };

  struct SupportEmailAddressData {
    std::string eMail;
    static const JsonFields& Fields();
  };

  struct DeepLinkData {
    std::string appPageLink;
    static const JsonFields& Fields();
  };

  struct ServerSetting {
    struct DataSet {
      std::string name;
      int32_t code = 0;        // the server type
      std::string serverCode;  // in addresses
      bool isRealServer = false;
      static const JsonFields& Fields();
    };
    std::vector<DataSet> serverList;

    const DataSet* Find(int32_t code) const;
    // For a code that isn't in the list: false, "" or -1, with a warning.
    bool IsRealServer(int32_t code) const;
    std::string GetName(int32_t code) const;
    std::string GetServerCode(int32_t code) const;
    int32_t GetRealServerCode() const;
    static const JsonFields& Fields();
  };

  static const KeyVault* Instance();  // null when it can't be read

  // They throw when there is no vault.
  static const AdsData& AdsInfo() { return Opened().adsData; }
  static const WebClientIdData& WebClientIdDataInfo() { return Opened().webClientIdData; }
  static const GameControlData& GameControlDataInfo() { return Opened().gameControlData; }
  static const NetworkControlData& NetworkControlInfo() { return Opened().networkControlData; }
  static const OfferwallData& OfferwallDataInfo() { return Opened().offerwallData; }
  static const SecondOfferwallData& SecondOfferwallInfo() { return Opened().secondOfferwallData; }
  static const LoginControlData& LoginControlInfo() { return Opened().loginControlData; }
  static const QuarvAccountAPIData& QuarvAccountAPIInfo() { return Opened().quarvAccountAPIData; }
  static const ETCData& ETCInfo() { return Opened().etcData; }
  static const SelectGroupCardPackImageData& SelectGroupCardPackImageInfo() {
    return Opened().selectGroupCardPackImageData;
  }
  static const ProvidableItemCashQuarvCoinData& ProvidableItemCashQuarvCoinInfo() {
    return Opened().providableItemCashQuarvCoinData;
  }
  static const RehearsalDeckSettingData& RehearsalDeckSettingInfo() { return Opened().rehearsalDeckSettingData; }
  static const InGameTutorialData& InGameTutorialInfo() { return Opened().inGameTutorialData; }
  static const SupportEmailAddressData& SupportEmailAddressInfo() { return Opened().supportEmailAddressData; }
  static const DeepLinkData& DeepLinkInfo() { return Opened().deepLinkData; }
  static const ServerSetting& ServerSettingInfo() { return Opened().serverSetting; }

  AdsData adsData;
  WebClientIdData webClientIdData;
  GameControlData gameControlData;
  NetworkControlData networkControlData;
  OfferwallData offerwallData;
  SecondOfferwallData secondOfferwallData;
  LoginControlData loginControlData;
  QuarvAccountAPIData quarvAccountAPIData;
  ETCData etcData;
  SelectGroupCardPackImageData selectGroupCardPackImageData;
  ProvidableItemCashQuarvCoinData providableItemCashQuarvCoinData;
  RehearsalDeckSettingData rehearsalDeckSettingData;
  InGameTutorialData inGameTutorialData;
  SupportEmailAddressData supportEmailAddressData;
  DeepLinkData deepLinkData;
  ServerSetting serverSetting;
  static const JsonFields& Fields();

 private:
  static const KeyVault& Opened();
};
