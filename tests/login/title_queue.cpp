// The queue in front of the server: how long to wait, and what the player sees of it.
#include "app/system_control.h"
#include "login/title/login_queue.h"
#include "login/title/rules/queue_wait.h"
#include "net/network_control.h"
#include "tests/login/title_game.h"
#include "tests/support/started_game.h"

TEST(LoginQueue, whatAWaitLeadsTo) {
  struct Case {
    int64_t milliseconds;
    QueueWait expected;
  } cases[] = {
      {-5,        QueueWait::Short    },
      {0,         QueueWait::Short    },
      {2'999,     QueueWait::Short    },
      {3'000,     QueueWait::Countdown},
      {1'799'999, QueueWait::Countdown},
      {1'800'000, QueueWait::Refused  }, // 1800.0001 in single precision
  };
  for (auto& c : cases)
    EXPECT_EQ(WaitFor(LoginControl::QueuePlace{.wait_milliseconds = c.milliseconds}.WaitSeconds(), {3, 1800}),
              c.expected)
        << c.milliseconds;

  using namespace std::chrono_literals;
  for (auto& [left, text] : std::map<TimeSpan, std::string>{
           {125s,  "2 min"},
           {75s,   "1 min"},
           {59s,   "59 s" },
           {900ms, "0 s"  }
  })
    EXPECT_EQ(RemainingTimeText(left, "{0} min", "{0} s"), text);
}

TEST(LoginQueue, whoeverCannotBeUnderstoodIsNoQueue) {
  struct Case {
    const char* fault;
    bool isLetIn;
    uint64_t ticket;
  } cases[] = {
      {"",                                       true,  1         },
      {"http 499",                               true,  0         },
      {"http 500",                               false, 0         },
      {"http 510",                               false, 0         },
      {"http 511",                               true,  0         },
      {"http 200 no JSON",                       true,  0         },
      {"http 200 {\"id\":\"x\"}",                true,  0         },
      {"http 200 {\"id\":18446744073709551615}", true,  UINT64_MAX},
      {"lost",                                   true,  0         },
      {"hang",                                   true,  0         }, // after 7 seconds
  };
  for (auto& c : cases) {
    GameWithServer game({});
    if (*c.fault) game.server.fault("/queue", c.fault);
    std::optional<bool> isLetIn;
    LoginControl::SequentialLogin([&](bool answer) { isLetIn = answer; });
    ASSERT_TRUE(game.runUntil([&] { return isLetIn.has_value(); }, 8)) << c.fault;
    EXPECT_EQ(*isLetIn, c.isLetIn) << c.fault;
    EXPECT_EQ(LoginControl::SequentialLoginID(), c.ticket) << c.fault;
  }
}

TEST(LoginQueue, countdownSuspendAndSecondVisit) {
  TitleGame game;
  game.server.run([](standin::World& world) { world.settings.queueAhead = 500; });
  game.startDownloaded();
  ASSERT_TRUE(game.sees("Popup_Sequential_Login", 60));
  game.run(0.5);
  EXPECT_NE(game.dump("Popup_Sequential_Login/remainingTime").find("2 min"), std::string::npos);
  game.back();
  for (int i = 0; i < 100; ++i) game.step(1);
  EXPECT_NE(game.dump("Popup_Sequential_Login/remainingTime").find("24 s"), std::string::npos)
      << game.dump("Popup_Sequential_Login/remainingTime");

  auto leaves = [&] {
    return std::ranges::count(game.server.log(), std::string("/queue/leave/REAL"), &standin::Seen::what);
  };
  EXPECT_EQ(leaves(), 0);
  game.setPaused(true);
  for (int i = 0; i < 60; ++i) game.step(1);  // beyond the end of the wait
  EXPECT_FALSE(game.dump("Popup_Sequential_Login").empty());
  game.setPaused(false);
  EXPECT_TRUE(game.reach(TitleGame::STATE::Main));  // the player has waited, and may go in
  EXPECT_EQ(leaves(), 1);
  EXPECT_FALSE(SystemControl::ForcedRestart);

  // Whoever comes back to the title doesn't queue again.
  SceneControl::OpenScene(SCENE_TYPE::Title);
  ASSERT_TRUE(game.runUntil([] { return SceneControl::IsSceneChanging(); }));
  EXPECT_TRUE(game.reach(TitleGame::STATE::Main, 20));
  EXPECT_EQ(LoginControl::SequentialLoginID(), 0);
}

TEST(LoginQueue, fullOrTooLong) {
  for (bool isFull : {true, false}) {
    TitleGame game;
    if (isFull) game.server.fault("/queue", "http 503");
    game.server.run([](standin::World& world) { world.settings.queueAhead = 8000; });
    game.startDownloaded();
    ASSERT_TRUE(game.sees("btnOk", 60));
    EXPECT_NE(game.dump().find("Too many players"), std::string::npos);
    game.touch("btnOk");
    EXPECT_TRUE(game.hasQuit);
  }
}
