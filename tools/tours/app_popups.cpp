/*
 * Lists the app's notices, from network errors and purchases to single parts of the game, each
 * with an example that opens it and the layout and texts that belong to it. Most entries call the
 * game's own opener, and the answer comes back through the Heard passed to it. Expected texts are
 * mostly codes; where a code isn't enough, Filled puts a value into a pattern and Device takes the
 * device's language. Refused makes up a failed reply for the openers that need one, and With fills
 * the parameters of layouts that are opened directly from the table.
 */
#include "app/popups/choose_server_popup.h"
#include "app/popups/notices/feature.h"
#include "app/popups/notices/network.h"
#include "app/popups/notices/purchase.h"
#include "app/uri_execute.h"
#include "foundation/format.h"
#include "net/key_vault.h"
#include "net/version.h"
#include "tools/tours/gallery_popups.h"

namespace {

using namespace ViewControl;
using namespace PopupTexts;
using Heard = PopupGallery::Heard;
using Line = PopupGallery::Line;

// Puts a value into a text that has a place for it, so that an entry can name the finished line.
// The pattern may be a bare code, because a Line can be made from one. The value is a std::string,
// which a number doesn't turn into, so a value that is itself a coded text has to be wrapped, as
// in Filled(60603003, Line(60603009)). An empty value is used too: the arena's calculating popup
// fills 60603003 with nothing.
Line Filled(const Line& pattern, const std::string& value) { return Text::Format(pattern, value); }
// Looks a code up in the language of the device instead of leaving the bare code in the entry. The
// permission popups use it for title, message and button alike; a bare code there would ask for
// the text by the ordinary way, which may be in another language.
Line Device(int32_t code) { return LocaleControl::GetString_DeviceLanguage(code); }

// Makes up the reply of a server that turned the player away, without sending anything. The login
// restriction popups read their case and their time from such a reply, so the code given here
// decides which text is expected: -3011 goes with pattern 40104021, the one for a time, and -3012
// with 40104022. Title and button are the same for both.
Handle Refused(int32_t code) {
  // An empty request is enough, since the reply is only handed to an opener and never sent from
  // here.
  auto reply = std::make_shared<NetworkHandler>(NetworkHandler::Request{});
  // Marks the call as one that the API refused, so the reply is consistent with the error code set
  // next.
  reply->status = NetworkHandler::FailedAPI;
  // The time is written with a fraction, "2024-01-02 10:00:00.0", while both entries expect
  // "2024-01-02 10:00:00". The difference is meant to be seen: the opener has to leave out the
  // last two characters before it fills the pattern. Whoever changes the time here must change it
  // in both entries as well.
  reply->response = {.code = code, .result = "2024-01-02 10:00:00.0", .invoke = {}};
  return reply;
}

// --- Popups with a record of their own; their openers fill it.

template <class Params>
Shared<Params> With(const char* title, const char* message, const char* ok = "OK", const char* cancel = "Cancel") {
  // Makes parameters of the type the layout needs and sets the four common texts. They are plain
  // words, not codes, so the popup shows them as they are whatever the language. OK and Cancel
  // have defaults, which is why an entry that uses them without change must expect exactly "OK"
  // and "Cancel". What else a layout needs is added by the caller to the result.
  auto params = std::make_shared<Params>();
  params->title = title;
  params->message = message;
  params->btnOkText = ok;
  params->btnCancelText = cancel;
  return params;
}

// Opens a layout that consists of a picture. No title, message or button text is set, and its
// entry therefore expects empty texts and an empty list of messages.
void ShowPicture(const Heard& heard) {
  auto params = std::make_shared<PopupParams>();
  // The picture comes from the game's own resources, so the entry needs no download and no file of
  // the gallery.
  params->imageTexture = Resources::load<Texture>("dev/card");
  // Sets both switches at once: the picture is to be shown in its native size, and the OK button
  // is to be an image, which fits the empty OK text expected in the table.
  params->imageTextureNativeSize = params->btnOkIsImage = true;
  // Heard is passed on as it is; OpenPopup accepts it as the handler of the result, so no closure
  // is needed around it.
  OpenPopup("System/Popup_Full_Image", params, heard);
}

// An opener that takes nothing but a Heard stands in the table by its name. One that needs more,
// such as an error code, a reason or a list of items, is wrapped in a lambda that supplies an
// example. Some lambdas leave their Heard unnamed because the opener has no use for it; then no
// answer comes back through it. Because the whole table is the result of a function, the texts and
// the address of the sign-up page are looked up when that function runs.
PopupGallery popups{[]() -> PopupGallery::Entries {
  // Messages are listed line by line as the popup shows them: error code -1004 stands as a second
  // message after its text, and a detail joins it after a line break, "-1004\nlate". An empty HTTP
  // status still leaves its frame, "(HTTP STATUS:)". For duplicate items the message is put
  // together from parts of code 98: the heading, one filled line for each name, and the ending,
  // which follows the last name without a break of its own. A last word, "quit" or "reset", marks
  // popups after which the game doesn't simply go on.
  return {
      // Name, how it is opened; its layout, title, messages, OK and Cancel
      // --- Network, server and sign-in
      {"OpenNetworkNotConnectedPopup",
       OpenNetworkNotConnectedPopup, {Exception2, 122002001, {122003001}, 122004001, 122004002}},
      {"OpenNetworkNotConnectedPopup_OneBtn_Retry",
       OpenNetworkNotConnectedPopup_OneBtn_Retry, {Exception1, 122002001, {122003001}, 122004001}},
      {"OpenNetworkNotConnectedIrreduciblePopup",
       OpenNetworkNotConnectedIrreduciblePopup, {Exception1, 122002001, {122003001}, 122004002}},
      {"OpenNetworkNotConnectedPopup_OneBtn_OK",
       OpenNetworkNotConnectedPopup_OneBtn_OK, {Exception1, 122001002, {122001003}, 122104001}},
      {"OpenDownloadByDataWarningPopup_WithSetupWifi",
       OpenDownloadByDataWarningPopup_WithSetupWifi, {Exception2, 114004103, {121603002}, 121604001, 121604003}},
      {"OpenDownloadFailedPopup", OpenDownloadFailedPopup, {Exception1, 121702001, {121703001}, 121704001}},
      {"OpenNetworkFailedPopup",
       [](Heard heard) { OpenNetworkFailedPopup(-1004, heard); },
       {Exception2, 121802001, {121303001, "-1004"}, 121304001, 121304004}},
      {"OpenNetworkIrreducibleFailedPopup",
       [](Heard heard) { OpenNetworkIrreducibleFailedPopup(-1004, heard, "late"); },
       {Exception1, 121802001, {121303002, "-1004\nlate"}, 121304001}},
      {"OpenHttpErrorPopup",
       [](Heard heard) { OpenHttpErrorPopup("503", heard); },
       {Exception2, 121802001, {121303001, "(HTTP STATUS:503)"}, 121304001, 121304004}},
      {"OpenHttpIrreducibleErrorPopup",
       [](Heard heard) { OpenHttpIrreducibleErrorPopup("", heard); },
       {Exception1, 121802001, {121303002, "(HTTP STATUS:)"}, 121304001}},
      {"OpenAssetDataUpdatedPopup", OpenAssetDataUpdatedPopup, {Exception1, 121502001, {121503001}, 121504001}},
      {"OpenClientUpdatedPopup",
       [](Heard) { OpenClientUpdatedPopup(); },
       {Exception1, 123102001, {123103001}, 123104001},
       "quit"},
      {"OpenDuplicateLoginPopup", OpenDuplicateLoginPopup, {Exception1, 120602001, {120603001}, 120604001}},
      {"OpenServerMainternancePopup", OpenServerMainternancePopup, {Exception1, 122102001, {122103001}, 122104001}},
      {"OpenClientStorageErrorPopup",
       [](Heard heard) { OpenClientStorageErrorPopup(28, heard); },
       {Exception1, 121902001, {121903001, "28"}, 121904001}},
      {"OpenGetDataFailedPopup",
       [](Heard heard) { OpenGetDataFailedPopup(-1, heard); },
       {Exception1, 126102001, {126103001, "-1"}, 126104001}},
      {"OpenLoginSessionExpiredPopup",
       [](Heard heard) { OpenLoginSessionExpiredPopup(-1, heard); },
       {Exception1, 126122001, {126123001, "-1"}, 126124001}},
      {"OpenLoginRestriction for a time",
       [](Heard heard) { OpenLoginRestriction(Refused(-3011), heard); },
       {Exception1, 40104023, {Filled(40104021, "2024-01-02 10:00:00")}, 40104024}},
      {"OpenLoginRestriction",
       [](Heard heard) { OpenLoginRestriction(Refused(-3012), heard); },
       {Exception1, 40104023, {Filled(40104022, "2024-01-02 10:00:00")}, 40104024}},
      {"OpenTryLoginTooMuchTime",
       [](Heard) { OpenTryLoginTooMuchTime(); },
       {Notice1, TitleOf(1001), {MessageOf(1001)}, ButtonOf(1001)},
       "quit"},
      {"OpenNeedPolicyCheckAgreePopup", OpenNeedPolicyCheckAgreePopup, {Notice1, 120803007, {120803008}, 120803009}},
      {"OpenAdFailedToLoadPopup",
       [](Heard heard) { OpenAdFailedToLoadPopup("no advertisement", heard); },
       {Exception1, TitleOf(18), {MessageOf(18), "no advertisement"}, ButtonOf(18)}},
      {"OpenAdLoadingPopup",
       [](Heard heard) { OpenAdLoadingPopup("still loading", heard); },
       {Exception1, TitleOf(2600), {MessageOf(2600), "still loading"}, ButtonOf(2600)}},
      {"PermissionUpdatePopup READ_PHONE_STATE",
       [](Heard heard) { PermissionUpdatePopup(NetPorts::AndroidPermission::READ_PHONE_STATE, heard); },
       {Notice1, Device(120803001), {Device(120803004)}, Device(120803003)}},
      {"PermissionUpdatePopup WRITE_EXTERNAL_STORAGE",
       [](Heard heard) { PermissionUpdatePopup(NetPorts::AndroidPermission::WRITE_EXTERNAL_STORAGE, heard); },
       {Notice1, Device(120803001), {Device(120803005)}, Device(120803003)}},
      {"PermissionUpdatePopup READ_MEDIA_VIDEO",
       [](Heard heard) { PermissionUpdatePopup(NetPorts::AndroidPermission::READ_MEDIA_VIDEO, heard); },
       {Notice1, Device(120803001), {Device(120803014)}, Device(120803003)}},
      {"PermissionUpdatePopup READ_MEDIA_AUDIO",
       [](Heard heard) { PermissionUpdatePopup(NetPorts::AndroidPermission::READ_MEDIA_AUDIO, heard); },
       {Notice1, Device(120803001), {Device(120803015)}, Device(120803003)}},

      // --- Shortages and purchases
      {"OpenDiamondShortagePopup", OpenDiamondShortagePopup, {Notice1, 60402001, {60403001}, 60404001}},
      {"OpenRhythmPointShortagePopup", OpenRhythmPointShortagePopup, {Notice1, 60402001, {60403002}, 60404001}},
      {"OpenQuarvCoinShortagePopup", OpenQuarvCoinShortagePopup, {Notice1, 60402001, {21600002}, 60404001}},
      {"OpenHeadphoneShortagePopup", OpenHeadphoneShortagePopup, {Notice1, 60402001, {60403003}, 60404001}},
      {"OpenBuyFailedByInvenFullPopup", OpenBuyFailedByInvenFullPopup, {Notice1, 60402001, {60403004}, 60404001}},
      {"OpenBuyFailedByMaxCardInvenExpandPopup",
       OpenBuyFailedByMaxCardInvenExpandPopup, {Notice1, 60402001, {60403005}, 60404001}},
      {"OpenItemUpdatePopup", OpenItemUpdatePopup, {Notice1, 60402001, {21700020}, 60404001}},
      {"OpenDisableSendGift", OpenDisableSendGift, {Notice1, 60402001, {60403006}, 60404001}},
      {"OpenDiamondShortagePopup2", OpenDiamondShortagePopup2, {Notice2, 60402001, {60403001}, 60404001, 60204002}},
      {"OpenRhythmPointShortagePopup2",
       OpenRhythmPointShortagePopup2, {Notice2, 60402001, {60403002}, 60404001, 60204002}},
      {"OpenMicShortagePopup", OpenMicShortagePopup, {Notice1, 123402001, {900000007}, 900000003}},
      {"OpenSucceedBuyProfilePopup", OpenSucceedBuyProfilePopup, {Notice1, 60302001, {40504005}, 60304001}},
      {"OpenCannotBuyProfilePopup", OpenCannotBuyProfilePopup, {Notice1, 60702001, {40504006}, 60304001}},
      {"OpenBuySucceedPopup", OpenBuySucceedPopup, {Notice1, 60302001, {60303001}, 60304001}},
      {"OpenBuyFailedByCanceledPopup", OpenBuyFailedByCanceledPopup, {Notice1, 61302001, {61303001}, 61304001}},
      {"OpenBuyFailedByIAPMarketPopup", OpenBuyFailedByIAPMarketPopup, {Notice1, 60602001, {60603001}, 60604001}},
      {"OpenBuyFailedByIAPMarketWithMessagePopup",
       [](Heard heard) { OpenBuyFailedByIAPMarketWithMessagePopup("closed", heard); },
       {Notice1, 60602001, {Filled(60603003, "closed")}, 60604001}},
      {"OpenBuyFailedFromChannelPopup", OpenBuyFailedFromChannelPopup, {Notice1, 62602001, {62603001}, 62604001}},
      {"OpenBuyFailedByExceptPopup", OpenBuyFailedByExceptPopup, {Notice1, 62302001, {62303001}, 62304001}},
      {"OpenBuyFailedByExceptPopup without an opener",
       [](Heard) { OpenBuyFailedByExceptPopup(); },
       {Notice1, 62302001, {62303001}, 62304001},
       "reset"},
      {"OpenRestartWithAlreadyPurchase",
       [](Heard) { OpenRestartWithAlreadyPurchase(); },
       {Notice1, 60602001, {60603002}, 60604001},
       "reset"},
      {"OpenIapRetryPopup", OpenIapRetryPopup, {Notice2, 62442001, {62443001}, 62444001, 62444002}},
      {"OpenIapNetworkErrorPopup",
       [](Heard heard) { OpenIapNetworkErrorPopup(7, heard, "lost"); },
       {Exception1, 61102001, {61103001, "7\nlost"}, 61104001}},
      {"OpenInAppPurchasePopup_ExceededNumberOfPurchases",
       OpenInAppPurchasePopup_ExceededNumberOfPurchases, {Notice1, 65101002, {65101003}, 65101004}},
      {"OpenInAppPurchasePopup_InvalidPurchaseExcept",
       [](Heard heard) { OpenInAppPurchasePopup_InvalidPurchaseExcept(7, heard); },
       {Exception1, 60602001, {60603001, "7"}, 60604001},
       "reset"},
      {"OpenInAppPurchasePopup_NetworkExcept",
       [](Heard heard) { OpenInAppPurchasePopup_NetworkExcept(7, heard); },
       {Exception1, 61102001, {61103001, "7"}, 61104001},
       "reset"},
      {"OpenInAppPurchasePopup_IapUnavailableExcept",
       OpenInAppPurchasePopup_IapUnavailableExcept, {Notice1, 60602001, {60603010}, 60604001}},
      {"OpenInAppPurchasePopup_IapStoreFailedExcept",
       OpenInAppPurchasePopup_IapStoreFailedExcept, {Notice1, 60602001, {60603010}, 60604001}},
      {"OpenInAppPurchasePopup_NotImplementedExcept",
       OpenInAppPurchasePopup_NotImplementedExcept, {Notice1, 123302001, {123303001}, 123304001}},
      {"OpenInAppPurchasePopup_ApiNotImplementedExcept",
       OpenInAppPurchasePopup_ApiNotImplementedExcept, {Notice1, 123402001, {123403001}, 123404001}},
      {"OpenInAppPurchasePopup_IapAppleExcept_BadJson",
       OpenInAppPurchasePopup_IapAppleExcept_BadJson, {Notice1, 60602001, {Filled(60603003, Line(60603009))}, 60604001}},
      {"OpenInAppPurchasePopup_IapAppleExcept_BadData",
       OpenInAppPurchasePopup_IapAppleExcept_BadData, {Notice1, 60602001, {Filled(60603003, Line(60603004))}, 60604001}},
      {"OpenInAppPurchasePopup_IapAppleExcept_InvalidReceipt",
       OpenInAppPurchasePopup_IapAppleExcept_InvalidReceipt, {Notice1, 60602001, {Filled(60603003, Line(60603005))}, 60604001}},
      {"OpenInAppPurchasePopup_IapAppleExcept_InvalidSharedSecretKey",
       OpenInAppPurchasePopup_IapAppleExcept_InvalidSharedSecretKey, {Notice1, 60602001, {Filled(60603003, Line(60603006))}, 60604001}},
      {"OpenInAppPurchasePopup_IapAppleExcept_InvalidReceiveServer",
       OpenInAppPurchasePopup_IapAppleExcept_InvalidReceiveServer, {Notice1, 60602001, {Filled(60603003, Line(60603007))}, 60604001}},
      {"OpenInAppPurchasePopup_IapAppleExcept_Subscription",
       OpenInAppPurchasePopup_IapAppleExcept_Subscription, {Notice1, 60602001, {Filled(60603003, Line(60603008))}, 60604001}},
      {"OpenInAppPurchasePopup_IapGoogleExcept_GoogleIabV3AlreadyOwned",
       OpenInAppPurchasePopup_IapGoogleExcept_GoogleIabV3AlreadyOwned, {Notice1, 60602001, {Filled(60603003, Line(60603011))}, 60604001}},
      {"OpenStoreDetailPopup",
       [](Heard heard) { OpenStoreDetailPopup("What is in it", heard); },
       {Notice1, 63202001, {"What is in it"}, 63204001}},
      {"OpenPopupStoreDetailPopup",
       [](Heard heard) { OpenPopupStoreDetailPopup("What is in it", heard); },
       {Notice1, 63202001, {"What is in it"}, 63204001}},
      {"OpenDuplicateItemInfoPopup",
       [](Heard heard) { OpenDuplicateItemInfoPopup(std::array<std::string, 2>{"Night sky", "Blue room"}, heard); },
       {Notice2,
        TitleOf(98),
        {MessageOf(98) + "\n" + Filled(MessageOf(98, 1), "Night sky") + "\n" + Filled(MessageOf(98, 1), "Blue room") +
         MessageOf(98, 2)},
        ButtonOf(98, 1),
        ButtonOf(98)}},

      // --- Single parts of the game
      {"OpenCadBookDetailHelpPopup",
       OpenCadBookDetailHelpPopup, {Notice1, TitleOf(2003), {MessageOf(2003)}, ButtonOf(2003)}},
      {"OpenMonthlyAchievementPopup",
       OpenMonthlyAchievementPopup, {Notice1, TitleOf(86), {MessageOf(86)}, ButtonOf(86)}},
      {"OpenGetRecordErrorPopup", OpenGetRecordErrorPopup, {Notice1, TitleOf(89), {MessageOf(89)}, ButtonOf(89)}},
      {"GetUserInfoFailedPopup", GetUserInfoFailedPopup, {Notice1, TitleOf(2055), {MessageOf(2055)}, ButtonOf(2055)}},
      {"GetUserCardbookInfoFailedPopup",
       GetUserCardbookInfoFailedPopup, {Notice1, TitleOf(2056), {MessageOf(2056)}, ButtonOf(2056)}},
      {"InventoryThemeEquipFailedPopup",
       InventoryThemeEquipFailedPopup, {Notice1, TitleOf(2057), {MessageOf(2057)}, ButtonOf(2057)}},
      {"InventoryAllUnEquipFailedPopup",
       InventoryAllUnEquipFailedPopup, {Notice1, TitleOf(2058), {MessageOf(2058)}, ButtonOf(2058)}},
      {"InventoryLockFailedPopup",
       InventoryLockFailedPopup, {Notice1, TitleOf(2059), {MessageOf(2059)}, ButtonOf(2059)}},
      {"OpenGetMusicBattleInfoFailedPopup",
       OpenGetMusicBattleInfoFailedPopup, {Notice1, TitleOf(2209), {MessageOf(2209)}, ButtonOf(2209)}},
      {"OpenNotMatchDayPopup", OpenNotMatchDayPopup, {Notice1, TitleOf(2207), {MessageOf(2207)}, ButtonOf(2207)}},
      {"OpenNotOpenMusicBattlePopup",
       OpenNotOpenMusicBattlePopup, {Notice1, TitleOf(2206), {MessageOf(2206)}, ButtonOf(2206)}},
      {"OpenNotPlayTimePopup", OpenNotPlayTimePopup, {Notice1, TitleOf(2205), {MessageOf(2205)}, ButtonOf(2205)}},
      {"OpenMusicBattlePlayCountExceedPopup",
       OpenMusicBattlePlayCountExceedPopup, {Notice1, TitleOf(2213), {MessageOf(2213)}, ButtonOf(2213)}},
      {"OpenMusicBattleEndSeasonPopup",
       OpenMusicBattleEndSeasonPopup, {Notice1, TitleOf(2204), {MessageOf(2204)}, ButtonOf(2204)}},
      {"OpenMusicBattleRewardInfoPopup",
       OpenMusicBattleRewardInfoPopup, {Notice1, TitleOf(2203), {MessageOf(2203)}, ButtonOf(2203)}},
      {"OpenUnAvailableCard", OpenUnAvailableCard, {Notice1, TitleOf(100), {MessageOf(100)}, ButtonOf(100)}},
      {"OpenArenaEnterEndTimePopup", OpenArenaEnterEndTimePopup, {Notice1, TitleOf(78), {MessageOf(78)}, ButtonOf(78)}},
      {"OpenLiveThemeLivePhotoLoadFailPopup",
       OpenLiveThemeLivePhotoLoadFailPopup, {"System/Popup_Notice_Blind_1Btn", TitleOf(99), {MessageOf(99)}, ButtonOf(99)}},
      {"OpenArenaIsNotProgress",
       [](Heard heard) { OpenArenaIsNotProgress("The season begins on Monday.", heard); },
       {Notice1, TitleOf(82), {"The season begins on Monday."}, ButtonOf(82)}},
      {"OpenInventoryFullPopup",
       OpenInventoryFullPopup, {"Custom/Popup_Inventory_Full", 100602001, {100603001}, 100604001}},
      {"OpenSelectCardFullPopup", OpenSelectCardFullPopup, {Exception1, 100602001, {21704023}, 100604001}},
      {"OpenMusicBattleJoinDenied", OpenMusicBattleJoinDenied, {Notice1, 185000601, {185001210}, 185000903}},
      {"OpenPointRewardItemDetail",
       [](Heard heard) { OpenPointRewardItemDetail(60303001, heard); },
       {Notice1, 181470002, {60303001}, 21600000}},
      {"OpenArenaEndCalculatingPopup",
       OpenArenaEndCalculatingPopup, {Notice1, 60602001, {Filled(60603003, "")}, 60604001}},
      {"OpenNotEnteredArenaTimePopup", OpenNotEnteredArenaTimePopup, {Notice1, 123402001, {900000007}, 900000003}},
      {"OpenNotATimeReceiveFreeMICPopup",
       OpenNotATimeReceiveFreeMICPopup, {Notice1, 123402001, {900000007}, 900000003}},
      {"OpenAlreadyReceivedFreeDailyMICPopup",
       OpenAlreadyReceivedFreeDailyMICPopup, {Notice1, 123402001, {900000007}, 900000003}},
      {"OpenFailedEntryArenaConditionPopup",
       [](Heard heard) { OpenFailedEntryArenaConditionPopup(2, heard); },
       {Notice1, 123402001, {900000007}, 900000003}},
      {"OpenSucceedRecieveFreeMicPopup",
       [](Heard heard) { OpenSucceedRecieveFreeMicPopup(3, heard); },
       {Notice1, 123402001, {900000007}, 900000003}},

      // --- Any text
      {"OpenNoticePopup_Portrait",
       [](Heard heard) { OpenNoticePopup_Portrait(Texts{0, 60302001, 60303001, 60304001}.Params(), heard); },
       {"System/Popup_Notice_1Btn_Portrait", 60302001, {60303001}, 60304001}},
      {"OpenUnknownPopup",
       [](Heard heard) { OpenUnknownPopup("code 7", heard); },
       {Notice1, 123302001, {Line(123303001) + "\n\ncode 7"}, 123304001}},
      {"OpenDebugPopup",
       [](Heard heard) { OpenDebugPopup("one", "two", "three", heard); },
       {"System/Popup_Debug_3Text", "DEBUG ERROR", {"one", "two", "three"}, "EXIT"}},
      {"OpenWarningCheckPopup",
       [](Heard heard) { OpenWarningCheckPopup("price", heard); },
       {Notice1, "ERROR VALUE", {"price"}, "close"}},
      {"OpenWebSignUpPopup",
       OpenWebSignUpPopup, {Notice2,
        0,
        {Filled(200110010, KeyVault::ETCInfo().GetRegisterUrl(VersionControl::ServerType()))},
        200110011,
        200110012}},

      // --- With more than texts
      {"three texts",
       [](Heard heard) {
         // The single message is left empty because this layout takes its texts from a list.
         // Title, OK and Cancel come from With, the latter two by its defaults, and the entry
         // repeats them word for word.
         auto params = With<PopupParams>("Nickname", "");
         // The order counts: the three texts go to the layout's lines in this order, and the entry
         // expects them in the same one. The middle one is the example name, between the sentence
         // that leads to it and the warning.
         params->messageList = {"You will be called", "Rhythm", "It can be changed once."};
         // The layout is opened directly, not through an opener of the game, so the parameters
         // made above are all that it gets to show.
         OpenPopup("System/Popup_Confirm_2Btn", params, heard);
       }, {"System/Popup_Confirm_2Btn",
        "Nickname",
        {"You will be called", "Rhythm", "It can be changed once."},
        "OK",
        "Cancel"}},
      {"a picture", ShowPicture, {"System/Popup_Full_Image", "", {}, ""}},
      {"OpenSeverPopup", [](Heard) { OpenSeverPopup([](auto&) {}); }, {"System/Popup_Server", "", {}, "OK"}},
      {"a download that failed",
       [](Heard heard) { OpenPopup("System/Popup_Gauge_Failed", With<PopupParams>("Download", "It failed."), heard); },
       {"System/Popup_Gauge_Failed", "Download", {"It failed."}, "OK", "Cancel"}},
  };
}};

}  // namespace
