#define AL_ALEXT_PROTOTYPES
#include "engine/audio.h"

#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>

#include "engine/core.h"

namespace engine {

namespace {

// A device with its context. The loopback device has no speakers: it plays when it is asked for samples.
class Output {
 public:
  static std::unique_ptr<Output> open(const std::string& name);
  Output(ALCdevice* device, bool isLoopback);
  Output(const Output&) = delete;
  ~Output();

  bool isLoopback() const { return isLoopback_; }
  std::string name() const { return alcGetString(device_, ALC_ALL_DEVICES_SPECIFIER); }
  bool works() const { return context_; }
  void makeCurrent() { alcMakeContextCurrent(context_); }
  bool reset() { return isLoopback_ || alcResetDeviceSOFT(device_, wishes().data()); }
  void render(std::span<int16_t> stereo) { alcRenderSamplesSOFT(device_, stereo.data(), ALCsizei(stereo.size() / 2)); }

 private:
  std::vector<ALCint> wishes() const;

  ALCdevice* const device_;
  const bool isLoopback_;
  ALCcontext* context_ = nullptr;
};

std::unique_ptr<Output> Output::open(const std::string& name) {
  // Headless, not even the attempt: without a sound card it writes lines of errors.
  if (!Core::headless())
    if (auto device = alcOpenDevice(name.empty() ? nullptr : name.c_str()))
      return std::make_unique<Output>(device, false);
  if (!Core::headless() && !name.empty()) return nullptr;
  auto device = alcLoopbackOpenDeviceSOFT(nullptr);
  return device ? std::make_unique<Output>(device, true) : nullptr;
}

Output::Output(ALCdevice* device, bool isLoopback) : device_(device), isLoopback_(isLoopback) {
  context_ = alcCreateContext(device, wishes().data());
}

std::vector<ALCint> Output::wishes() const {
  // Samples come out as they go in: the limiter would make them late and quieter.
  std::vector<ALCint> wishes{ALC_OUTPUT_LIMITER_SOFT, ALC_FALSE, ALC_HRTF_SOFT, ALC_FALSE};
  if (isLoopback_)
    wishes.insert(wishes.end(), {ALC_FORMAT_CHANNELS_SOFT, ALC_STEREO_SOFT, ALC_FORMAT_TYPE_SOFT, ALC_SHORT_SOFT,
                                 ALC_FREQUENCY, 44100});
  wishes.push_back(0);
  return wishes;
}

Output::~Output() {
  if (alcGetCurrentContext() == context_) alcMakeContextCurrent(nullptr);
  if (context_) alcDestroyContext(context_);
  alcCloseDevice(device_);
}

class Stream;

std::mutex mutex;  // for what follows, and for every stream
std::unique_ptr<Output> output;
std::atomic<int> outputGeneration = 0;
std::vector<Stream*> streams;
int64_t renderedUntil = 0;  // microseconds; by the loopback device

std::vector<int16_t> heard;  // main thread only

class Stream final : public AudioStream {
 public:
  Stream(int rate, int channels);
  ~Stream() override;
  void push(std::span<const int16_t>) override;
  double played() const override;
  void heard(std::span<float>) const override;
  void setVolume(float) override;
  void setPaused(bool) override;
  void clear() override;

  void enter();  // the open device
  void leave();

 private:
  struct Chunk {
    std::vector<int16_t> samples;  // stereo; kept for another device
    ALuint buffer = 0;
    int64_t frames() const { return int64_t(samples.size() / 2); }
  };

  bool is(ALenum state) const;
  int64_t heardOfQueue() const;
  void queue(Chunk&);
  void drop(size_t count);  // the oldest chunks
  void remember(const Chunk&);

