#include "app/popup_root.h"
#include "app/popups/feature.h"
#include "app/popups/network.h"
#include "app/popups/purchase.h"
#include "app/uri_execute.h"
#include "app/wait.h"
#include "engine/drive.h"
#include "engine/layout_files.h"
#include "foundation/task_manager.h"
#include "net/key_vault.h"
#include "net/version.h"
#include "tools/demo/open_texts.h"
#include "tools/tours/popup_gallery.h"

namespace {

using namespace ViewControl;
using Heard = PopupGallery::Heard;
using Line = PopupGallery::Line;

std::vector<PopupGallery::Entries (*)()>& Lists() {  // filled before main
  static std::vector<PopupGallery::Entries (*)()> lists;
  return lists;
}

// --- Texts

Line Filled(const Line& pattern, const std::string& value) { return Text::Format(pattern, value); }

Line Device(int32_t code) { return LocaleControl::GetString_DeviceLanguage(code); }

// Of the popups that the tables describe.
Line Title(int32_t code) { return LocaleControl::GetString(code, LocaleType::Title); }
Line Message(int32_t code, int32_t index = 0) { return LocaleControl::GetString(code, LocaleType::Message, index); }
Line Button(int32_t code, int32_t index = 0) { return LocaleControl::GetString(code, LocaleType::Button, index); }

Handle Refused(int32_t code) {
  auto reply = std::make_shared<NetworkHandler>(NetworkHandler::Request{});
  reply->status = NetworkHandler::FailedAPI;
  reply->response = {.code = code, .result = "2024-01-02 10:00:00.0", .invoke = {}};
  return reply;
}

PopupGallery popups{[]() -> PopupGallery::Entries {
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
       {Notice1, Title(1001), {Message(1001)}, Button(1001)},
       "quit"},
      {"OpenNeedPolicyCheckAgreePopup", OpenNeedPolicyCheckAgreePopup, {Notice1, 120803007, {120803008}, 120803009}},
      {"OpenAdFailedToLoadPopup",
       [](Heard heard) { OpenAdFailedToLoadPopup("no advertisement", heard); },
       {Exception1, Title(18), {Message(18), "no advertisement"}, Button(18)}},
      {"OpenAdLoadingPopup",
       [](Heard heard) { OpenAdLoadingPopup("still loading", heard); },
       {Exception1, Title(2600), {Message(2600), "still loading"}, Button(2600)}},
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
      {"OpenMicShortagePopup", OpenMicShortagePopup, {Notice1, 0, {}, 0}},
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
        Title(98),
        {Message(98) + "\n" + Filled(Message(98, 1), "Night sky") + "\n" + Filled(Message(98, 1), "Blue room") +
         Message(98, 2)},
        Button(98, 1),
        Button(98)}},

      // --- Single parts of the game
      {"OpenCadBookDetailHelpPopup", OpenCadBookDetailHelpPopup, {Notice1, Title(2003), {Message(2003)}, Button(2003)}},
      {"OpenMonthlyAchievementPopup", OpenMonthlyAchievementPopup, {Notice1, Title(86), {Message(86)}, Button(86)}},
      {"OpenGetRecordErrorPopup", OpenGetRecordErrorPopup, {Notice1, Title(89), {Message(89)}, Button(89)}},
      {"GetUserInfoFailedPopup", GetUserInfoFailedPopup, {Notice1, Title(2055), {Message(2055)}, Button(2055)}},
      {"GetUserCardbookInfoFailedPopup",
       GetUserCardbookInfoFailedPopup, {Notice1, Title(2056), {Message(2056)}, Button(2056)}},
      {"InventoryThemeEquipFailedPopup",
       InventoryThemeEquipFailedPopup, {Notice1, Title(2057), {Message(2057)}, Button(2057)}},
      {"InventoryAllUnEquipFailedPopup",
       InventoryAllUnEquipFailedPopup, {Notice1, Title(2058), {Message(2058)}, Button(2058)}},
      {"InventoryLockFailedPopup", InventoryLockFailedPopup, {Notice1, Title(2059), {Message(2059)}, Button(2059)}},
      {"OpenGetMusicBattleInfoFailedPopup",
       OpenGetMusicBattleInfoFailedPopup, {Notice1, Title(2209), {Message(2209)}, Button(2209)}},
      {"OpenNotMatchDayPopup", OpenNotMatchDayPopup, {Notice1, Title(2207), {Message(2207)}, Button(2207)}},
      {"OpenNotOpenMusicBattlePopup",
       OpenNotOpenMusicBattlePopup, {Notice1, Title(2206), {Message(2206)}, Button(2206)}},
      {"OpenNotPlayTimePopup", OpenNotPlayTimePopup, {Notice1, Title(2205), {Message(2205)}, Button(2205)}},
      {"OpenMusicBattlePlayCountExceedPopup",
       OpenMusicBattlePlayCountExceedPopup, {Notice1, Title(2213), {Message(2213)}, Button(2213)}},
      {"OpenMusicBattleEndSeasonPopup",
       OpenMusicBattleEndSeasonPopup, {Notice1, Title(2204), {Message(2204)}, Button(2204)}},
      {"OpenMusicBattleRewardInfoPopup",
       OpenMusicBattleRewardInfoPopup, {Notice1, Title(2203), {Message(2203)}, Button(2203)}},
      {"OpenUnAvailableCard", OpenUnAvailableCard, {Notice1, Title(100), {Message(100)}, Button(100)}},
      {"OpenArenaEnterEndTimePopup", OpenArenaEnterEndTimePopup, {Notice1, Title(78), {Message(78)}, Button(78)}},
      {"OpenLiveThemeLivePhotoLoadFailPopup",
       OpenLiveThemeLivePhotoLoadFailPopup, {"System/Popup_Notice_Blind_1Btn", Title(99), {Message(99)}, Button(99)}},
      {"OpenArenaIsNotProgress",
       [](Heard heard) { OpenArenaIsNotProgress("The season begins on Monday.", heard); },
       {Notice1, Title(82), {"The season begins on Monday."}, Button(82)}},
      {"OpenInventoryFullPopup",
       OpenInventoryFullPopup, {"Custom/Popup_Inventory_Full", 100602001, {100603001}, 100604001}},
      {"OpenSelectCardFullPopup", OpenSelectCardFullPopup, {Exception1, 100602001, {21704023}, 100604001}},
      {"OpenMusicBattleJoinDenied", OpenMusicBattleJoinDenied, {Notice1, 185000601, {185001210}, 185000903}},
      {"OpenPointRewardItemDetail",
       [](Heard heard) { OpenPointRewardItemDetail(60303001, heard); },
       {Notice1, 181470002, {60303001}, 21600000}},
      {"OpenArenaEndCalculatingPopup", OpenArenaEndCalculatingPopup, {Notice1, 60602001, {60603003}, 60604001}},
      {"OpenNotEnteredArenaTimePopup", OpenNotEnteredArenaTimePopup, {Notice1, 0, {}, 0}},
      {"OpenNotATimeReceiveFreeMICPopup", OpenNotATimeReceiveFreeMICPopup, {Notice1, 0, {}, 0}},
      {"OpenAlreadyReceivedFreeDailyMICPopup", OpenAlreadyReceivedFreeDailyMICPopup, {Notice1, 0, {}, 0}},
      {"OpenFailedEntryArenaConditionPopup",
       [](Heard heard) { OpenFailedEntryArenaConditionPopup(2, heard); },
       {Notice1, 0, {}, 0}},
      {"OpenSucceedRecieveFreeMicPopup",
       [](Heard heard) { OpenSucceedRecieveFreeMicPopup(3, heard); },
       {Notice1, 0, {}, 0}},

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
  };
}};

}  // namespace

