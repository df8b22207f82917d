#include "device/ads/regional_offerwall.h"

#include "device/kits/wall_kit.h"
#include "device/platform/platform.h"
#include "net/key_vault.h"

namespace {

bool isInitialized = false;

}  // namespace

bool RegionalOfferwallControl::IsOn() {
  auto& keys = KeyVault::SecondOfferwallInfo().CurrentKeyInfo();
  return !keys.appKey.empty() && !keys.hashKey.empty();
}

void RegionalOfferwallControl::Initialize() {
  if (std::exchange(isInitialized, true)) return;
  if (IsOn() && !ThisDevice::IsEditor()) PageWallKit().Listen({});  // who opened the page was answered when it opened
}

void RegionalOfferwallControl::SetUserID(const std::string& id) {
  if (IsOn() && !ThisDevice::IsEditor()) PageWallKit().SetUserID(id);
}

void RegionalOfferwallControl::RequestOfferwallPage(std::function<void(bool)> callback) { callback(IsOn()); }

void RegionalOfferwallControl::ShowOfferwallPage(std::function<void(bool)> callback) {
  bool isShown = IsOn() && !ThisDevice::IsEditor();
  if (isShown) PageWallKit().OpenPage();
  callback(isShown);
}
