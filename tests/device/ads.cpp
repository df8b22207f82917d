#include "app/overlays/loading_indicator.h"
#include "app/popups/popup.h"
#include "app/popups/view_control.h"
#include "app/ports/login.h"
#include "app/ports/wallet.h"
#include "app/restart.h"
#include "app/system_control.h"
#include "app/texts/locale.h"
#include "device/ads/ad_assist.h"
#include "device/ads/ad_control.h"
#include "device/ads/basic_offerwall.h"
#include "device/kits/stand_ins.h"
#include "device/ports.h"
#include "net/time_control.h"
#include "net/version.h"
#include "tests/app/started_game.h"
#include "tests/support/log_lines.h"
#include "tools/demo/open_texts.h"

namespace {

struct Ads : StartedGame {
  using enum ADType;
  // Callbacks append here instead of assigning, so an answer given twice reads "no no " and fails
  // the comparison. Tests empty it with std::exchange between steps.
  std::string heard;

  ~Ads() { StandIns::Clear(); }
  Ads() {
    becomePlayer();
    TimeControl::Open({});
    // whenAgain and countdown reckon their watch times from CurrentTimeUnixMs, so the clock has to
    // be synced before a test body runs.
    game.runUntil(&TimeControl::IsSynced);
    demo::openTexts();
    // With the age known, an offerwall opens without the question; offersAskForTheAge sets this
    // back to false to get it.
    VersionControl::SetIsDateOfBirth(true);
    LoadingIndicator::Complete();
    bool isThere = false;
    // The answer comes by callback. Waiting for it keeps it out of the middle of a test, and
    // isThere, captured by reference, must still exist when it comes.
    ADControl::GetAdminInfo([&](int32_t) { isThere = true; });
    game.runUntil([&] { return isThere; });
  }
  // Answers the popup that is up, and goes on.
  std::string answer(void (Popup::*how)()) {
    // Waits up to 4 s of game time. Running out of it gives "none", which is also the expected
    // result where no popup may come, so such a case costs the whole wait.
    if (!game.runUntil([] { return Popup::Focused() && Popup::Focused()->IsOpened(); }, 4)) return "none";
    auto popup = Popup::Focused();
    // Read before the button's method runs, as that may close the popup. Without a message in slot
    // 1 the title stands for the popup.
    auto message = popup->GetMessageString(1).empty() ? popup->TitleString() : popup->GetMessageString(1);
    (*popup.*how)();
    return message;
  }
  void open(ADType type, int32_t popup) {
    ADAssist::Open(type, popup, [this](bool isWatched) { heard += isWatched ? "watched " : "no "; });
  }
};

}  // namespace

// A case passes up to two popups: the question, answered with OK, then the reason for a failure. A
// video paid to its end has no second popup, so answer returns "none"; the same "paid" cut by the
// player ends as "no ".
TEST_F(Ads, eachEndOfAVideo) {
  struct Case {
    std::string video;
    bool isCut;  // the player closes it
    std::string popup, heard;
  } cases[] = {
      {"paid",                 false, "none",                            "watched "},
      {"paid",                 true,  "The video was closed early.",     "no "     },
      {"closed",               false, "The video was closed early.",     "no "     },
      {"showError:too dark",   false, "too dark",                        "no "     },
      {"loadError:no network", false, "no network",                      "no "     },
      {"noAd",                 false, "The rewarded ad failed to load.", "no "     },
      {"expired",              false, "not requested or downloaded yet", "no "     },
  };
  RewardedAdsScript::Instance()->StartPreload();
  game.run(1);
  for (auto& c : cases) {
    SCOPED_TRACE(c.video);
    // Set before LoadAD, because endings such as loadError belong to loading and not to showing.
    StandIns::Set("video", c.video);
    RewardedAdsScript::Instance()->LoadAD(GamePlay);
    game.run(0.3);
    open(GamePlay, 2200);
    EXPECT_EQ(answer(&Popup::OnOk), "Free play");
    game.run(0.3);
    if (c.isCut) game.tap("Video/Close");
    EXPECT_EQ(answer(&Popup::OnOk), c.popup);
    // Waits for the first answer; the 0.2 s after it give a wrong second one time to turn up in
    // heard.
    game.runUntil([&] { return !heard.empty(); });
    game.run(0.2);
    EXPECT_EQ(std::exchange(heard, ""), c.heard);
    EXPECT_FALSE(LoadingIndicator::IsActive());
    EXPECT_FALSE(ADControl::CheckShowingAd());
  }
}

