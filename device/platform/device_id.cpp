/*
 * Gives a random id of 32 hex digits, made once and then kept in the preferences.
 */
#include "device/platform/device_id.h"

#include <random>

#include "engine/engine.h"

std::string DeviceId() {
  constexpr std::string_view key = "device.id";
  if (auto known = preferences().getText(key); !known.empty()) return known;
  std::random_device random;
  std::string id;
  // Padded with zeros, so 4 * 8 digits each time.
  for (int i = 0; i < 4; ++i) id += fmt::format("{:08x}", random());
  preferences().setText(key, id);
  preferences().save();
  return id;
}
