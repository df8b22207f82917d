#pragma once
#include "engine/std.h"

typedef struct evp_cipher_ctx_st EVP_CIPHER_CTX;

std::string ToBase64(std::string_view bytes);   // on one line, filled up with "="
std::string FromBase64(std::string_view text);  // throws std::invalid_argument when it isn't Base64

// AES-256 with PKCS7 filling, one way, under one key. One thread at a time.
class AesTransform {
 public:
  enum Mode { ECB, CBC };
  AesTransform(Mode, std::string_view key, bool encrypts);  // throws std::invalid_argument unless the key has 32 bytes
  ~AesTransform();
  AesTransform(const AesTransform&) = delete;
  AesTransform& operator=(const AesTransform&) = delete;

  std::string operator()(std::string bytes, std::string_view vector = {});  // throws std::runtime_error

 private:
  EVP_CIPHER_CTX* const context_;
};
