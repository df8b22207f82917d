#pragma once
#include "engine/std.h"

// Sound output: the program's one OpenAL Soft device and context. Whoever plays sound calls OpenAL directly after
// open().
namespace engine {

namespace Audio {
// Another device takes over what is playing. Headless or without a sound card: the loopback device, rendered as time
// passes.
bool open(const std::string& device = "");
void close();
std::vector<std::string> devices();
std::vector<int16_t> rendered();  // headless: stereo 44,100 Hz made since the last call
}  // namespace Audio

// PCM queue of one video or one streamed sound; any one thread at a time.
class AudioStream {
 public:
  static std::unique_ptr<AudioStream> open(int rate, int channels);
  virtual ~AudioStream() = default;
  virtual size_t push(std::span<const int16_t>) = 0;  // samples taken
  virtual double played() const = 0;                  // seconds heard: the clock of a video with sound
  virtual void setVolume(float) = 0;
  virtual void setPaused(bool) = 0;
  virtual void clear() = 0;
};

}  // namespace engine
