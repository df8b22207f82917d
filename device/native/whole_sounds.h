#pragma once
#include "device/native/plays.h"

// Sounds that are decoded whole, by any thread and without the engine's lock.
namespace Mina {

struct Whole {
  MINAUDIO_BUFFER_INFO info{};
  std::unique_ptr<int16_t[]> memory{};
  std::span<const int16_t> samples{};  // of it: a damaged file ends early
};
Decoded Decode(VorbisFile::Opened);
Decoded DecodePcm(std::span<const std::byte>, ALenum format, int32_t frequency);

// The buffer's id, or a code. Another output may want it decoded again.
int32_t LoadWhole(std::function<Decoded()> decode);

// After the output was taken away. If it has to be another one, every play waits where it was, and whole sounds are
// decoded again.
int32_t RestoreOutput();

}  // namespace Mina
