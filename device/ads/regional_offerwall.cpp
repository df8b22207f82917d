#include "device/ads/regional_offerwall.h"

#include "device/kits/wall_kit.h"
#include "device/platform/platform.h"
#include "net/key_vault.h"

namespace {

bool isInitialized = false;
std::function<void()> pageClosed;  // of the last one that opened

bool HasPages() { return RegionalOfferwallControl::IsOn() && !ThisDevice::IsEditor(); }

}  // namespace

bool RegionalOfferwallControl::IsOn() {
  auto& keys = KeyVault::SecondOfferwallInfo().CurrentKeyInfo();
  return !keys.appKey.empty() && !keys.hashKey.empty();
}

void RegionalOfferwallControl::Initialize() {
  if (!HasPages() || std::exchange(isInitialized, true)) return;
  PageWallKit().Listen([] {
    if (auto closed = std::exchange(pageClosed, nullptr)) closed();
  });
}

void RegionalOfferwallControl::SetUserID(const std::string& id) {
  if (HasPages()) PageWallKit().SetUserID(id);
}

void RegionalOfferwallControl::RequestOfferwallPage(std::function<void(bool)> callback) { callback(IsOn()); }

void RegionalOfferwallControl::ShowOfferwallPage(std::function<void(bool)> callback, std::function<void()> closed) {
  if (HasPages()) {
    Initialize();  // other regions have shops with such offers, too
    pageClosed = std::move(closed);
    PageWallKit().OpenPage();
  }
  callback(HasPages());
}
