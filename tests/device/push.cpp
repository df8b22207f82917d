#include "device/kits/stand_ins.h"
#include "device/ports.h"
#include "device/push/push_service_control.h"
#include "foundation/task_manager.h"
#include "net/client.h"
#include "server/standin.h"
#include "tests/support/log_lines.h"
#include "tests/support/test.h"

namespace {

struct Push {
  standin::Server server;
  Headless game;

  ~Push() { StandIns::Clear(); }
  Push() {
    mapAddress(standin::homeAddress, server.address());
    auto root = Object::create("Game");
    root->add<CoroutineTaskManager>();
    root->add<PushServiceControl>();
  }
  // The bodies that have come since the last question.
  std::string posted() {
    game.run(0.3);
    std::string bodies;
    server.run([&](standin::World& world) {
      for (auto& body : std::exchange(world.pushServer, {})) bodies += body + "\n";
    });
    return bodies;
  }
};

}  // namespace

// Without the service the game goes on.
TEST(Push, withoutAService) {
  struct Case {
    const char* service;
    std::vector<std::string> calls;
  } cases[] = {
      {"unavailable", {}                            },
      {"noToken",     {"fatal", "user 7", "collect"}},
  };
  for (auto& c : cases) {
    Push push;
    StandIns::Set("push", c.service);
    bool isDone = false;
    PushServiceControl::Initialize([&] { isDone = true; });
    EXPECT_TRUE(push.game.runUntil([&] { return isDone; }));
    PushServiceControl::SetUserID("7");
    push.game.run(0.1);
    EXPECT_EQ(StandIns::Calls("push"), c.calls);
    Client::setUserObjectID(7);
    PushServiceControl::SendPushToken(true);
    EXPECT_EQ(push.posted(), "");
  }
}

// The registration of a device, from the title to a change of the language.
TEST(Push, story) {
  Push push;
  StandIns::Set("push", "token:abc");
  StandIns::Set("launchNotification", "42");
  PushServiceControl::SetUserID("7");  // too early
  bool isDone = false;
  PushServiceControl::Initialize([&] { isDone = true; });
  EXPECT_FALSE(isDone);  // never in the call that asked
  EXPECT_TRUE(push.game.runUntil([&] { return isDone && !PushServiceControl::GetPushToken().empty(); }));
  EXPECT_EQ(push.posted(), "/cloud-messaging/counter/Vimbrel/REAL {\"id\":42}\n");
  PushServiceControl::CheckAppOpenByNotification();  // as when the game comes back
  EXPECT_EQ(push.posted(), "");

  LogLines log;
  PushServiceControl::SendPushToken(false);  // nobody is signed in
  EXPECT_EQ(push.posted(), "");
  Client::setUserObjectID(7);
  push.server.fault("/cloud-messaging/", "http 500");
  PushServiceControl::SendPushToken(false);
  EXPECT_NE(push.posted().find("\"owner\":7,\"token\":\"abc\",\"lang\":\"EN\""), std::string::npos);
  PushServiceControl::SendPushToken(false);  // the server had refused it
  EXPECT_NE(push.posted(), "");
  PushServiceControl::SendPushToken(false);  // now it is known
  EXPECT_EQ(push.posted(), "");
  Ports::UserControl_Language = [] { return Language::koKR; };
  PushServiceControl::SendPushToken(true);
  EXPECT_NE(push.posted().find("\"lang\":\"KR\""), std::string::npos);
  EXPECT_EQ(log.lines.size(), 2u);
  Ports::UserControl_Language = nullptr;
  StandIns::Set("push", "token:def");  // the service gives another one
  EXPECT_EQ(PushServiceControl::GetPushToken(), "def");

  PushServiceControl::SetUserID("7");
  std::string heard;
  CoroutineTaskManager::AddTask(PushServiceControl::SubscribeTopic({"all", "kr"}, [&] { heard += "done"; }));
  push.game.run(0.2);
  EXPECT_EQ(heard, "done");
  EXPECT_EQ(StandIns::Calls("push"), (std::vector<std::string>{"fatal", "user 7", "collect", "+all", "+kr"}));
}
