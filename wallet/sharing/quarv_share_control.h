#pragma once
#include "device/kits/share_kit.h"

// Hands pictures to the device's share sheet, to social networks and to the gallery.
class QuarvShareControl {
 public:
  using Callback = std::function<void(const ShareResult&)>;  // may be empty

  // The caller's picture may change or go at once.
  static void SystemSharingDialog(const Shared<Texture>&, Callback);
  static void ShareToFacebook(const Shared<Texture>&, Callback);
  static void ShareToTwitter(const Shared<Texture>&, const std::string& text, Callback);
  static void ShareToInstagram(const Shared<Texture>&, Callback);
  static void SaveImage(const Shared<Texture>&, const std::string& name, Callback);  // in the gallery
  static void Clear();  // the screen that shared closes: the share sheet and Instagram don't answer any more

  static constexpr int32_t ERROR_CODE_NOT_INSTALLED_INSTAGRAM = 1;
  static constexpr int32_t ERROR_CODE_PH_PHOTOS_ERROR_DOMAIN = 3311;
  static constexpr int32_t ERROR_CODE_DATA_UNAVAILABLE = -3310;
};
