#pragma once
#include "engine/std.h"

// What is secret on the wire and in the players' file.
namespace standin {

struct Cipher {
  std::string key;  // 32 bytes
  std::string encrypt(std::string_view vector, std::string_view text) const;
  std::optional<std::string> decrypt(std::string_view vector, std::string_view base64) const;  // empty: not ours
};

// What is kept of a password: enough to know it again, not to tell it.
std::string digest(std::string_view secret, std::string_view owner);
std::string randomText(int bytes);  // as hexadecimal digits

}  // namespace standin
