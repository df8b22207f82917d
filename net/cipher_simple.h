#pragma once
#include "foundation/signal.h"
#include "net/aes.h"

// Encrypts what lies on the device or comes from the content server: master tables, index files. AES-256 in ECB mode
// under the setting "localcache.key", as Base64. Any thread, once it is open.
namespace CipherSimple {

using Transform = std::shared_ptr<AesTransform>;  // one thread at a time

void open();  // throws when there is no usable key; the others open it at first use
void close();

// For whoever converts many texts.
Transform createEncryptor();
Transform createDecryptor();

std::string encrypt(std::string_view data, const Transform& = nullptr);
// None when it was encrypted under another key. Throws std::invalid_argument when it isn't Base64.
std::optional<std::string> decrypt(std::string_view data, const Transform& = nullptr);

// Under a key of one's own, of 32 bytes.
std::string encrypt(std::string_view data, std::string_view customKey);
std::optional<std::string> decrypt(std::string_view bytes, std::string_view customKey);
std::optional<std::string> decryptForBase64(std::string_view base64Str, std::string_view customKey);

// On a thread of its own, on which it also calls back, unless the signal was cancelled meanwhile.
struct Async {
  std::shared_ptr<CancellableSignal> Signal;
  std::atomic<float> Progress = 0;  // 0..1
  std::string Result;               // these two once Progress is 1
  std::exception_ptr Except;
};
using Callback = std::function<void(const std::string& result, std::exception_ptr)>;
std::shared_ptr<Async> encryptAsync(std::shared_ptr<CancellableSignal>, std::string data, Callback);
std::shared_ptr<Async> decryptAsync(std::shared_ptr<CancellableSignal>, std::string data, Callback);

}  // namespace CipherSimple
