#pragma once
#include <zlib.h>

#include "engine/std.h"

// Chart files, ".seq": little-endian, one section after the other without gaps. First the header, then `tempoCount`
// tempos, `objectCount` objects, `channelCount` channels, `eventCount` events, and the bytes that belong to objects.
namespace ChartFile {

struct Header {
  char magic[8];
  uint32_t format;
  uint32_t fileSize;
  uint32_t checksum;
  int32_t layout;  // from here on the checksum counts
  int32_t type;    // 104, 107 or 113: for 4, 7 or 13 lanes
  int32_t ticksPerBeat;
  int32_t tickLength;
  uint32_t tempoCount;
  uint32_t objectCount;
  uint32_t channelCount;
  uint32_t eventCount;
  uint32_t dataSize;
  int32_t unused[2];
};

struct Tempo {  // begins a new measure
  int32_t tick;
  int32_t beatsPerMeasure;
  double beatsPerMinute;
};

struct Object {
  int32_t id;
  int32_t property;
  uint32_t dataStart;  // in the last section
  uint32_t dataSize;
};

struct Channel {
  int32_t id;
  int32_t property;
};

struct Event {  // in the order of their ticks
  int32_t tick;
  int32_t duration;
  int32_t channel;
  int32_t object;  // 0: none
  int32_t property;
  int32_t unused;
};

static_assert(sizeof(Header) == 64 && sizeof(Tempo) == 16 && sizeof(Object) == 16 && sizeof(Channel) == 8 &&
              sizeof(Event) == 24);

inline constexpr std::string_view magic = "SEQCHART";
inline constexpr uint32_t format = 1;

inline uint32_t ChecksumOf(std::string_view file) {  // of a whole file, which has its header
  auto counted = file.substr(offsetof(Header, layout));
  return uint32_t(crc32_z(0, reinterpret_cast<const Bytef*>(counted.data()), counted.size()));
}

}  // namespace ChartFile
