#include "device/kits/push_kit.h"

#include "device/kits/stand_ins.h"
#include "device/platform/device_id.h"
#include "foundation/string.h"

namespace {

// In place of a service. The stand-in "push" steers it.
class LocalPushKit : public IPushKit {
 public:
  LocalPushKit() {
    StandIns::Changed.add([this](std::string_view name) {
      if (auto token = name == "push" ? StandIns::Argument("push", "token") : std::nullopt) TokenReceived(*token);
    });
  }

  void CheckDependencies(std::function<void(bool)> done) override {
    App::runOnMain([done] { done(!StandIns::Is("push", "unavailable")); });
  }
  void ReportUncaughtExceptionsAsFatal() override { StandIns::Note("push", "fatal"); }
  void RequestToken(std::function<void(std::optional<std::string>)> done) override {
    App::runOnMain([done] {
      if (StandIns::Is("push", "noToken")) return done(std::nullopt);
      auto token = StandIns::Argument("push", "token");
      done(token ? *token : "token-of-" + DeviceId());
    });
  }
  void SubscribeTopic(const std::string& name, std::function<void(bool)> done) override { Change("+" + name, done); }
  void UnsubscribeTopic(const std::string& name, std::function<void(bool)> done) override { Change("-" + name, done); }
  void SetUserID(const std::string& id) override { StandIns::Note("push", "user " + id); }
  void SetCollection(bool isOn) override { StandIns::Note("push", isOn ? "collect" : "stop"); }

  std::optional<int32_t> LaunchNotification() override {
    return StringExtension::TryParse<int32_t>(StandIns::Value("launchNotification"));
  }
  void ForgetLaunchNotification() override { StandIns::Set("launchNotification", "none"); }

 private:
  static void Change(const std::string& topic, const std::function<void(bool)>& done) {
    StandIns::Note("push", topic);
    App::runOnMain([done] { done(!StandIns::Is("push", "topicFails")); });
  }
};

}  // namespace

IPushKit& PushKit() {
  static LocalPushKit kit;
  return kit;
}
