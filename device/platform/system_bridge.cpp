#include "device/platform/system_bridge.h"

#include "app/startup.h"
#include "device/native/zvnative.h"
#include "foundation/log.h"

COMPONENT(SystemBridgeComponent)
static GamePart<SystemBridgeComponent> part;

namespace {

void HandleError(int32_t ret, int32_t key, std::string_view at) {
  if (ret != SYSBRIDGE_ERROR_GET_NOTFOUND) DebugX::LogWarning("SYSTEM_BRIDGE_ERROR:{0}, KEY:{1}, AT:{2}", ret, key, at);
}

template <class T>
T Get(int32_t (*get)(int32_t, T*), int32_t key, T defaultValue, std::string_view at) {
  T value{};
  int32_t ret = get(key, &value);
  if (SystemBridgeCS::sysb_is_ok(ret)) return value;
  HandleError(ret, key, at);
  return defaultValue;
}

}  // namespace

void SystemBridgeCS::Open() {
  if (!sysb_is_opened()) sysb_open();
}
void SystemBridgeCS::Close() {
  if (sysb_is_opened()) sysb_close();
}

uint64_t SystemBridgeCS::MonotonicTime() { return GetULongManaged(SYSBRIDGE_KEY_MONOTONIC_TIME, 0); }
std::string SystemBridgeCS::BundleIdentifier() { return CopyStringManaged(SYSBRIDGE_KEY_BUNDLE_IDENTIFIER, 256); }
std::string SystemBridgeCS::BundleVersion() { return CopyStringManaged(SYSBRIDGE_KEY_BUNDLE_VERSION, 128); }
int32_t SystemBridgeCS::BundleVersionCode() { return GetIntManaged(SYSBRIDGE_KEY_BUNDLE_VERSION_CODE, 0); }

int32_t SystemBridgeCS::GetIntManaged(int32_t key, int32_t defaultValue) {
  return Get(sysb_geti, key, defaultValue, "GetIntManaged(){ sysb_geti }");
}
uint32_t SystemBridgeCS::GetUIntManaged(int32_t key, uint32_t defaultValue) {
  return Get(sysb_getui, key, defaultValue, "GetUIntManaged(){ sysb_getui }");
}
int64_t SystemBridgeCS::GetLongManaged(int32_t key, int64_t defaultValue) {
  return Get(sysb_getl, key, defaultValue, "GetLongManaged(){ sysb_getl }");
}
uint64_t SystemBridgeCS::GetULongManaged(int32_t key, uint64_t defaultValue) {
  return Get(sysb_getul, key, defaultValue, "GetULongManaged(){ sysb_getul }");
}
float SystemBridgeCS::GetFloatManaged(int32_t key, float defaultValue) {
  return Get(sysb_getf, key, defaultValue, "GetFloatManaged(){ sysb_getf }");
}
double SystemBridgeCS::GetDoubleManaged(int32_t key, double defaultValue) {
  return Get(sysb_getd, key, defaultValue, "GetDoubleManaged(){ sysb_getd }");
}

std::string SystemBridgeCS::CopyStringManaged(int32_t key, int32_t startSize) {
  constexpr int32_t most = 1 << 20;  // a provider that never finds room would have us go on for ever
  for (int32_t size = std::max(startSize, 1); size <= most; size *= 2) {
    std::string buffer(size_t(size), '\0');
    int32_t ret = sysb_copys(key, buffer.data(), size);
    if (sysb_is_error(ret)) {
      HandleError(ret, key, "CopyStringManaged(){ sysb_copys }");
      return "";
    }
    if (ret != size) return buffer.substr(0, buffer.find('\0'));
  }
  return "";
}

void SystemBridgeComponent::whenCreated() {
  Super::whenCreated();
  SystemBridgeCS::Open();
}

void ZVNative::Setup() {
  sysb_regist_copys(&zvnative_copys);
  if (SystemBridgeCS::CopyStringManaged(ZVNATIVE_KEY_TEXT, 64).size() != 32)
    DebugX::LogError("Data/keys.json: \"keylib.key\" has to be a text of 32 characters");
}