// Whatever the service does, its caller gets one answer.
TEST_F(Ads, aBrokenService) {
  struct Broken : IVideoKit, IRewardedAd {
    Events events;
    bool throws = true;
    void Initialize(const std::string&, std::function<void(std::string)>) override {}
    void Load(const std::string&, std::function<void(Shared<IRewardedAd>, std::string)> done) override {
      // An empty owner makes a pointer that isn't null but keeps nothing alive, so the ad is valid
      // only while the test's kit exists.
      App::runOnMain([this, done] { done(Shared<IRewardedAd>(Shared<void>(), this), ""); });
    }
    bool CanShow() const override { return true; }
    void Show(Events heard) override {
      // Kept before the throw, so that the test can play the service itself and call paid, failed
      // or closed in an order it picks.
      events = heard;
      if (throws) throw std::runtime_error("broken");
    }
  };
  auto kit = std::make_shared<Broken>();
  AttachVideoKit(kit);
  auto ads = RewardedAdsScript::Instance();
  ads->StartPreload();
  auto show = [&] {
    ads->ShowAD(GamePlay, [this](auto outcome) { heard += outcome.text + "|"; });
    game.run(0.2);
  };
  game.run(0.5);
  show();
  EXPECT_EQ(std::exchange(heard, ""), "broken|");
  kit->throws = false;
  show();
  // A copy, because the next Show overwrites kit->events. Once that show has begun, the old events
  // must add nothing: paid is called twice on them, yet heard holds a single "Rewarded ad paid.|".
  auto first = kit->events;
  first.paid();
  show();
  first.paid();
  first.failed("too late");
  EXPECT_EQ(std::exchange(heard, ""), "Rewarded ad paid.|");
  kit->events.failed("dark");
  // failed has ended this show already, so closed adds no second answer.
  kit->events.closed();
  EXPECT_EQ(heard, "dark|");
  AttachVideoKit(nullptr);
}

// No video was shown on a desk, and a refusal of the question ends it.
TEST_F(Ads, withoutAVideo) {
  open(Lobby, 16);
  answer(&Popup::OnX);
  EXPECT_EQ(std::exchange(heard, ""), "no ");
  open(Lobby, 99999);  // nothing to ask with
  game.run(0.1);
  EXPECT_EQ(std::exchange(heard, ""), "no ");
  StandIns::Set("platform", "desktop");
  open(CardRefresh, 0);
  game.run(0.1);
  EXPECT_EQ(heard, "watched ");
}

// With 4 h to wait, a Lobby watched exactly 4 h ago is enabled, and 1 ms less is too early.
// Switched off, it isn't enabled but has no time remaining either. Reward stays enabled while its
// countdown runs; GamePlay doesn't.
TEST_F(Ads, whenAgain) {
  int64_t now = TimeControl::CurrentTimeUnixMs();
  constexpr int64_t hour = 3'600'000;
  struct Case {
    ADType type;
    bool isEnable;
    int64_t watchedBefore;
    bool isEnabled, isFree;  // now; the countdown is over
  } cases[] = {
      {Lobby,    true,  4 * hour,     true,  true },
      {Lobby,    true,  4 * hour - 1, false, false},
      {Lobby,    false, 4 * hour - 1, false, true },
      {Reward,   true,  0,            true,  false},
      {GamePlay, true,  0,            false, false},
      {Message,  false, 5 * hour,     false, true },
  };
  for (auto& c : cases) {
    SCOPED_TRACE(int(c.type));
    // The 1 ms edge holds only while the clock stands still after now was read, so no game time is
    // run in this loop.
    ADControl::SetData({
        {c.type, c.isEnable, now - c.watchedBefore, 4}
    });
    EXPECT_EQ(ADControl::IsEnabled(c.type), c.isEnabled);
    EXPECT_EQ(ADControl::RemainingTime(c.type) == DateNone, c.isFree);
  }
  LogLines log;
  // The loop sets no data for Schedule; the answer is 2 hours, not the 4 given to the others, and
  // one line is logged.
  EXPECT_EQ(ADControl::GetCoolTimeHour(Schedule), 2);
  EXPECT_EQ(log.lines.size(), 1u);
}

TEST_F(Ads, countdown) {
  constexpr int64_t second = 1000;
  int64_t now = TimeControl::CurrentTimeUnixMs();
  // Watched 3 h 59 min 52 s ago. Of the 5 s counted here, 4.8 s are left after 0.2 s and show as
  // 00:00:04; at 3.2 s done is still 0, at 6.2 s it is 1.
  ADControl::SetData({
      {Lobby, true, now - 4 * 3600 * second + 8 * second, 4}
  });  // again in 8 s, so in 5 s here
  int done = 0;
  AdTimeAssist::Open(Lobby, [&] { ++done; });
  game.run(0.2);
  EXPECT_EQ(Popup::Focused()->GetMessageString(1), "00:00:04");
  game.run(3);
  EXPECT_EQ(done, 0);
  game.run(3);
  EXPECT_EQ(done, 1);
  EXPECT_TRUE(ADControl::IsAdEnable[size_t(Lobby)]);

  LogLines log;
  AdTimeAssist::Open(GamePlay, [&] { ++done; });  // not among the places that count down
  answer(&Popup::OnOk);
  game.run(0.2);
  EXPECT_EQ(done, 2);
  EXPECT_EQ(log.lines.size(), 1u);
}

