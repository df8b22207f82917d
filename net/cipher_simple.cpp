/*
 * Encrypts and decrypts texts in ECB mode, under the key from the settings or one the caller
 * brings, at once or on a background thread. The settings key is read at first use and kept under
 * a lock until close. Every path ends in an AesTransform, either handed in by the caller or made
 * for the one call.
 */
#include "net/cipher_simple.h"

#include "foundation/background.h"
#include "foundation/json.h"
#include "foundation/log.h"

namespace {

// Any thread may be the first to need the key, so both the loading and the clearing take this
// lock.
std::mutex keyLock;
std::string localCacheKey;  // empty while closed

std::string CacheKey() {
  std::lock_guard lock(keyLock);
  if (localCacheKey.empty()) {
    auto keys = Json::parse(Resources::text("Data/keys.json").value_or("{}"));
    auto* key = keys["localcache.key"].as<std::string>();
    // The check comes before the key is stored, so after a failure the next call reads the file
    // again.
    if (!key || key->size() != 32) throw std::invalid_argument("Data/keys.json: localcache.key needs 32 characters");
    localCacheKey = *key;
  }
  // A copy, made while the lock is still held, so close can clear the original meanwhile.
  return localCacheKey;
}

CipherSimple::Transform Create(std::string_view key, bool encrypts) {
  return std::make_shared<AesTransform>(AesTransform::ECB, key, encrypts);
}

std::optional<std::string> Decrypt(std::string bytes, AesTransform& transform) {
  try {
    return transform(std::move(bytes));
  } catch (const std::runtime_error& error) {
    DebugX::LogWarning("CipherSimple: {0}", error);
    return std::nullopt;
  }
}

// Converts in two steps, between which it can be cancelled.
std::shared_ptr<CipherSimple::Async> Start(std::shared_ptr<CancellableSignal> signal, CipherSimple::Callback callback,
                                           std::function<std::string()> first,
                                           std::function<std::string(std::string)> last) {
  // The background work shares ownership, so the object lasts until the work ends even if the
  // caller lets go of it.
  auto async = std::make_shared<CipherSimple::Async>();
  async->Signal = std::move(signal);
  Background::Run([async, callback = std::move(callback), first = std::move(first), last = std::move(last)] {
    auto isCanceled = [&] { return CancellableSignal::IsCanceled(async->Signal); };
    // An exception from either step is kept for the caller, who is on another thread and couldn't
    // catch it.
    try {
      async->Progress = 0.1f;
      std::string half = isCanceled() ? "" : first();
      async->Progress = 0.6f;
      // The signal is asked again, so a cancelled first step's empty text isn't taken for input.
      // Result then stays empty.
      if (!isCanceled()) async->Result = last(std::move(half));
    } catch (...) {
      async->Except = std::current_exception();
    }
    // Set after Result and Except, so whoever sees 1 may read both. It is reached after a failure
    // or a cancellation too, which lets a polling caller finish.
    async->Progress = 1;
    if (callback && !isCanceled()) callback(async->Result, async->Except);
  });
  return async;
}

}  // namespace

void CipherSimple::open() { CacheKey(); }
void CipherSimple::close() {
  std::lock_guard lock(keyLock);
  localCacheKey.clear();
}

CipherSimple::Transform CipherSimple::createEncryptor() { return Create(CacheKey(), true); }
CipherSimple::Transform CipherSimple::createDecryptor() { return Create(CacheKey(), false); }

// Without a transform each call sets up a context of its own; handing one in saves that for many
// texts.
std::string CipherSimple::encrypt(std::string_view data, const Transform& transform) {
  return ToBase64((*(transform ? transform : createEncryptor()))(std::string(data)));
}
std::optional<std::string> CipherSimple::decrypt(std::string_view data, const Transform& transform) {
  std::string bytes = FromBase64(data);
  return Decrypt(std::move(bytes), *(transform ? transform : createDecryptor()));
}

std::string CipherSimple::encrypt(std::string_view data, std::string_view customKey) {
  return encrypt(data, Create(customKey, true));
}
// Takes raw bytes, while encrypt under the same key returns Base64. That output has to go back
// through decryptForBase64.
std::optional<std::string> CipherSimple::decrypt(std::string_view bytes, std::string_view customKey) {
  return Decrypt(std::string(bytes), *Create(customKey, false));
}
std::optional<std::string> CipherSimple::decryptForBase64(std::string_view base64Str, std::string_view customKey) {
  return decrypt(FromBase64(base64Str), customKey);
}

std::shared_ptr<CipherSimple::Async> CipherSimple::encryptAsync(std::shared_ptr<CancellableSignal> signal,
                                                                std::string data, Callback callback) {
  // The transform is made on the calling thread, so an unusable key throws from here and doesn't
  // reach the callback. Each task has its own, as a transform can't serve two threads.
  return Start(
      std::move(signal), std::move(callback),
      [data = std::move(data), transform = createEncryptor()] { return (*transform)(data); },
      [](const std::string& bytes) { return ToBase64(bytes); });
}
std::shared_ptr<CipherSimple::Async> CipherSimple::decryptAsync(std::shared_ptr<CancellableSignal> signal,
                                                                std::string data, Callback callback) {
  // Here malformed Base64 and another key both end up in Except, unlike decrypt, which gives none
  // for the latter.
  return Start(
      std::move(signal), std::move(callback), [data = std::move(data)] { return FromBase64(data); },
      [transform = createDecryptor()](std::string bytes) { return (*transform)(std::move(bytes)); });
}
