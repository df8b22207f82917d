/*
 * Encrypts and decrypts the traffic with the game server, using one pair of CBC transforms under
 * one key. The pair is made by open or at first use, and lives until close.
 */
#include "net/cipher.h"

#include "foundation/log.h"
#include "net/aes.h"
#include "net/ports.h"

namespace {

constexpr int32_t keyProvider = 3549345;

struct Transforms {
  AesTransform encrypt, decrypt;
  explicit Transforms(const std::string& key)
      : encrypt(AesTransform::CBC, key, true), decrypt(AesTransform::CBC, key, false) {}
};
std::optional<Transforms> transforms;

Transforms& Opened() {
  if (!transforms) Cipher::open();
  return *transforms;
}

}  // namespace

std::string NetPorts::KeyFromFile(int32_t provider, int32_t) {
  // Another provider, an absent file and an absent entry all give the same empty text.
  if (provider != keyProvider) return "";
  auto text = Resources::text("Data/keys.json");
  if (!text) return "";
  auto keys = Json::parse(*text);
  auto* key = keys["keylib.key"].as<std::string>();
  return key ? *key : "";
}

// When the key is refused the pair stays unset, so the next use tries to open again.
void Cipher::open() { transforms.emplace(NetPorts::CopyStringManaged(keyProvider, 64)); }
void Cipher::close() { transforms.reset(); }

std::string Cipher::encrypt(std::string_view iv, std::string_view data) {
  return ToBase64(Opened().encrypt(std::string(data), iv));
}

std::optional<std::string> Cipher::decrypt(std::string_view iv, std::string_view data) {
  // Decoding and opening stand outside the try: malformed Base64 or an unusable key throws, and
  // only a failed conversion becomes none.
  std::string bytes = FromBase64(data);
  auto& decrypt = Opened().decrypt;
  try {
    return decrypt(std::move(bytes), iv);
  } catch (const std::runtime_error& error) {
    DebugX::LogWarning("Cipher: {0}", error);
    return std::nullopt;
  }
}
