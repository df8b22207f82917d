#include "app/background/video_control.h"
#include "app/overlays/wait.h"
#include "app/popups/popup.h"
#include "app/ports/device.h"
#include "app/ports/events.h"
#include "app/ports/lobby.h"
#include "app/ports/settings.h"
#include "app/ports/stage.h"
#include "app/ports/store.h"
#include "app/ports/wallet.h"
#include "app/top_bar/top_view_control.h"
#include "foundation/event_bus.h"
#include "net/time_control.h"
#include "tests/app/recorded_ports.h"
#include "tests/app/started_game.h"

namespace {

using enum SCENE_TYPE;
using namespace std::literals;
using Bus = BroadcastTunnel<std::string, NoArgs>;

struct TopBar : StartedGame {
  RecordedPorts ports;
  Ref<TopViewControl> control = TopViewControl::Instance();
  Ref<TopView> bar = control->topView;

  std::string visible(std::string_view name) {  // "x", or nothing
    auto found = EngineExtension::Search(bar, name);
    return found && found->activeInHierarchy() ? std::string(name) + " " : "";
  }
};

}  // namespace

TEST_F(TopBar, valuesAndTheirLimits) {
  openScene(Inventory);
  struct Case {
    int32_t diamond, rhythmPoint, headphone;
    TimeSpan remaining;
    const char* shown;
  } cases[] = {
      {0,          0,             0,       0s,    "0 0 0 00:00"                  },
      {12'345'678, 999'999'999,   4,       3907s, "9,999,999 999,999,999 4 05:07"},
      {1'234,      2'000'000'000, 100'000, 59s,   "1,234 999,999,999 99,999 MAX" },
      {5,          6,             5,       7200s, "5 6 5 MAX"                    },
  };
  ports.answer(Ports::UserControl_MaxRechagableHeadphone, 5);
  for (auto& c : cases) {
    ports.answer(Ports::UserControl_Diamond, c.diamond);
    ports.answer(Ports::UserControl_RhythmPoint, c.rhythmPoint);
    ports.answer(Ports::UserControl_Headphone, c.headphone);
    ports.answer(Ports::UserControl_HeadphoneRemainingTime, c.remaining);
    for (auto& key : {EventKeys::Diamond, EventKeys::RhythmPoint, EventKeys::Headphone, EventKeys::RemainingTime})
      Bus::Notify(key);
    bool isCharging = bar->remainingTimeBase.gameObject->activeSelf();
    EXPECT_NE(isCharging, bar->headphoneMax->object()->activeSelf());
    EXPECT_EQ(fmt::format("{} {} {} {}", bar->diamond->text, bar->rhythmPoint->text, bar->headphone->text,
                          isCharging ? bar->remainingTime->text : "MAX"),
              c.shown);
  }
  bar->Hide();
  ports.answer(Ports::UserControl_Diamond, 77);
  Bus::Notify(EventKeys::Diamond);
  EXPECT_EQ(bar->diamond->text, "5");  // nobody sees it
  bar->Show();
  EXPECT_EQ(bar->diamond->text, "77");
}

TEST_F(TopBar, whatItsButtonsOpen) {
  ports.record(Ports::InfoAssist_Open, Ports::GuideAssist_Open, Ports::AttendanceAssist_Open,
               Ports::UpdateNoticeAssist_Open, Ports::SettingAssist_Open, Ports::MessageAssist_Open,
               Ports::ResultScene_OnLobby);
  ports.port(Ports::StoreAssist_Open) = [&](Ports::StoreTab tab, auto, auto, PaymentCategory category, int32_t menu) {
    ports.tell(fmt::format("store:{}:{}:{}", int(tab), int(category), menu));
  };
  Delegate<void()> shared = [&] { ports.tell("shared"); };
  Bus::Add(EventKeys::TopViewShare, shared);
  struct Case {
    TopView::EVENT event;
    const char* opened;
  } cases[] = {
      {TopView::Info,         "InfoAssist_Open "        },
      {TopView::Diamond,      "store:2:105:-1 "         },
      {TopView::RhythmPoint,  "store:4:105:-1 "         },
      {TopView::Headphone,    "store:5:105:-1 "         },
      {TopView::Special,      "store:7:105:-1 "         },
      {TopView::ArenaCoin,    "store:7:105:-1 "         },
      {TopView::Help,         "GuideAssist_Open "       },
      {TopView::Attendance,   "AttendanceAssist_Open "  },
      {TopView::UpdateNotice, "UpdateNoticeAssist_Open "},
      {TopView::Edit,         "SettingAssist_Open "     },
      {TopView::Message,      "MessageAssist_Open "     },
      {TopView::Cancel,       ""                        },
      {TopView::Share,        ""                        },
  };
  openScene(Inventory);
  for (auto& c : cases) {
    bar->DoEvent(c.event);
    EXPECT_EQ(std::exchange(ports.told, ""), c.opened);
  }
  openScene(Result);  // there they only lead to the lobby
  ports.told = "";
  for (auto& c : cases) {
    bar->DoEvent(c.event);
    EXPECT_EQ(std::exchange(ports.told, ""), c.event == TopView::Share ? "shared " : "ResultScene_OnLobby ");
  }
  Bus::Remove(EventKeys::TopViewShare, shared);
}

TEST_F(TopBar, itsMenu) {
  ports.record(Ports::SettingAssist_Open);
  openScene(Inventory);
  game.tap("TopView/moreButton");
  EXPECT_EQ(visible("openedArea"), "openedArea ");
  game.tap("TopView/settingButton");
  EXPECT_EQ(ports.told, "SettingAssist_Open ");
  EXPECT_EQ(visible("openedArea"), "");
  game.tap("TopView/moreButton");
  game.touch(0, TouchPhase::Began, {300, 300});  // beside it
  game.step();
  game.touch(0, TouchPhase::Ended, {300, 300});
  game.step();
  EXPECT_EQ(visible("openedArea"), "");
  game.tap("TopView/moreButton");
  game.back();
  game.step();
  EXPECT_EQ(visible("openedArea"), "");
}

TEST_F(TopBar, spendsHeadphones) {
  openScene(Inventory);
  int done = 0;
  control->PlayConsumeTicket(250'000, 1, [&] { ++done; });
  game.step();
  EXPECT_THROW(game.tap("TopView/moreButton"), std::runtime_error);  // the screen is locked
  ASSERT_TRUE(game.runUntil([&] { return bar->headphone->text == "99,998"; }));
  EXPECT_EQ(bar->minusText->text, "-1");
  EXPECT_TRUE(Wait::IsActive() && !done);
  ASSERT_TRUE(game.runUntil([&] { return done > 0; }));
  game.run(1);
  EXPECT_EQ(done, 1);
  game.tap("TopView/moreButton");
}

TEST_F(TopBar, aroundTheScenes) {
  struct Case {
    SCENE_TYPE scene;
    int32_t movie;
    const char* shown;
    const char* league;  // the mode of the next play: reset, or not
  } cases[] = {
      {Title,         VideoControl::Title, "",                           ""     },
      {SelectMusic,   VideoControl::Title, "diamondButton moreButton ",  ""     },
      {Inventory,     VideoControl::Main,  "diamondButton moreButton ",  ""     },
      {Lobby,         VideoControl::Main,  "",                           "reset"}, // not all is downloaded
      {Inventory,     VideoControl::Main,  "diamondButton moreButton ",  "reset"},
      {Result,        VideoControl::Main,  "diamondButton shareButton ", ""     },
      {CardBook,      VideoControl::Main,  "",                           "reset"},
      {IngameLoading, VideoControl::Main,  "",                           ""     },
      {Ingame,        -1,                  "",                           ""     },
  };
  for (auto& c : cases) {
    std::string league;
    ports.port(Ports::GameControl_SetLeagueMode) = [&](int32_t mode) { league = mode == 0 ? "reset" : "other"; };
    openScene(c.scene);
    SCOPED_TRACE(ToString(c.scene));
    EXPECT_EQ(VideoControl::Instance()->Focused(), c.movie);
    bool isOnStage = c.scene == Inventory || c.scene == CardBook;
    EXPECT_EQ(VideoControl::Instance()->display->object()->activeSelf(), !isOnStage);
    EXPECT_EQ(visible("player") + visible("diamondButton") + visible("moreButton") + visible("shareButton"), c.shown);
    EXPECT_EQ(league, c.league);
  }
}

TEST_F(TopBar, goesWithItsScene) {
  struct WithBar : Scene {
    void OnOpen() override { Capabilities["topView"]; }
  };
  SceneControl::Stage<WithBar> stage(Inventory);
  openScene(Inventory);
  for (int i = 0; i < 2; ++i) SceneControl::HideScene();
  EXPECT_FALSE(bar->IsActivate());
  SceneControl::ShowScene();
  EXPECT_FALSE(bar->IsActivate());
  SceneControl::ShowScene();
  EXPECT_TRUE(bar->IsActivate());

  control->Open();  // anew: it hears of each popup once
  Popup::OnPopupShowEvents(true);
  EXPECT_FALSE(bar->IsActivate());
  SceneControl::ShowScene();
  EXPECT_TRUE(bar->IsActivate());
}

TEST_F(TopBar, marksNewMail) {
  openScene(Inventory);
  game.tap("TopView/moreButton");
  struct Case {
    bool isOpened, isNewMark, wasLookedAt, isGift;
    const char* asked;
    const char* mark;
  } cases[] = {
      {false, true,  false, true,  "",       ""               },
      {true,  true,  true,  false, "",       "messageNewMark "},
      {true,  false, true,  true,  "asked ", ""               },
      {true,  false, false, true,  "asked ", "messageNewMark "},
      {true,  false, false, false, "asked ", ""               },
  };
  ports.port(Ports::MessageControl_GetMessageList) = [&](bool, const std::function<void(int32_t)>& done) {
    ports.tell("asked");
    done(1000);
  };
  for (auto& c : cases) {
    ports.answer(Ports::MessageControl_IsOpened, c.isOpened);
    ports.answer(Ports::MessageControl_IsNewMark, c.isNewMark);
    ports.answer(Ports::MessageControl_IsOpenMessagePopup, c.wasLookedAt);
    ports.answer(Ports::ADControl_IsEnabled, c.isGift);
    ports.told = "";
    Bus::Notify(EventKeys::Message);
    EXPECT_EQ(ports.told, c.asked);
    EXPECT_EQ(visible("messageNewMark"), c.mark);
  }
}

TEST_F(TopBar, aNewDayBegins) {
  auto untilMidnight = TimeControl::CurrentTime().Date() + 24h - TimeControl::CurrentTime();
  auto ahead = std::chrono::duration_cast<std::chrono::milliseconds>(untilMidnight - 30s).count();
  server.run([&](standin::World& world) { world.settings.clockAheadMs += ahead; });
  bool isAsked = false;
  TimeControl::Refresh([&](auto) { isAsked = true; }, false);
  ASSERT_TRUE(game.runUntil([&] { return isAsked; }));
  control->DayStartTimer();
  game.step(29);
  EXPECT_FALSE(control->isRewardMicrophone);
  game.step(2);
  EXPECT_TRUE(control->isRewardMicrophone);
}
