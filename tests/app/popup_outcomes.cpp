#include "app/popups/notices/feature.h"
#include "app/popups/notices/network.h"
#include "app/popups/notices/purchase.h"
#include "app/ports/carddata.h"
#include "app/ports/store.h"
#include "app/ports/themes.h"
#include "app/ports/wallet.h"
#include "app/restart.h"
#include "app/texts/locale.h"
#include "data/storage.h"
#include "tests/app/popup_stage.h"
#include "tests/net/kept_ports.h"

namespace {

using namespace ViewControl;

// Texts of popups, without which those that are known by a code don't open.
void describe(std::span<const int32_t> codes) {
  std::vector<Shared<LocalePopupData>> rows;
  for (int32_t code : codes) rows.emplace_back(std::make_shared<LocalePopupData>())->code32 = code;
  Storage<int32_t, LocalePopupData>::Open(rows, [](auto& row) { return row.code32; });
  LocalePopupControl::Open();
}

struct Ends : PopupStage {
  KeptPorts ports;
  std::string heard;
  std::function<void(bool)> hear = [this](bool yes) { heard += yes ? "true " : "false "; };

  void press(void (Popup::*how)() = &Popup::OnOk) {
    game.step();
    (*Popup::Focused().*how)();
    game.step();
  }
};

}  // namespace

// What can't go on ends the game or starts it all over; nobody waits for an answer then.
TEST(PopupOutcomes, endOfTheGame) {
  struct Case {
    std::string_view name;
    void (*open)();
    bool quits;
  } cases[] = {
      {"client updated",   [] { OpenClientUpdatedPopup(); },                        true },
      {"queue",            [] { OpenTryLoginTooMuchTime(); },                       true },
      {"nobody waits",     [] { OpenBuyFailedByExceptPopup(); },                    false},
      {"already received", [] { OpenInAppPurchasePopup_AlreadyReceived(); },        false},
      {"network",          [] { OpenInAppPurchasePopup_NetworkExcept(1); },         false},
      {"invalid",          [] { OpenInAppPurchasePopup_InvalidPurchaseExcept(1); }, false},
  };
  bool hasQuit = false;
  Delegate<void(LogLevel, const std::string&, const std::string&)> listen =
      [&](LogLevel, const std::string& text, const std::string&) { hasQuit |= text == "ENGINE_EXTENSION_QUIT"; };
  for (auto& c : cases) {
    Ends stage;
    describe(std::array{1001});
    Log::written.add(listen);
    hasQuit = false;
    c.open();
    EXPECT_FALSE(hasQuit || Restart::IsRestarting()) << c.name;
    stage.press(&Popup::OnX);
    EXPECT_EQ(hasQuit, c.quits) << c.name;
    EXPECT_EQ(Restart::IsRestarting(), !c.quits) << c.name;
    if (Restart::IsRestarting()) Restart::Complete();
    Log::written.remove(listen);
  }
}

TEST(PopupOutcomes, purchase) {
  using enum IAP_RESULT;
  struct Case {
    IAP_RESULT result;
    std::string told;  // once the player has read it
  } cases[] = {
      {Ok,                        "true "},
      {Cancel,                    "true "},
      {AlreadyReceived,           ""     },
      {NetworkExcept,             ""     },
      {InvalidPurchaseExcept,     ""     },
      {IapUnavailableExcept,      "true "},
      {IapStoreFailedExcept,      "true "},
      {NotImplementedExcept,      "true "},
      {ApiNotImplementedExcept,   "true "},
      {ExceededNumberOfPurchases, "true "},
      {Except,                    "true "},
      {IAP_RESULT(-5),            "true "},
  };
  for (auto& c : cases) {
    Ends stage;
    OpenInAppPurchaseResultPopup({}, 0, c.result, 7, stage.hear);
    EXPECT_EQ(stage.heard, "");
    stage.press();
    EXPECT_EQ(stage.heard, c.told) << int(c.result);
    EXPECT_EQ(Restart::IsRestarting(), c.told.empty()) << int(c.result);
    if (Restart::IsRestarting()) Restart::Complete();
  }
}