TEST_F(Ads, reward) {
  std::string shown;
  // Reports the window as closed at once, so the reward goes through without a tap.
  Ports::ProvideControl_Open = [&](const ProvideParam& param, auto closed, const std::string& tag) {
    shown = param.title + " " + tag;
    closed(true);
  };
  ADAssist::GetAdReward(Lobby, [this](bool) { heard += "rewarded "; });
  game.runUntil([&] { return !heard.empty(); });
  EXPECT_EQ(shown, "Reward adminReward");
  EXPECT_FALSE(ADControl::IsEnabled(Lobby));  // the countdown begins here, too
  ADAssist::GetAdReward(GamePlay, [this](bool) { heard += "rewarded "; });
  game.run(0.3);
  // Asked again 0.3 s after a reward for the same place, it leads to the question, and "never "
  // must not be heard.
  ADAssist::GetAdReward(GamePlay, [this](bool) { heard += "never "; });
  EXPECT_EQ(answer(&Popup::OnOk), "Free play");
  EXPECT_EQ(heard, "rewarded rewarded ");
  // The lambda refers to the local shown, so the port must be emptied before the test ends.
  Ports::ProvideControl_Open = nullptr;
}

// The screen that offers them is out of sight while the player tells his age, and comes back either way.
TEST_F(Ads, offersAskForTheAge) {
  ADControl::CreateOfferwallPlacement();
  VersionControl::SetIsDateOfBirth(false);
  auto store = ViewControl::OpenLocalePopup(16, [](bool) {});
  game.run(0.3);
  std::function<void(bool)> tellAge;
  // Keeps the callback instead of calling it, so the test can look at the hidden store between
  // question and answer.
  Ports::DateOfBirthAssist_Open = [&](auto done) { tellAge = done; };
  for (bool isTold : {false, true}) {
    ADAssist::Open(Offerwall, 0, [this](bool isThere) { heard += isThere ? "offers" : "none "; }, store);
    game.run(0.1);
    EXPECT_TRUE(EngineExtension::IsHideTransform(store->contentsBase));
    tellAge(isTold);
    EXPECT_FALSE(EngineExtension::IsHideTransform(store->contentsBase));
    EXPECT_EQ(LoadingIndicator::IsActive(), isTold);
    game.run(0.2);
  }
  EXPECT_EQ(heard, "none offers");
  Ports::DateOfBirthAssist_Open = nullptr;
}

TEST_F(Ads, playerOfTheWalls) {
  StandIns::Set("wall", "userIdFails:2");
  preferences().setText("flwjswjdqh", "KR");
  ADControl::SetUserId();
  game.run(0.2);
  auto user = fmt::format("user {}", Client::userObjectID());
  // Two failures and a success make three calls with the same user; the page wall needs one.
  EXPECT_EQ(StandIns::Calls("wall"), std::vector(3, user));
  EXPECT_EQ(StandIns::Calls("pageWall"), std::vector(1, user));
}

TEST_F(Ads, offerwalls) {
  Ports::UserControl_IsAgeLimit = [] { return true; };
  struct Case {
    std::string wall;
    int32_t type;
    std::string heard;
  } cases[] = {
      {"content",        0, "watched "}, // it was there, whatever the player did
      {"empty",          0, "no "     },
      {"requestError:x", 0, "no "     },
      {"content",        1, "watched "},
      {"content",        7, "watched "}, // no such wall: only logged
  };
  ADControl::CreateOfferwallPlacement();
  for (auto& c : cases) {
    SCOPED_TRACE(c.wall);
    StandIns::Set("wall", c.wall);
    open(Offerwall, c.type);
    game.run(0.3);
    // Heard while the wall is still open. Closing it must add nothing, and type 7 has no wall to
    // close.
    EXPECT_EQ(std::exchange(heard, ""), c.heard);
    if (c.heard == "watched " && c.type < 2) game.tap("Wall/Close");
    game.run(0.1);
    EXPECT_FALSE(LoadingIndicator::IsActive());
    EXPECT_FALSE(ADControl::CheckShowingAd());
    EXPECT_EQ(heard, "");  // told once
  }
  // Case matters: "regional" isn't known and gives 0. Digits are taken as the number, even where
  // no wall has it.
  EXPECT_EQ(ADAssist::ParseOfferwallType("Regional"), 1);
  EXPECT_EQ(ADAssist::ParseOfferwallType("regional"), 0);
  EXPECT_EQ(ADAssist::ParseOfferwallType("7"), 7);

  OfferwallBasic wall;
  wall.Init();
  wall.SetPlacement();
  auto code = VersionControl::ServerCode();
  EXPECT_EQ(wall.Name(), "shop_offerwall_shop_offerwall_" + code);
  Ports::UserControl_IsAgeLimit = nullptr;
}

// Who looks at offers for long comes back to the game as he left it.
TEST_F(Ads, aLongTimeAtAWall) {
  ADControl::CreateOfferwallPlacement();
  openScene(SCENE_TYPE::Lobby);
  for (int32_t type : {0, 1}) {
    open(Offerwall, type);
    game.run(0.3);
    game.setPaused(true);
    // Goes 10 past RestartDelay, as a shorter pause would prove nothing about the wall.
    game.step(SystemControl::RestartDelay + 10);
    game.setPaused(false);
    EXPECT_FALSE(Restart::IsRestarting()) << type;
    game.tap("Wall/Close");
    game.step();
  }
}
