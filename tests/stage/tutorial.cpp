/*
 * Takes a new player through the plays that teach, the reports of finished steps and the whole way
 * to the question about the account. The fixtures put game and server at the same step, then drive
 * the screens by the names of their objects. TutorialAssist tells the end of the way through a
 * callback, and the tests compare what the game believes with what the server holds. Much of the
 * state is static, so the destructors put it back for the next test.
 */
#include "app/overlays/fade.h"
#include "app/overlays/loading_indicator.h"
#include "app/popups/view_control.h"
#include "app/texts/locale.h"
#include "cards/inventory_control.h"
#include "content/pending.h"
#include "content/start/asset_control.h"
#include "login/login_control.h"
#include "stage/game_control.h"
#include "stage/tutorial_assist.h"
#include "stage/tutorial_control.h"
#include "tests/support/signed_in_game.h"
#include "wallet/user_wallet.h"

// The first steps of a new player.

using namespace GameControl;

namespace {

struct NewPlayer : SignedInGame {
  SceneControl::Stage<Scene> loading{SCENE_TYPE::IngameLoading};

  NewPlayer() { setStep(TutorialStep::NONE); }
  ~NewPlayer() {
    // These are statics and outlive the object; a lock left on would reach into the next test.
    PlayMode = {};
    SceneControl::IsTutorialBackbuttonLock = ViewControl::IsEscapeTitle = false;
  }
  // The step is held twice, by TutorialControl and in the player's data at the server. Both are
  // set, or the two would disagree from the start.
  void setStep(TutorialStep step) {
    TutorialControl::SetStep(step);
    player([step](auto& player, auto&) { player.user["tutorialStep"] = int64_t(step); });
  }
};

}  // namespace

TEST(Tutorial, playsThatTeach) {
  NewPlayer game;
  struct Case {
    const char* name;
    bool (*begin)();
    // The lesson has a setter of its own. Calibration goes by the step: from AUTOSYNC_PLAY on it
    // counts as done, so its row moves the step.
    std::function<void(bool isDone)> setDone;
    PLAYMODE_TYPE mode;
  } cases[] = {
      {"the lesson",  &TutorialControl::PlayInGameTutorial,   &TutorialControl::SetInGameTutorialDone,
       PLAYMODE_TYPE::Tutorial},
      {"calibration", &TutorialControl::PlayTutorialAutoSync,
       [&](bool isDone) { game.setStep(isDone ? TutorialStep::AUTOSYNC_PLAY : TutorialStep::NONE); },
       PLAYMODE_TYPE::AutoSync},
  };
  for (auto& c : cases) {
    SCOPED_TRACE(c.name);
    // The case before leaves its own mode here, which would blur the check of the next one.
    PlayMode = {};
    game.openScene(SCENE_TYPE::Title);
    // What is done already must not begin again: the call says false, and two seconds later the
    // title is still there.
    c.setDone(true);
    EXPECT_FALSE(c.begin());
    game.run(2);
    EXPECT_EQ(SceneControl::SceneId(), SCENE_TYPE::Title);

    c.setDone(false);
    EXPECT_TRUE(c.begin());
    EXPECT_TRUE(game.runUntil([] { return SceneControl::SceneId() == SCENE_TYPE::IngameLoading; }, 3));
    EXPECT_EQ(PlayMode, c.mode);
    EXPECT_TRUE(SceneControl::IsTutorialBackbuttonLock);
    ASSERT_TRUE(game.runUntil(&game.IsSettled));
    Fade::Close();
  }
}

TEST(Tutorial, aStepBringsItsCardsOnce) {
  NewPlayer game;
  // Reports a step and waits for the answer. If none comes, the result is {0, 0}, which differs
  // from the expected 1000 and so fails the comparison instead of throwing.
  auto report = [&](TutorialStep step) {
    std::optional<std::pair<int32_t, size_t>> answer;
    TutorialControl::TutorialStepComplete(
        step, [&](int32_t result, const ProvideList& rewards) { answer = {result, rewards.size()}; });
    game.runUntil([&] { return answer.has_value(); });
    return answer.value_or(std::pair<int32_t, size_t>());
  };
  using Answer = std::pair<int32_t, size_t>;
  EXPECT_EQ(report(TutorialStep::AUTOSYNC_PLAY), Answer(1000, 0));
  EXPECT_EQ(report(TutorialStep::PROFILE_SETTING), Answer(1000, 1));
  // A repeated report succeeds as well, but without the card, so sending it twice brings no second
  // reward.
  EXPECT_EQ(report(TutorialStep::PROFILE_SETTING), Answer(1000, 0)) << "that begins anew";
  game.server.fault("Game.tutorialStepComplete", "code -9000", 1);
  EXPECT_EQ(report(TutorialStep::PROFILE_SETTING).second, 0u);
}

// --- The way through all steps.

namespace {

struct FirstSteps : NewPlayer {
  std::optional<bool> isReset;  // how it ended

