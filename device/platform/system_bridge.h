#pragma once
#include "device/native/sysbridge.h"
#include "engine/engine.h"

// What the device and this build say of themselves. What can't be read is the default, with a warning unless it is
// merely not there.
class SystemBridgeCS {
 public:
  static constexpr bool sysb_is_ok(int32_t code) { return code >= 0; }
  static constexpr bool sysb_is_error(int32_t code) { return code < 0; }
  static constexpr bool sysb_is_warning(int32_t code) { return code > SYSBRIDGE_WARNING; }

  static void Open();  // again: nothing happens
  static void Close();

  static uint64_t MonotonicTime();  // ms
  static std::string BundleIdentifier();
  static std::string BundleVersion();
  static int32_t BundleVersionCode();

  // By a key of sysbridge.h, or of a provider.
  static int32_t GetIntManaged(int32_t key, int32_t defaultValue);
  static uint32_t GetUIntManaged(int32_t key, uint32_t defaultValue);
  static int64_t GetLongManaged(int32_t key, int64_t defaultValue);
  static uint64_t GetULongManaged(int32_t key, uint64_t defaultValue);
  static float GetFloatManaged(int32_t key, float defaultValue);
  static double GetDoubleManaged(int32_t key, double defaultValue);
  static std::string CopyStringManaged(int32_t key, int32_t startSize);  // of any length
};

// Opens the bridge with the first scene: the ciphers ask it for their key. A part of the game's root object.
class SystemBridgeComponent : public Component {
 public:
  void whenCreated() override;
  FIELDS(SystemBridgeComponent, Component)
};

namespace ZVNative {

void Setup();  // from now on the bridge gives the game's keys, too

}  // namespace ZVNative
