/*
 * Encrypts texts with AES in CBC mode and carries them as Base64, derives digests from passwords,
 * and makes random texts with OpenSSL. Both of the latter end as hexadecimal digits.
 */
#include "server/cipher.h"

#include <openssl/evp.h>
#include <openssl/rand.h>

#include "net/aes.h"

namespace standin {

namespace {

unsigned char* bytes(std::string& text) { return reinterpret_cast<unsigned char*>(text.data()); }
const unsigned char* bytes(std::string_view text) { return reinterpret_cast<const unsigned char*>(text.data()); }

std::string toHex(std::string_view data) {
  std::string text;
  // Two digits for each byte, so 7 becomes "07" and the length stays twice that of the data.
  for (unsigned char byte : data) text += fmt::format("{:02x}", byte);
  return text;
}

}  // namespace

std::string Cipher::encrypt(std::string_view vector, std::string_view text) const {
  return ToBase64(AesTransform(AesTransform::CBC, key, true)(std::string(text), vector));
}

// Bad Base64 or a failed decryption that throws ends as an empty result, so callers needn't catch
// anything.
std::optional<std::string> Cipher::decrypt(std::string_view vector, std::string_view base64) const try {
  return AesTransform(AesTransform::CBC, key, false)(FromBase64(base64), vector);
} catch (const std::exception&) {
  return {};
}

std::string digest(std::string_view secret, std::string_view owner) {
  std::string result(32, 0);
  // The owner is the salt, so equal passwords of two owners differ in their digests. Another salt,
  // round count or length would no longer match the digests already kept.
  if (!PKCS5_PBKDF2_HMAC(secret.data(), int(secret.size()), bytes(owner), int(owner.size()), 1'000, EVP_sha256(), 32,
                         bytes(result)))
    throw std::runtime_error("no digest of a password");
  return toHex(result);
}

std::string randomText(int size) {
  std::string data(size_t(size), 0);
  if (RAND_bytes(bytes(data), size) != 1) throw std::runtime_error("no random numbers");
  return toHex(data);
}

}  // namespace standin
