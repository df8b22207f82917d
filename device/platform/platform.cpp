#include "device/platform/platform.h"

#include "app/startup.h"
#include "device/kits/stand_ins.h"
#include "device/platform/system_bridge.h"

COMPONENT(NotifyControl)
static GamePart<NotifyControl> notifications;

bool ThisDevice::IsPhone() { return !StandIns::Is("platform", "desktop") && !IsEditor(); }
bool ThisDevice::IsEditor() { return StandIns::Is("platform", "editor"); }

// --- Permissions

static std::string_view NameOf(NetPorts::AndroidPermission permission) {
  constexpr std::string_view names[] = {"NONE",
                                        "READ_PHONE_STATE",
                                        "WRITE_EXTERNAL_STORAGE",
                                        "READ_MEDIA_IMAGES",
                                        "READ_MEDIA_VIDEO",
                                        "READ_MEDIA_AUDIO"};
  auto number = size_t(permission);
  return number < std::size(names) ? names[number] : "";
}

int32_t PermissionsManager::SDKInt() { return StandIns::Number("platform", "sdk", 33); }

bool PermissionsManager::IsPermissionGranted(AndroidPermission permission) {
  return IsPermissionGranted(NameOf(permission));
}
void PermissionsManager::RequestPermission(AndroidPermission permission, std::function<void(PermissionAnswer)> answer) {
  RequestPermission(NameOf(permission), std::move(answer));
}

bool PermissionsManager::IsPermissionGranted(std::string_view name) { return !StandIns::Argument("permission", name); }

// "denied" can be asked again, "never" can't; "askAgain" is granted after the second question.
void PermissionsManager::RequestPermission(std::string_view name, std::function<void(PermissionAnswer)> answer) {
  auto refusal = StandIns::Argument("permission", name);
  StandIns::Note("permission", std::string(name));
  if (refusal == "askAgain") StandIns::Set("permission", "granted");
  auto given = !refusal             ? PermissionAnswer::Granted
               : refusal == "never" ? PermissionAnswer::Denied
                                    : PermissionAnswer::AskAgain;
  App::runOnMain([answer = std::move(answer), given] {
    if (answer) answer(given);
  });
}

void PermissionsManager::RequestPermission(AndroidPermission permission, Shared<PermissionCallback> callback) {
  RequestPermission(permission,
                    [callback, name = fmt::format("android.permission.{}", NameOf(permission))](auto given) {
                      if (!callback) return;
                      switch (given) {
                        case PermissionAnswer::Granted:
                          return callback->OnPermissionGranted(name);
                        case PermissionAnswer::AskAgain:
                          return callback->OnPermissionDenied(name);
                        case PermissionAnswer::Denied:
                          return callback->OnPermissionDeniedAndDontAskAgain(name);
                      }
                    });
}

void PermissionsManager::PermissionCallback::OnPermissionGranted(const std::string& name) { PermissionGranted(name); }
void PermissionsManager::PermissionCallback::OnPermissionDenied(const std::string& name) { PermissionDenied(name); }
void PermissionsManager::PermissionCallback::OnPermissionDeniedAndDontAskAgain(const std::string& name) {
  PermissionDeniedAndDontAskAgain.empty() ? PermissionDenied(name) : PermissionDeniedAndDontAskAgain(name);
}

// --- Network, settings, notifications, folders

NetworkStatusCheck::NETWORK_STATUS_TYPE NetworkStatusCheck::GetNetworkType() {
  auto type = StandIns::Value("network");
  return type == "none" ? NOT_CONNECT : type == "mobile" ? MOBILE : WIFI;
}
bool NetworkStatusCheck::CheckStatus() { return GetNetworkType() != NOT_CONNECT; }

void AndroidMenuMover::GotoMenu(MENU) {
  StandIns::Note("platform", fmt::format("android.settings.APPLICATION_DETAILS_SETTINGS package:{}",
                                         SystemBridgeCS::BundleIdentifier()));
}

void NotifyControl::whenFirstFrame() {
  Super::whenFirstFrame();
  constexpr std::string_view permission = "POST_NOTIFICATIONS";
  if (PermissionsManager::SDKInt() > 32 && !PermissionsManager::IsPermissionGranted(permission))
    PermissionsManager::RequestPermission(permission, nullptr);
  StandIns::Note("push", "channel channel_id, Default Channel, Generic notifications, 3");
}

std::string AppPath::DocumentPath() { return Paths::persistent(); }
std::string AppPath::TempPath() { return Paths::cache(); }
std::string AppPath::PublicDownloadsPath() {
  static const std::string path = [] {
    auto home = std::getenv("HOME");
    auto folder = std::filesystem::path(home ? home : "") / "Downloads";
    std::error_code ignored;
    return home && std::filesystem::is_directory(folder, ignored) ? folder.string() : "";
  }();
  return path;
}