  explicit FirstSteps(bool isDownloaded = true) {
    if (!isDownloaded) {  // another test may have been that far
      AssetControl::Open(true);
      AssetControl::Close();
      return;
    }
    // The paths go before the start, so that the download has none of them to fetch and can come
    // to its end.
    AssetControl::ClearDownloadPaths();
    AssetControl::StartResourceDownload();
    runUntil(&AssetControl::IsResourceDownloadComplete);
  }
  ~FirstSteps() {
    // Closed first, because its callback holds a pointer to this object.
    TutorialAssist::Close();
    AssetControl::SetReturnTitle(false);
    LoginControl::SetResetCard(false);
    LoginControl::SetupAccount(AuthProvider::GUEST, SNSPlatformType::NONE, "", "");
  }
  void open() {
    // The callback's value is false when the player is let through and true when the game has to
    // begin again. Until then isReset stays empty.
    TutorialAssist::Open([this](bool reset) { isReset = reset; });
  }
  void chooseGroup() {  // with a picture of one of its artists, and a background
    for (auto choice : {"Popup_ChangeGroup/itemBase/2", "Popup_Info_ChangeProfileNew/itemBase/0",
                        "Popup_Info_ChangeProfileNew/bgItemBase/0"}) {
      // The choices open one after the other, so the next one is awaited by its name in the dump,
      // and until no loading indicator covers it.
      ASSERT_TRUE(runUntil([&] { return !LoadingIndicator::IsActive() && !dump(choice).empty(); })) << choice;
      run(0.5);
      tap(choice);
    }
  }
  // Goes through the popups by their buttons, until that one asks.
  void reachAccount() {
    auto title = LocaleControl::GetString(20802001);
    // 300 rounds of 0.2 seconds give the popups a minute, not counting the time spent in
    // chooseGroup().
    for (int i = 0; i < 300; ++i) {
      run(0.2);
      auto popup = Popup::Focused();
      if (popup && popup->object()->name == "Popup_ChangeGroup") chooseGroup();
      // A popup whose OK is missing or still locked gets another round; a tap now would be lost.
      if (!popup || !popup->btnOk || !popup->btnOk.Interactable()) continue;
      // Returns without a tap, so the question stays open and the test chooses the answer.
      if (popup->TitleString() == title) return run(1);  // the wheel has gone by then
      tap(popup->object()->name + "/btnOk");
    }
    FAIL() << "nobody asks about the account";
  }
  // Counts at the server, so a card that was given twice shows even if the game didn't notice.
  int cards() {
    int count = 0;
    player([&](auto& player, auto&) { count = int(player.list("cards", "all").size()); });
    return count;
  }
};

}  // namespace

TEST(FirstSteps, whoHasTakenThemIsLetThrough) {
  FirstSteps game;
  game.setStep(TutorialStep::PROFILE_SETTING);
  game.open();
  // An empty optional doesn't equal false, so this also proves that the callback came, and without
  // any time running.
  EXPECT_EQ(game.isReset, false);
}

TEST(FirstSteps, theDownloadComesFirst) {
  FirstSteps game(false);
  game.open();
  EXPECT_TRUE(game.runUntil([&] { return game.isReset.has_value(); }));
  EXPECT_EQ(game.isReset, true);
  EXPECT_TRUE(AssetControl::IsReturnTitle());
  // The fixture began at NONE; the step has moved on although the resources are still to come.
  EXPECT_EQ(TutorialControl::Step(), TutorialStep::AUTOSYNC_PLAY);
}

TEST(FirstSteps, aGroupItsCardsAndTheAccount) {
  for (auto fault : {"", "lost"}) {  // the last answer: "try again" doesn't bring the cards twice
    SCOPED_TRACE(fault);
    FirstSteps game;
    int before = game.cards();
    if (*fault) game.server.fault("Game.tutorialStepComplete", fault, 1);
    game.open();
    game.reachAccount();
    // The same 30 in both rounds: with the lost answer the request is made again, and the server
    // must not add another 30.
    EXPECT_EQ(game.cards(), before + 30);
    // Asks whether there is a value at all: while the question is open, nothing has ended yet.
    EXPECT_FALSE(game.isReset);
    game.back();
    game.run(1);
    EXPECT_EQ(game.isReset, false);
    EXPECT_TRUE(LoginControl::IsCreatedNow());
    EXPECT_EQ(TutorialControl::Step(), TutorialStep::PROFILE_SETTING);
  }
}

TEST(FirstSteps, beginningAnew) {
  FirstSteps game;
  // An account with a platform, so that there is something to be given up; the destructor sets the
  // guest again.
  LoginControl::SetupAccount(AuthProvider::GUEST, SNSPlatformType::GOOGLE, "somebody", "token");
  // The counter outlives a single test, so it is compared with its value from before and not with
  // a fixed number.
  int changers = UserControl::NicknameChanger();
  game.open();
  game.reachAccount();
  game.tap("btnCancel");
  EXPECT_TRUE(game.runUntil([&] { return game.isReset.has_value(); }));
  EXPECT_EQ(game.isReset, true);
  // The server must have dropped the cards as well as the game's own inventory, or they would
  // return with the next sign-in.
  EXPECT_EQ(game.cards(), 0);
  EXPECT_EQ(InventoryControl::CardMapCount(), 0);
  EXPECT_EQ(TutorialControl::Step(), TutorialStep::NONE);
  EXPECT_EQ(UserControl::NicknameChanger(), changers + 1);
  EXPECT_EQ(game.wallet(), game.serverWallet());
  EXPECT_TRUE(LoginControl::ResetCard());
}
