#include "device/ads/basic_offerwall.h"

#include "device/ports.h"
#include "device/tracking/tracking_control.h"
#include "foundation/log.h"
#include "net/network_control.h"
#include "net/version.h"

namespace {

constexpr const char* prefix = "shop_offerwall_";

}  // namespace

void OfferwallBasic::Init() {
  if (!isPlaced_) name_ = prefix;
}

void OfferwallBasic::SetPlacement() {
  auto suffix = NetworkControl::OfferwallSuffix();
  if (suffix.empty()) suffix = name_ + VersionControl::ServerCode();
  name_ = prefix + suffix + (Ports::UserControl_IsAgeLimit() ? "" : "_child");
  isPlaced_ = true;
}

void OfferwallBasic::RequestOfferwall(std::function<void(bool)> callback) {
  DebugX::Log("RequestOfferwall: {0}, name - {1}", isPlaced_ ? name_ : "", name_);
  if (!isPlaced_) return callback(false);
  TrackingControl::RequestPlacementContent(name_, std::move(callback));
}

void OfferwallBasic::ShowOfferwall(std::function<void(bool)> callback, std::function<void()> closed) {
  DebugX::Log("ShowOfferwall: {0}, name - {1}", isPlaced_ ? name_ : "", name_);
  if (isPlaced_) return TrackingControl::ShowPlacementContent(name_, std::move(callback), std::move(closed));
  callback(false);
  Init();
  SetPlacement();
}