PopupGallery::PopupGallery(Entries (*entries)()) { Lists().push_back(entries); }

PopupGallery::Entries PopupGallery::All() {
  Entries all;
  for (auto list : Lists()) std::ranges::move(list(), std::back_inserter(all));
  return all;
}

namespace {

// --- What is looked for in each

Rect PlaceOf(const Object& object) {  // in the world
  Rect rect = object.rect();
  Vec2 least{1e9, 1e9}, most{-1e9, -1e9};
  for (Vec2 corner : {Vec2(rect.x, rect.y), Vec2(rect.x + rect.width, rect.y + rect.height)}) {
    Vec3 at = object.toWorld().point({corner.x, corner.y, 0});
    least = {std::min(least.x, at.x), std::min(least.y, at.y)};
    most = {std::max(most.x, at.x), std::max(most.y, at.y)};
  }
  return {least.x, least.y, most.x - least.x, most.y - least.y};
}

bool Overlap(const Rect& a, const Rect& b) {
  return a.x < b.x + b.width && b.x < a.x + a.width && a.y < b.y + b.height && b.y < a.y + a.height;
}

bool Holds(const Rect& outer, const Rect& inner) {
  return inner.x >= outer.x - 0.5 && inner.y >= outer.y - 0.5 && inner.x + inner.width <= outer.x + outer.width + 0.5 &&
         inner.y + inner.height <= outer.y + outer.height + 0.5;
}

struct Check {
  std::vector<std::string> faults;
  std::string name;

