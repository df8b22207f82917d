#include "device/push/push_service_control.h"

#include "app/startup.h"
#include "device/kits/push_kit.h"
#include "device/platform/device_id.h"
#include "device/platform/platform.h"
#include "device/ports.h"
#include "foundation/json.h"
#include "foundation/log.h"
#include "foundation/task_manager.h"
#include "net/client.h"
#include "net/key_vault.h"
#include "net/version.h"
#include "ui/json_request.h"

COMPONENT(PushServiceControl)
static GamePart<PushServiceControl> part;

namespace {

constexpr std::string_view acceptedToken = "oswelexrymgxgkyu";  // the last one that the server knows

struct State {
  bool isDone = false;  // the service has been looked for
  bool isInitializeSuccess = false;
  bool isCheckAppOpenByNotification = false;
  std::optional<std::string> token;
} state;

std::string Address(std::string_view action) {
  auto server = KeyVault::ServerSettingInfo().GetName(VersionControl::ServerType());
  std::ranges::transform(server, server.begin(), [](unsigned char c) { return char(std::toupper(c)); });
  return fmt::format("{}/cloud-messaging/{}/{}/{}", setting("push.server"), action,
                     KeyVault::ETCInfo().shortProjectName, server);
}

void Post(std::string url, const Json& body, std::function<void(const EngineExtension::ResponseData&)> done) {
  CoroutineTaskManager::AddTask(EngineExtension::WebRequestFromJson({std::move(url), body.text(), std::move(done), 10},
                                                                    EngineExtension::HeaderType::PushMessage));
}

void ReceiveToken(const std::string& token) {
  state.token = token;
  PushServiceControl::CheckAppOpenByNotification();
}
const Delegate<void(const std::string&)> tokenReceived = ReceiveToken;

void RequestToken() {
  PushKit().TokenReceived.remove(tokenReceived);
  PushKit().TokenReceived.add(tokenReceived);
  PushKit().RequestToken([](const std::optional<std::string>& token) {
    if (token) ReceiveToken(*token);
  });
}

}  // namespace

void PushServiceControl::Initialize(std::function<void()> callback) {
  if (state.isDone) return callback();
  PushKit().CheckDependencies([callback = std::move(callback)](bool isAvailable) {
    if (isAvailable) {
      PushKit().ReportUncaughtExceptionsAsFatal();
      RequestToken();
      state.isInitializeSuccess = true;
    }
    state.isDone = true;
    callback();
  });
}

void PushServiceControl::whenDestroyed() {
  if (App::isQuitting()) {  // what is known outlives a restart of the game
    PushKit().TokenReceived.remove(tokenReceived);
    state = {};
  }
  Super::whenDestroyed();
}

const std::string& PushServiceControl::GetPushToken() {
  static const std::string none;
  return state.token ? *state.token : none;
}

void PushServiceControl::SendPushToken(bool isForced) {
  if (ThisDevice::IsEditor()) return;
  if (Client::userObjectID() <= 0) return DebugX::LogWarning("유저 ObjectID가 없습니다");
  auto token = GetPushToken();
  if (token.empty()) return DebugX::LogWarning("토큰값이 없습니다.");
  if (!isForced && token == preferences().getText(acceptedToken))
    return DebugX::LogWarning("토큰값이 이전의 것과 같습니다.");

  Json body = Json::Object{
      {"owner", Client::userObjectID()                                              },
      {"token", token                                                               },
      {"lang",  Ports::UserControl_Language() == Language::koKR ? "KR" : "EN"       },
      {"udid",  DeviceId()                                                          },
      {"os",    VersionControl::TargetDevice == Channel::ANDROID ? "android" : "ios"}
  };
  Post(Address("enroll"), body, [token](auto& reply) {
    if (!reply.isSuccess || reply.responseCode != 200) return;
    preferences().setText(acceptedToken, token);
    preferences().save();
  });
}

void PushServiceControl::SetUserID(const std::string& userID) {
  if (!state.isInitializeSuccess) return;
  PushKit().SetUserID(userID);
  PushKit().SetCollection(true);
}

void PushServiceControl::CheckAppOpenByNotification() {
  if (ThisDevice::IsEditor() || !state.isDone || !state.token ||
      std::exchange(state.isCheckAppOpenByNotification, true))
    return;
  auto notification = PushKit().LaunchNotification();
  if (!notification || *notification == -1) return;
  Post(Address("counter"),
       Json::Object{
           {"id", *notification}
  },
       [](auto&) { PushKit().ForgetLaunchNotification(); });
}

void PushServiceControl::SubscribeTopic(const std::string& name, OnTopic done) {
  PushKit().SubscribeTopic(name, std::move(done));
}
void PushServiceControl::UnSubscribeTopic(const std::string& name, OnTopic done) {
  PushKit().UnsubscribeTopic(name, std::move(done));
}

Task PushServiceControl::SubscribeTopic(std::vector<std::string> names, std::function<void()> completeCallback) {
  for (auto& name : names) co_await answered<bool>([&](auto done) { SubscribeTopic(name, done); });
  if (completeCallback) completeCallback();
}

Task PushServiceControl::UnSubscribeTopic(std::vector<std::string> names, std::function<void()> completeCallback) {
  for (auto& name : names) co_await answered<bool>([&](auto done) { UnSubscribeTopic(name, done); });
  if (completeCallback) completeCallback();
}
