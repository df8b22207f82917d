/*
 * Answers questions about the device and the build by number. A getter first looks among the
 * values known here, then asks the provider registered for its type. All functions share one state
 * without a lock. Values can be read only between sysb_open and sysb_close, while providers may be
 * registered before opening.
 */
#include "device/native/sysbridge.h"

#include "device/native/copy_text.h"
#include "engine/engine.h"

namespace {

template <class T>
using Provider = int32_t (*)(int32_t key, T* value);

struct State {
  bool isOpened = false;
  int32_t error = SYSBRIDGE_OK;
  // Each type of value has one place, which std::get finds by the type itself, so no type may
  // stand here twice.
  std::tuple<Provider<int32_t>, Provider<uint32_t>, Provider<int64_t>, Provider<uint64_t>, Provider<float>,
             Provider<double>>
      providers{};
  SYSBRIDGEcopys texts = nullptr;
} state;

// Remembers failures only. After a -201 a later success leaves sysb_error at -201, until it is
// cleared or the bridge is closed.
int32_t answer(int32_t code) {
  if (code < 0) state.error = code;
  return code;
}

// What we know ourselves.
template <class T>
std::optional<T> valueOf(int32_t key) {
  // From microseconds to milliseconds: 1234567 gives 1234.
  if constexpr (std::same_as<T, uint64_t>)
    if (key == SYSBRIDGE_KEY_MONOTONIC_TIME) return uint64_t(Time::microseconds() / 1000);
  if constexpr (std::same_as<T, int32_t>)
    if (key == SYSBRIDGE_KEY_BUNDLE_VERSION_CODE) return std::atoi(setting("app.versionCode", "1").c_str());
  return {};
}

template <class T>
int32_t get(int32_t key, T* value) {
  if (!state.isOpened) return answer(SYSBRIDGE_ERROR_OPEN_NOT_OPENED);
  if (!value) return answer(SYSBRIDGE_ERROR_GET_INVALID_PARAM);
  // Known values come first, so a provider can't replace them.
  if (auto known = valueOf<T>(key)) return *value = *known, SYSBRIDGE_OK;
  auto provider = std::get<Provider<T>>(state.providers);
  return answer(provider ? provider(key, value) : SYSBRIDGE_ERROR_GET_NOTFOUND);
}

// Replaces the earlier provider of that type; null takes it away, and its keys are then not found.
template <class T>
int32_t regist(Provider<T> provider) {
  std::get<Provider<T>>(state.providers) = provider;
  return SYSBRIDGE_OK;
}

}  // namespace

int32_t sysb_open() {
  if (state.isOpened) return answer(SYSBRIDGE_ERROR_OPEN_ALREADY);
  state.isOpened = true;
  return SYSBRIDGE_OK;
}
// Forgets the providers and the last error as well, so they have to be registered again after the
// next opening.
void sysb_close() { state = {}; }
uint8_t sysb_is_opened() { return state.isOpened; }
int32_t sysb_error() { return state.error; }
int32_t sysb_error_clear() { return state.error = SYSBRIDGE_OK; }

int32_t sysb_geti(int32_t key, int32_t* value) { return get(key, value); }
int32_t sysb_getui(int32_t key, uint32_t* value) { return get(key, value); }
int32_t sysb_getl(int32_t key, int64_t* value) { return get(key, value); }
int32_t sysb_getul(int32_t key, uint64_t* value) { return get(key, value); }
int32_t sysb_getf(int32_t key, float* value) { return get(key, value); }
int32_t sysb_getd(int32_t key, double* value) { return get(key, value); }

// Text has its own way because it needs a buffer and its size, but keeps the same order: own
// values, then the provider.
int32_t sysb_copys(int32_t key, char* buffer, int32_t bufferSize) {
  if (!state.isOpened) return answer(SYSBRIDGE_ERROR_OPEN_NOT_OPENED);
  if (key == SYSBRIDGE_KEY_BUNDLE_IDENTIFIER)
    return answer(CopyText(setting("app.identifier", "com.quarvex.vimbrel"), buffer, bufferSize));
  if (key == SYSBRIDGE_KEY_BUNDLE_VERSION) return answer(CopyText(App::version(), buffer, bufferSize));
  return answer(state.texts ? state.texts(key, buffer, bufferSize) : SYSBRIDGE_ERROR_GET_NOTFOUND);
}

int32_t sysb_regist_geti(SYSBRIDGEgeti provider) { return regist(provider); }
int32_t sysb_regist_getui(SYSBRIDGEgetui provider) { return regist(provider); }
int32_t sysb_regist_getl(SYSBRIDGEgetl provider) { return regist(provider); }
int32_t sysb_regist_getul(SYSBRIDGEgetul provider) { return regist(provider); }
int32_t sysb_regist_getf(SYSBRIDGEgetf provider) { return regist(provider); }
int32_t sysb_regist_getd(SYSBRIDGEgetd provider) { return regist(provider); }
int32_t sysb_regist_copys(SYSBRIDGEcopys provider) {
  state.texts = provider;
  return SYSBRIDGE_OK;
}
