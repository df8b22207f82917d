/*
 * Converts bytes to Base64 and back, and encrypts or decrypts them with AES-256 through OpenSSL. A
 * transform gets its key and direction once, in the constructor, and is set back with a vector at
 * each call, so one object serves many texts in turn. Failures surface as exceptions.
 */
#include "net/aes.h"

#include <openssl/evp.h>

std::string ToBase64(std::string_view bytes) {
  // Each started group of 3 bytes takes 4 characters: 5 bytes make 2 groups, so 8 characters and
  // the NUL. The returned length leaves the NUL out, and the resize cuts it off.
  std::string text(4 * ((bytes.size() + 2) / 3) + 1, '\0');  // with the NUL that OpenSSL writes
  text.resize(EVP_EncodeBlock(reinterpret_cast<uint8_t*>(text.data()), reinterpret_cast<const uint8_t*>(bytes.data()),
                              int(bytes.size())));
  return text;
}

// OpenSSL takes "====" and "ab=c" for Base64 and turns the filling into bytes, so both are looked after here.
std::string FromBase64(std::string_view text) {
  size_t digits = std::min(text.size(), text.find_first_not_of("ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz"
                                                               "0123456789+/"));
  // "YWI=" has 3 digits and 1 filling; it decodes to 3 bytes, of which the last is dropped,
  // leaving "ab".
  size_t filling = text.size() - digits;
  if (text.size() % 4 != 0 || filling > 2 || text.substr(digits) != std::string_view("==", filling))
    throw std::invalid_argument("the text is not Base64");
  std::string bytes(text.size() / 4 * 3, '\0');
  EVP_DecodeBlock(reinterpret_cast<uint8_t*>(bytes.data()), reinterpret_cast<const uint8_t*>(text.data()),
                  int(text.size()));
  bytes.resize(bytes.size() - filling);
  return bytes;
}

AesTransform::AesTransform(Mode mode, std::string_view key, bool encrypts) : context_(EVP_CIPHER_CTX_new()) {
  auto* cipher = mode == ECB ? EVP_aes_256_ecb() : EVP_aes_256_cbc();
  // OpenSSL isn't told the key's length and reads 32 bytes regardless, so the length is checked
  // first.
  bool fits = key.size() == 32;
  if (fits && EVP_CipherInit_ex(context_, cipher, nullptr, reinterpret_cast<const uint8_t*>(key.data()), nullptr,
                                encrypts) == 1)
    return;
  // The destructor doesn't run for a constructor that throws.
  EVP_CIPHER_CTX_free(context_);
  throw std::invalid_argument(fits ? "AES-256 is not available" : "a key of AES-256 has 32 bytes");
}

AesTransform::~AesTransform() { EVP_CIPHER_CTX_free(context_); }

std::string AesTransform::operator()(std::string bytes, std::string_view vector) {
  // ECB has a vector length of 0 and CBC one of 16, so the default empty vector suits ECB only.
  if (int(vector.size()) != EVP_CIPHER_CTX_iv_length(context_))
    throw std::runtime_error("the initialisation vector has the wrong length");
  int size = int(bytes.size()), written = 0, last = 0;
  // Filling lengthens the text even when it already fits the blocks: 16 bytes become 32.
  bytes.resize(bytes.size() + EVP_MAX_BLOCK_LENGTH);
  auto* place = reinterpret_cast<uint8_t*>(bytes.data());  // what goes in is replaced by what comes out
  auto* iv = reinterpret_cast<const uint8_t*>(vector.data());
  // The nulls and the -1 keep cipher, key and direction; only the vector and the running state
  // start afresh.
  bool done = EVP_CipherInit_ex(context_, nullptr, nullptr, nullptr, iv, -1) == 1 &&
              EVP_CipherUpdate(context_, place, &written, place, size) == 1 &&
              EVP_CipherFinal_ex(context_, place + written, &last) == 1;
  if (!done) throw std::runtime_error("the text doesn't fit the key");
  bytes.resize(written + last);
  return bytes;
}
