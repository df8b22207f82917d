#include "device/platform/platform.h"

#include "device/kits/stand_ins.h"
#include "device/platform/system_bridge.h"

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

// --- Network, settings, notifications

NetworkStatusCheck::NETWORK_STATUS_TYPE NetworkStatusCheck::GetNetworkType() {
  auto type = StandIns::Value("network");
  return type == "none" ? NOT_CONNECT : type == "mobile" ? MOBILE : WIFI;
}
bool NetworkStatusCheck::CheckStatus() { return GetNetworkType() != NOT_CONNECT; }

void AndroidMenuMover::GotoMenu(MENU) {
  StandIns::Note("platform", fmt::format("android.settings.APPLICATION_DETAILS_SETTINGS package:{}",
                                         SystemBridgeCS::BundleIdentifier()));
}

void NotifyControl::Start() {
  constexpr std::string_view permission = "POST_NOTIFICATIONS";
  if (PermissionsManager::SDKInt() > 32 && !PermissionsManager::IsPermissionGranted(permission))
    PermissionsManager::RequestPermission(permission, nullptr);
  StandIns::Note("push", "channel channel_id, Default Channel, Generic notifications, 3");
}
