#pragma once
#include "net/ports.h"

// The device as the game sees it: a phone, unless the stand-in "platform" says otherwise.
namespace ThisDevice {

bool IsPhone();  // advertisements, push messages and the like are for phones only
bool IsEditor();

}  // namespace ThisDevice

namespace PermissionsManager {

using NetPorts::AndroidPermission, NetPorts::PermissionAnswer;

int32_t SDKInt();  // the level of the system
bool IsPermissionGranted(AndroidPermission);
void RequestPermission(AndroidPermission, std::function<void(PermissionAnswer)> answer);

// The same by the system's name, "POST_NOTIFICATIONS".
bool IsPermissionGranted(std::string_view name);
void RequestPermission(std::string_view name, std::function<void(PermissionAnswer)> answer);

}  // namespace PermissionsManager

namespace NetworkStatusCheck {

enum NETWORK_STATUS_TYPE : int32_t { NOT_CONNECT, WIFI, MOBILE };
NETWORK_STATUS_TYPE GetNetworkType();
bool CheckStatus();  // there is a connection

}  // namespace NetworkStatusCheck

namespace AndroidMenuMover {

enum MENU : int32_t { APPLICATION_DETAILS_SETTINGS };
void GotoMenu(MENU);  // the system's page about this game

}  // namespace AndroidMenuMover

namespace NotifyControl {

void Start();  // once: notifications need a permission, and a channel of ours

}  // namespace NotifyControl
