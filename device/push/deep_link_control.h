#pragma once
#include "engine/engine.h"

// Links from outside can carry a coupon. It waits until the lobby asks, is sent until there is an answer, and the
// player is told how it ended.
class DeepLinkControl : public Component {
 public:
  static void CheckQRCodeCoupon(std::function<void()> callback);  // at once without a coupon
  static void CheckQRCodeCouponUseAndProvide(const std::string& couponCode, std::function<void()> callback);
  static void DataParse(const std::string& data);  // a link
  void OnDynamicLink(const std::string& link) { DataParse(link); }

  void whenFirstFrame() override;
  void whenDestroyed() override;
  FIELDS(DeepLinkControl, Component)
};