  void Expect(bool isRight, std::string_view what) {
    if (!isRight) faults.push_back(fmt::format("{}: {}", name, what));
  }
  void Same(std::string_view part, const std::string& shown, const std::string& expected) {
    Expect(shown == expected, fmt::format("{} is \"{}\" in place of \"{}\"", part, shown, expected));
  }

  void Texts(const Popup& popup, const PopupGallery::Looks& looks) {
    auto label = [](const ButtonCache& button) {
      return button.gameObject && button.gameObject->activeInHierarchy() ? button.Text() : "";
    };
    Same("the title", popup.TitleString(), looks.title);
    Same("OK", label(popup.btnOk), looks.ok);
    Same("Cancel", label(popup.btnCancel), looks.cancel);
    for (size_t i = 0; i < looks.messages.size(); ++i)
      Same(fmt::format("message {}", i), popup.GetMessageString(int(i)), looks.messages[i]);
  }

  void Layout(const Popup& popup) {
    auto screen = PlaceOf(*popup.object());
    std::vector<Rect> buttons;
    for (auto& button : popup.object()->allInChildren<engine::Button>()) {
      auto place = PlaceOf(*button->object());
      Expect(Holds(screen, place), button->object()->path() + " leaves the screen");
      for (auto& other : buttons) Expect(!Overlap(place, other), button->object()->path() + " covers another button");
      buttons.push_back(place);
    }
    Expect(!buttons.empty(), "there is no way out");
    for (auto& text : popup.object()->allInChildren<Label>())
      if (!text->bestFit && !text->object()->getInParents<ScrollView>())
        Expect(text->preferredHeight() <= text->object()->rect().height + 0.5, text->object()->path() + " is cut off");
  }
};

void WalkPopups(Headless& game) {
  Object::create("Tasks")->add<CoroutineTaskManager>();
  auto add = [](std::string_view fragment) { return makeTree("fragments", fragment, "", {}); };
  add("overlays");
  add("popup_root");
  auto scene = Object::create("scene", {}, true);  // what lies behind them
  scene->add<Canvas>();
  scene->add<Image>()->color = Color(0.1f, 0.35f, 0.4f);
  demo::openTexts();

  Check check;
  for (auto [language, word] : {
           std::pair(Language::koKR, "ko"), {Language::enUS, "en"}
  }) {
    LocaleControl::SetLanguageCode(language);
    for (auto& entry : PopupGallery::All()) {
      check.name = fmt::format("{} {}", word, entry.name);
      for (auto way : {"btnOk", "btnCancel", "btnX", "back"}) {
        Heard heard;
        entry.open(heard);
        game.run(0.1);
        auto popup = Popup::Focused();
        if (!popup || !popup->IsOpened()) {
          check.Expect(false, "nothing opened");
          break;
        }
        if (way == std::string_view("btnOk")) {
          check.Expect(entry.looks.popup.ends_with(popup->object()->name), "it is a " + popup->object()->name);
          check.Texts(*popup, entry.looks);
          check.Layout(*popup);
          game.stop(check.name);
        }
        if (!entry.then.empty()) {  // what these do to the game, tests see
          popup->Abort();
          break;
        }
        auto& button = way == std::string_view("btnOk")       ? popup->btnOk
                       : way == std::string_view("btnCancel") ? popup->btnCancel
                                                              : popup->btnX;
        if (way == std::string_view("back"))
          popup->OnBack();
        else if (button.gameObject && button.gameObject->activeInHierarchy())
          game.tap(button.gameObject);
        else {
          popup->Abort();
          continue;
        }
        game.runUntil([] { return !Wait::IsActive(); });  // what follows may take its time
        check.Expect(!popup || !popup->IsOpened(), fmt::format("{} leaves it open", way));
        check.Expect(heard.told->size() == 1, fmt::format("{} is told {} times", way, heard.told->size()));
      }
    }
  }
  if (!check.faults.empty()) throw std::runtime_error(fmt::format("{}", fmt::join(check.faults, "\n")));
}

Tour tour{"popups", WalkPopups};

}  // namespace