// A membership is told by its own notice, from which the mailbox opens. The store is refreshed meanwhile.
TEST(PopupOutcomes, membership) {
  Ends stage;
  describe(std::array{19});
  std::function<void(bool)> closeMailbox;
  std::string stored;
  stage.ports.port(Ports::StoreControl_GetMembership) = [](auto answer) { answer(1000); };
  stage.ports.port(Ports::CardPackYearControl_Find) = [](int32_t product) {
    return product == 3 ? std::optional(Ports::CardPackYear{.Name = "1", .iconPath = {}}) : std::nullopt;
  };
  stage.ports.port(Ports::MessageAssist_Open) = [&](auto closed) { closeMailbox = closed; };
  stage.ports.port(Ports::UserControl_SetLastTimeMembership) = [&](const std::string& product, int64_t) {
    stored += product;
  };

  OpenInAppPurchaseResultPopup({}, 3, IAP_RESULT::Ok, 0, stage.hear);
  stage.press();
  EXPECT_EQ(stage.heard + stored, "3");
  closeMailbox(false);
  EXPECT_EQ(stage.heard, "true ");

  OpenMembershipCompletePopup({}, 3, stage.hear);
  stage.press(&Popup::OnX);
  OpenMembershipCompletePopup({}, 4, stage.hear);  // no such product: no notice
  EXPECT_EQ(stage.heard, "true true true ");
  EXPECT_EQ(stored, "33");
}

// Without texts or layout nobody waits in vain.
TEST(PopupOutcomes, nothingToShow) {
  Ends stage;
  describe({});
  auto done = [&] { stage.heard += "done "; };
  OpenCadBookDetailHelpPopup(done);
  OpenUnAvailableCard(stage.hear);
  OpenLocalePopup(105, stage.hear);
  OpenDuplicateItemInfoPopup({}, [&](auto& result) { stage.hear(result.isOk); });
  OpenAdLoadingPopup("late", [&](auto popup, auto& result) { stage.hear(popup || result.isOk); });
  OpenLiveThemeLivePhotoLoadFailPopup(done);
  EXPECT_EQ(std::exchange(stage.heard, ""), "done false false false false done ");
  EXPECT_FALSE(Popup::Focused());
  OpenPopup("Custom/Nothing", PopupStage::notice(),
            [&](auto popup, auto& result) { stage.hear(popup || result.isOk); });
  PlayPurchaseDonePopup(nullptr, stage.hear, true, true, true, StoreBuyType::NONE);
  EXPECT_EQ(stage.heard, "false false ");
}

// A row with a placeholder that nobody fills.
TEST(PopupOutcomes, wrongPlaceholder) {
  Ends stage;
  auto text = std::make_shared<LocaleData>();
  text->code32 = 5;
  text->koKR = text->enUS = "{0} of {3}";
  Storage<int32_t, LocaleData>::Open({text}, [](auto& row) { return row.code32; });
  auto popup = std::make_shared<LocalePopupData>();
  popup->code32 = 7;
  popup->messages = {5};
  Storage<int32_t, LocalePopupData>::Open({popup}, [](auto& row) { return row.code32; });
  LocalePopupControl::Open();
  OpenLocalePopupMessageFormat(7, "one", stage.hear);
  stage.game.step();
  EXPECT_TRUE(Popup::Focused()->GetMessageString().starts_with("one of")) << Popup::Focused()->GetMessageString();
  stage.press();
  EXPECT_EQ(stage.heard, "true ");
  Storage<int32_t, LocaleData>::Close();
}

TEST(PopupOutcomes, risenGroups) {
  Ends stage;
  std::string forgotten;
  auto group = [&](const char* name, bool isRisen, std::vector<Ports::CardBookGroup> subGroups = {}) {
    Ports::CardBookGroup made;
    made.IsGradeup = isRisen;
    made.ForgetGradeup = [&, name] { forgotten += name; };
    made.SubGroupList = std::move(subGroups);
    return made;
  };
  stage.ports.port(Ports::CardBookControl_MyGroups) = [&] {
    return std::vector{group("a ", false),
                       group("b ", true, {group("b1 ", true), group("b2 ", false), group("b3 ", true)})};
  };
  bool isDone = false;
  OpenCardBookGradeupPopup([&] { isDone = true; }, false);
  EXPECT_TRUE(stage.game.runUntil([&] { return isDone; }));
  EXPECT_EQ(forgotten, "b1 b3 b ");
}

TEST(PopupOutcomes, collections) {
  Ends stage;
  auto done = [&] { stage.heard += "done "; };
  OpenMyCollectionPopupOrCardBookScene(done, {});  // without live themes: the card book, at once
  EXPECT_EQ(stage.heard, "done ");
  stage.ports.port(Ports::LiveThemeControl_IsLiveThemeOpen) = [] { return true; };
  OpenMyCollectionPopupOrCardBookScene(done, {});  // no such popup yet: no user has closed it
  EXPECT_EQ(stage.heard, "done ");
}
