#pragma once
#include "engine/std.h"

// Sound output: the program's one OpenAL Soft device and context. Whoever plays sound calls OpenAL directly after
// open().
namespace engine {

namespace Audio {
// Without a name: the device that is open, else the system's. Headless or without a sound card it is one that is never
// heard, but plays as time passes. Another device takes over what streams play; who calls OpenAL directly makes sources
// and buffers anew.
bool open(const std::string& device = "");
void close();                        // streams fall silent, and go on with the next open()
std::vector<std::string> devices();  // none when headless
std::vector<int16_t> rendered();     // headless: stereo 44,100 Hz made since the last call, of ten minutes at most

// For who calls OpenAL directly.
int generation();  // another number: the device is another one, and what was made on the former is gone
bool isStepped();  // headless: sound passes with the steps alone
bool restore();    // tries the device again after it was taken away; what was made on it stays
}  // namespace Audio

// PCM queue of one video or one streamed sound. Any thread.
class AudioStream {
 public:
  static std::unique_ptr<AudioStream> open(int rate, int channels);  // one or two; null when there is no output
  virtual ~AudioStream() = default;
  virtual void push(std::span<const int16_t>) = 0;  // plays at once, unless paused
  virtual double played() const = 0;                // seconds heard: the clock of a video with sound
  // The last samples heard, both channels as one, whatever the volume; silence before the first.
  virtual void heard(std::span<float>) const = 0;
  virtual void setVolume(float) = 0;
  virtual void setPaused(bool) = 0;
  virtual void clear() = 0;  // forgets what is queued, and begins at 0 seconds
};

}  // namespace engine
