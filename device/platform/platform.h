#pragma once
#include "net/ports.h"

// The device as the game sees it: a phone, unless the stand-in "platform" says otherwise.
namespace ThisDevice {

bool IsPhone();  // advertisements, push messages and the like are for phones only
bool IsEditor();

}  // namespace ThisDevice

namespace PermissionsManager {

using NetPorts::AndroidPermission, NetPorts::PermissionAnswer;

// Whom a request tells, with the system's name of the permission: "android.permission.READ_MEDIA_IMAGES".
struct PermissionCallback {
  Event<std::string> PermissionGranted, PermissionDenied;
  Event<std::string> PermissionDeniedAndDontAskAgain;  // without a handler it is merely denied

  virtual ~PermissionCallback() = default;
  virtual void OnPermissionGranted(const std::string& name);
  virtual void OnPermissionDenied(const std::string& name);
  virtual void OnPermissionDeniedAndDontAskAgain(const std::string& name);
};

int32_t SDKInt();  // the level of the system
bool IsPermissionGranted(AndroidPermission);
void RequestPermission(AndroidPermission, std::function<void(PermissionAnswer)> answer);
void RequestPermission(AndroidPermission, Shared<PermissionCallback>);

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

// Notifications need a permission, and a channel of ours. A part of the game's root object.
class NotifyControl : public Component {
 public:
  void whenFirstFrame() override;
  FIELDS(NotifyControl, Component)
};

namespace AppPath {

std::string DocumentPath();         // what the game keeps
std::string TempPath();             // what can be fetched again
std::string PublicDownloadsPath();  // of the player; empty when there is none

}  // namespace AppPath
