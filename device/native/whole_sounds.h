#pragma once
#include "device/native/plays.h"

// Sounds that are decoded whole, by any thread and without the engine's lock.
namespace Mina {

int32_t LoadWhole(std::string_view uri);  // the buffer's id, or a code

// After the output was taken away. If it has to be another one, every play waits where it was, and whole sounds are
// decoded again.
int32_t RestoreOutput();

}  // namespace Mina
