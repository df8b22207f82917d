#include "device/platform/platform.h"

#include "device/kits/stand_ins.h"
#include "device/native/zvnative.h"
#include "device/platform/sleep_timeout.h"
#include "device/platform/system_bridge.h"
#include "tests/support/log_lines.h"
#include "tests/support/test.h"

namespace {

constexpr int32_t lengths = 7000;  // keys from here on: texts of that length

int32_t copyLong(int32_t key, char* buffer, int32_t size) {
  if (key < lengths) return key == 6000 ? SYSBRIDGE_ERROR_GET_INVALID_PARAM : SYSBRIDGE_ERROR_GET_NOTFOUND;
  std::string text(size_t(key - lengths), 'x');
  if (int32_t(text.size()) >= size) return size;
  text.copy(buffer, text.size());
  buffer[text.size()] = 0;
  return int32_t(text.size());
}

struct Bridge {
  Headless game;
  LogLines log;
  Bridge() { SystemBridgeCS::Open(); }
  ~Bridge() {
    SystemBridgeCS::Close();
    StandIns::Clear();
  }
};

}  // namespace

TEST(SystemBridge, textsOfAnyLength) {
  Bridge bridge;
  sysb_regist_copys(copyLong);
  for (int32_t length : {0, 1, 62, 63, 64, 65, 200})
    EXPECT_EQ(SystemBridgeCS::CopyStringManaged(lengths + length, 64), std::string(size_t(length), 'x'));
  EXPECT_EQ(SystemBridgeCS::CopyStringManaged(5000, 64), "");
  EXPECT_EQ(bridge.log.lines, std::vector<std::string>());
  EXPECT_EQ(SystemBridgeCS::CopyStringManaged(6000, 64), "");
  EXPECT_EQ(bridge.log.lines, std::vector<std::string>{"QUARV: SYSTEM_BRIDGE_ERROR:-202, KEY:6000, AT:"
                                                       "CopyStringManaged(){ sysb_copys }"});
}

TEST(SystemBridge, factsAndKeys) {
  Bridge bridge;
  uint64_t before = SystemBridgeCS::MonotonicTime();
  bridge.game.step(0.5);
  EXPECT_EQ(SystemBridgeCS::MonotonicTime(), before + 500);
  EXPECT_EQ(SystemBridgeCS::BundleVersion(), App::version());
  EXPECT_EQ(SystemBridgeCS::BundleVersionCode(), 1);
  EXPECT_EQ(SystemBridgeCS::GetFloatManaged(123, 2.5f), 2.5f);
  sysb_regist_getf([](int32_t, float* value) -> int32_t { return *value = 7, SYSBRIDGE_OK; });
  EXPECT_EQ(SystemBridgeCS::GetFloatManaged(123, 2.5f), 7);

  EXPECT_EQ(SystemBridgeCS::CopyStringManaged(ZVNATIVE_KEY_TEXT, 64), "");
  ZVNative::Setup();
  EXPECT_EQ(SystemBridgeCS::CopyStringManaged(ZVNATIVE_KEY_TEXT, 64).size(), 32u);
  EXPECT_EQ(bridge.log.lines, std::vector<std::string>());

  SystemBridgeCS::Close();
  EXPECT_EQ(SystemBridgeCS::BundleVersionCode(), 0);
  EXPECT_EQ(bridge.log.lines.size(), 1u);
}

TEST(Permissions, answersComeLater) {
  using enum NetPorts::PermissionAnswer;
  struct {
    const char* standIn;
    bool isGranted;
    NetPorts::PermissionAnswer first, second;
  } cases[] = {
      {"granted",                    true,  Granted,  Granted },
      {"READ_PHONE_STATE:never",     true,  Granted,  Granted },
      {"READ_MEDIA_IMAGES:denied",   false, AskAgain, AskAgain},
      {"READ_MEDIA_IMAGES:askAgain", false, AskAgain, Granted },
      {"READ_MEDIA_IMAGES:never",    false, Denied,   Denied  },
  };
  Bridge bridge;
  for (auto& c : cases) {
    SCOPED_TRACE(c.standIn);
    StandIns::Set("permission", c.standIn);
    EXPECT_EQ(NetPorts::IsPermissionGranted(NetPorts::AndroidPermission::READ_MEDIA_IMAGES), c.isGranted);
    for (auto expected : {c.first, c.second}) {
      std::optional<NetPorts::PermissionAnswer> answer;
      NetPorts::RequestPermission(NetPorts::AndroidPermission::READ_MEDIA_IMAGES, [&](auto given) { answer = given; });
      EXPECT_FALSE(answer);
      bridge.game.step();
      EXPECT_EQ(answer, expected);
    }
  }
}

TEST(Permissions, callbacks) {
  struct {
    const char* standIn;
    bool hasThird;
    const char* called;
  } cases[] = {
      {"granted",                 true,  "granted"},
      {"READ_MEDIA_AUDIO:denied", true,  "denied" },
      {"READ_MEDIA_AUDIO:never",  true,  "never"  },
      {"READ_MEDIA_AUDIO:never",  false, "denied" },
  };
  Bridge bridge;
  for (auto& c : cases) {
    SCOPED_TRACE(c.standIn);
    StandIns::Set("permission", c.standIn);
    std::string called;
    auto note = [&](const char* what) { return [&, what](const std::string& name) { called += what + (" " + name); }; };
    auto callback = std::make_shared<PermissionsManager::PermissionCallback>();
    callback->PermissionGranted.add(note("granted"));
    callback->PermissionDenied.add(note("denied"));
    if (c.hasThird) callback->PermissionDeniedAndDontAskAgain.add(note("never"));
    PermissionsManager::RequestPermission(NetPorts::AndroidPermission::READ_MEDIA_AUDIO, callback);
    bridge.game.step();
    EXPECT_EQ(called, std::string(c.called) + " android.permission.READ_MEDIA_AUDIO");
  }
}

TEST(Notifications, needAPermissionOnNewSystems) {
  Bridge bridge;
  StandIns::Set("permission", "POST_NOTIFICATIONS:denied");
  StandIns::Set("platform", "sdk:32");
  auto start = [&] {
    Object::create("Game")->add<NotifyControl>();
    bridge.game.step();
  };
  start();
  EXPECT_TRUE(StandIns::Calls("permission").empty());
  StandIns::Set("platform", "phone");
  start();
  EXPECT_EQ(StandIns::Calls("permission"), std::vector<std::string>{"POST_NOTIFICATIONS"});
  EXPECT_EQ(StandIns::Calls("push").size(), 2u);
}

TEST(SleepTimeout, comesBackAfterThePlay) {
  Headless game;
  game.step();
  auto isAwakeAfter = [&](double seconds) {
    game.step(seconds);
    SleepTimeoutWrapper::UpdateSystemSetting();
    return SleepTimeoutWrapper::IsNeverSleep();
  };
  SleepTimeoutWrapper::SetSystemSetting();  // nothing to give back
  SleepTimeoutWrapper::SetNeverSleep();
  EXPECT_TRUE(isAwakeAfter(20));
  SleepTimeoutWrapper::SetSystemSetting();
  EXPECT_TRUE(isAwakeAfter(10));
  SleepTimeoutWrapper::SetNeverSleep();  // another play
  EXPECT_TRUE(isAwakeAfter(10));
  SleepTimeoutWrapper::SetSystemSetting();
  EXPECT_TRUE(isAwakeAfter(10));
  SleepTimeoutWrapper::SetSystemSetting();  // counts from the first time
  EXPECT_FALSE(isAwakeAfter(5.1));
}