  const int rate_, channels_;
  float volume_ = 1;
  bool paused_ = false;
  ALuint source_ = 0;               // none without a device
  std::vector<Chunk> queue_;        // from the one that is heard now, or a little before
  std::vector<Chunk> spare_;        // their memory is used again
  int64_t dropped_ = 0;             // frames that were queued before these
  std::array<float, 2048> past_{};  // the last of them, as one channel
};

Stream::Stream(int rate, int channels) : rate_(rate), channels_(channels) {
  streams.push_back(this);
  enter();
}

Stream::~Stream() {
  std::lock_guard lock(mutex);
  leave();
  std::erase(streams, this);
}

bool Stream::is(ALenum state) const {
  ALint now;
  alGetSourcei(source_, AL_SOURCE_STATE, &now);
  return now == state;
}

void Stream::enter() {
  if (!output) return;
  alGenSources(1, &source_);
  alSourcei(source_, AL_DIRECT_CHANNELS_SOFT, AL_TRUE);
  alSourcef(source_, AL_GAIN, volume_);
  for (auto& chunk : queue_) queue(chunk);
  if (!queue_.empty() && !paused_) alSourcePlay(source_);
}

void Stream::leave() {
  if (!source_) return;
  auto over = std::max(heardOfQueue(), int64_t(0));
  dropped_ += over;
  for (auto& chunk : queue_) {
    auto here = std::min(over, chunk.frames());
    chunk.samples.erase(chunk.samples.begin(), chunk.samples.begin() + ptrdiff_t(here * 2));
    over -= here;
  }
  std::erase_if(queue_, [](auto& chunk) { return chunk.samples.empty(); });
  alDeleteSources(1, &source_);
  source_ = 0;
  for (auto chunks : {&queue_, &spare_})
    for (auto& chunk : *chunks) {
      alDeleteBuffers(1, &chunk.buffer);
      chunk.buffer = 0;
    }
}

void Stream::queue(Chunk& chunk) {
  if (!chunk.buffer) alGenBuffers(1, &chunk.buffer);
  alBufferData(chunk.buffer, AL_FORMAT_STEREO16, chunk.samples.data(), ALsizei(chunk.samples.size() * sizeof(int16_t)),
               rate_);
  alSourceQueueBuffers(source_, 1, &chunk.buffer);
}

void Stream::drop(size_t count) {
  for (size_t i = 0; i < count; ++i) {
    ALuint buffer;
    alSourceUnqueueBuffers(source_, 1, &buffer);
    dropped_ += queue_[i].frames();
    remember(queue_[i]);
    spare_.push_back(std::move(queue_[i]));
  }
  queue_.erase(queue_.begin(), queue_.begin() + ptrdiff_t(count));
}

float asOne(std::span<const int16_t> stereo, size_t frame) {
  return float(stereo[frame * 2] + stereo[frame * 2 + 1]) / 65536;
}

void Stream::remember(const Chunk& chunk) {
  auto frames = size_t(chunk.frames()), more = std::min(frames, past_.size());
  std::ranges::rotate(past_, past_.begin() + ptrdiff_t(more));
  for (size_t i = 0; i < more; ++i) past_[past_.size() - more + i] = asOne(chunk.samples, frames - more + i);
}

void Stream::heard(std::span<float> samples) const {
  std::lock_guard lock(mutex);
  auto at = std::max(heardOfQueue(), int64_t(0));  // one behind the last, in the queue
  size_t missing = samples.size();
  auto take = [&](float sample) { samples[--missing] = sample; };
  int64_t end =
      std::accumulate(queue_.begin(), queue_.end(), int64_t(0), [](auto n, auto& each) { return n + each.frames(); });
  for (auto chunk = queue_.rbegin(); chunk != queue_.rend() && missing; ++chunk) {
    end -= chunk->frames();
    for (auto i = std::min(at - end, chunk->frames()); i > 0 && missing; --i)
      take(asOne(chunk->samples, size_t(i - 1)));
  }
  for (size_t i = past_.size(); i > 0 && missing; --i) take(past_[i - 1]);
  std::ranges::fill(samples.first(missing), 0.0f);
}

void Stream::push(std::span<const int16_t> samples) {
  if (samples.empty()) return;
  std::lock_guard lock(mutex);
  Chunk chunk;
  if (!spare_.empty()) {
    chunk = std::move(spare_.back());
    spare_.pop_back();
  }
  chunk.samples.clear();
  for (auto sample : samples) chunk.samples.insert(chunk.samples.end(), size_t(2 / channels_), sample);
  queue_.push_back(std::move(chunk));
  if (!source_) return;

  queue(queue_.back());
  if (is(AL_STOPPED)) {
    // It had run dry. Played like this it would begin again with what has been heard.
    drop(queue_.size() - 1);
    alSourceRewind(source_);
  } else {
    ALint done;
    alGetSourcei(source_, AL_BUFFERS_PROCESSED, &done);
    drop(size_t(done));
  }
  if (!paused_ && !is(AL_PLAYING)) alSourcePlay(source_);
}

int64_t Stream::heardOfQueue() const {
  if (!source_) return 0;
  double offsetAndLatency[2];  // asked for first: a source that stops meanwhile has played all
  alGetSourcedvSOFT(source_, AL_SEC_OFFSET_LATENCY_SOFT, offsetAndLatency);
  if (!is(AL_STOPPED)) return std::llround((offsetAndLatency[0] - offsetAndLatency[1]) * rate_);
  return std::accumulate(queue_.begin(), queue_.end(), int64_t(0),
                         [](auto n, auto& each) { return n + each.frames(); });
}

double Stream::played() const {
  std::lock_guard lock(mutex);
  return double(std::max(dropped_ + heardOfQueue(), int64_t(0))) / rate_;
}

void Stream::setVolume(float volume) {
  std::lock_guard lock(mutex);
  volume_ = std::max(volume, 0.0f);
  if (source_) alSourcef(source_, AL_GAIN, volume_);
}

void Stream::setPaused(bool paused) {
  std::lock_guard lock(mutex);
  if (std::exchange(paused_, paused) == paused || !source_) return;
  if (paused)
    alSourcePause(source_);
  else if (!is(AL_STOPPED))
    alSourcePlay(source_);
}

void Stream::clear() {
  std::lock_guard lock(mutex);
  if (source_) {
    alSourceStop(source_);
    alSourceRewind(source_);
    alSourcei(source_, AL_BUFFER, 0);  // the whole queue, heard or not
  }
  std::move(queue_.begin(), queue_.end(), std::back_inserter(spare_));
  queue_.clear();
  dropped_ = 0;
  past_ = {};
}

void changeTo(std::unique_ptr<Output> next) {
  for (auto stream : streams) stream->leave();
  output = std::move(next);
  ++outputGeneration;
  if (output) output->makeCurrent();
  for (auto stream : streams) stream->enter();
}

// The loopback device plays what belongs to the time since the last frame. A busy program loses nothing; after hours in
// the background nobody waits for them.
void render() {
  constexpr size_t second = 44100 * 2, longest = 10 * second, most = 600 * second;
  auto framesUntil = [](int64_t time) { return (time * 441 + 5000) / 10000; };
  int64_t now = Time::microseconds();
  std::lock_guard lock(mutex);
  auto samples = std::min(size_t(framesUntil(now) - framesUntil(std::exchange(renderedUntil, now))) * 2, longest);
  if (!output || !output->isLoopback() || samples == 0) return;
  if (!Core::headless()) heard.clear();
  if (heard.size() > most) heard.erase(heard.begin(), heard.begin() + ptrdiff_t(heard.size() / 2));
  heard.resize(heard.size() + samples);
  output->render(std::span(heard).last(samples));
}

At sound{At::Input, -20, render};
At reset{At::Reset, 0, [] {
           Audio::close();
           heard = {};
           renderedUntil = 0;
         }};

}  // namespace

bool Audio::open(const std::string& device) {
  std::lock_guard lock(mutex);
  if (output && (device.empty() || device == output->name() || Core::headless())) return true;
  auto next = Output::open(device);
  if (!next || !next->works()) return false;
  changeTo(std::move(next));
  if (!Core::headless()) renderedUntil = Time::microseconds();
  return true;
}

void Audio::close() {
  std::lock_guard lock(mutex);
  changeTo(nullptr);
}

std::vector<std::string> Audio::devices() {
  std::vector<std::string> names;
  if (Core::headless()) return names;
  // One after the other, each with a zero behind it, and one more at the end.
  for (auto name = alcGetString(nullptr, ALC_ALL_DEVICES_SPECIFIER); name && *name; name += names.back().size() + 1)
    names.emplace_back(name);
  return names;
}

std::vector<int16_t> Audio::rendered() { return Core::headless() ? std::exchange(heard, {}) : std::vector<int16_t>(); }

int Audio::generation() { return outputGeneration; }

bool Audio::isStepped() { return Core::headless(); }

bool Audio::restore() {
  std::lock_guard lock(mutex);
  if (output && output->reset()) return true;
  auto next = Output::open("");
  if (!next || !next->works()) return false;
  changeTo(std::move(next));
  return true;
}

std::unique_ptr<AudioStream> AudioStream::open(int rate, int channels) {
  if (rate <= 0 || channels < 1 || channels > 2 || !Audio::open()) return nullptr;
  std::lock_guard lock(mutex);
  return std::make_unique<Stream>(rate, channels);
}

}  // namespace engine
