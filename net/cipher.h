#pragma once
#include "engine/std.h"

// Encrypts what goes to the game server, and decrypts its replies: AES-256 in CBC mode. The key comes from the device's
// key library. Main thread.
namespace Cipher {

void open();  // throws when there is no usable key; the others open it at first use
void close();

std::string encrypt(std::string_view iv, std::string_view data);  // as Base64
// None when key or vector are others. Throws std::invalid_argument when it isn't Base64.
std::optional<std::string> decrypt(std::string_view iv, std::string_view data);

}  // namespace Cipher
