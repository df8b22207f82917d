#define AL_ALEXT_PROTOTYPES
#include "device/native/mina.h"

#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>

#include <condition_variable>

#include "device/native/id_table.h"
#include "device/native/steady_position.h"
#include "device/native/vorbis_file.h"
#include "engine/engine.h"

namespace {

// A source or a buffer. It goes with the output on which it was made.
template <auto make, auto destroy>
class AlName {
 public:
  AlName() { make(1, &name_); }
  AlName(AlName&& o) noexcept : name_(std::exchange(o.name_, 0)), output_(o.output_) {}
  AlName& operator=(AlName&& o) noexcept {
    std::swap(name_, o.name_);
    std::swap(output_, o.output_);
    return *this;
  }
  ~AlName() {
    if (name_ && output_ == Audio::generation()) destroy(1, &name_);
  }
  operator ALuint() const { return name_; }

 private:
  ALuint name_ = 0;
  int output_ = Audio::generation();
};
using AlSource = AlName<alGenSources, alDeleteSources>;
using AlBuffer = AlName<alGenBuffers, alDeleteBuffers>;

struct Buffer {                   // a sound that was decoded whole
  std::vector<AlBuffer> parts{};  // in their order; a single one would hold up all others while it is filled
  MINAUDIO_BUFFER_INFO info{};
  std::string uri{};
};

// What decodes a stream. Its lock is taken before the engine's, and nobody decodes while he holds that one.
struct Decoder {
  std::mutex mutex;
  std::unique_ptr<VorbisFile> file;
  std::vector<int16_t> samples;  // of one piece
  int32_t piecesToStart = 0;
};

struct Piece {  // of a stream, as it waits in the source's queue
  int64_t from = 0, frames = 0;
};

struct Play {
  enum State { Ready, Playing, Paused, Halted } state = Ready;  // Halted: the output was lost
  AlSource source{};
  MINAUDIO_BUFFER_INFO info{};
  int32_t buffer = MINA_INVALID_ID;    // of a whole sound
  std::shared_ptr<Decoder> decoder{};  // of a stream
  bool loop = false;
  float volume = 1, pan = 0.5f;
  std::string tag{};

  double halted = 0;  // where it was when somebody last looked
  SteadyPosition position{};

  // Of a stream.
  std::vector<AlBuffer> buffers{};
  std::vector<ALuint> unused{};
  std::vector<Piece> queue{};
  bool isDecoded = false;  // up to its end
};

struct State {
  std::mutex mutex;  // for all of this
  bool isUp = false;
  int output = 0;  // on which the engine was started
  int starts = 0;
  IdTable<Buffer, 10> buffers;
  IdTable<Play, 8> plays;
  bool isHeld = false;
} state;

// --- Under the lock

void shutDown() {
  state.plays.clear();  // buffers in use can't go
  state.buffers.clear();
  state.isUp = false;
}

bool isUp() {
  if (state.isUp && state.output != Audio::generation()) shutDown();
  return state.isUp;
}

ALCdevice* device() {
  auto context = alcGetCurrentContext();
  return context ? alcGetContextsDevice(context) : nullptr;
}

int32_t ask(ALCenum what) {
  ALCint value = 0;
  alcGetIntegerv(device(), what, 1, &value);
  return value;
}

ALint stateOf(const Play& play) {
  ALint now;
  alGetSourcei(play.source, AL_SOURCE_STATE, &now);
  return now;
}

int64_t framesOf(const MINAUDIO_BUFFER_INFO& info) {
  return info.pcmSize / info.channelCount / int64_t(sizeof(int16_t));
}

bool needsPieces(const Play& play) { return play.decoder && (!play.isDecoded || play.loop); }

// As the output tells it.
double secondsOf(const Play& play) {
  if (play.state == Play::Halted) return play.halted;
  ALint offset = 0;
  alGetSourcei(play.source, AL_SAMPLE_OFFSET, &offset);
  // One that has just stopped told 0. A stream that merely waits for more is at the end of its queue.
  bool hasStopped = stateOf(play) == AL_STOPPED;
  if (hasStopped && (!play.decoder || !ask(ALC_CONNECTED))) return play.halted;
  int64_t frame = offset;
  if (play.decoder) {
    if (play.queue.empty()) return play.halted;
    if (hasStopped) offset = std::numeric_limits<ALint>::max();
    auto piece = play.queue.begin();
    for (; piece + 1 != play.queue.end() && offset >= piece->frames; ++piece) offset -= ALint(piece->frames);
    frame = piece->from + std::min(int64_t(offset), piece->frames);
    if (play.loop) frame %= framesOf(play.info);
  }
  return double(frame) / play.info.frequency;
}

double shownSecondsOf(Play& play) {
  double told = play.halted = secondsOf(play);
  if (play.state != Play::Playing || Audio::isStepped()) return told;
  double length = framesOf(play.info) / double(play.info.frequency);
  double shown = play.position.next(told, play.loop ? length : 0, std::chrono::steady_clock::now());
  return std::min(shown, length);
}

void begins(Play& play, double seconds) {
  play.halted = seconds;
  play.position.begin(seconds, std::chrono::steady_clock::now());
}

// Null when there is none, or it has ended.
Play* living(int32_t id) {
  auto play = state.plays.find(id);
  if (!play || play->state != Play::Playing || stateOf(*play) != AL_STOPPED) return play;
  if (!ask(ALC_CONNECTED)) {
    play->state = Play::Halted;
  } else if (!needsPieces(*play)) {
    state.plays.remove(id);
    return nullptr;
  }
  return play;
}

float within01(float value) { return value > 0 ? std::min(value, 1.0f) : 0; }  // what is no number is 0

void setVolume(Play& play, float volume) {
  play.volume = within01(volume);
  alSourcef(play.source, AL_GAIN, play.volume);
}

void setPan(Play& play, float pan) {
  play.pan = within01(pan);
  if (play.info.channelCount != 1) return;
  float right = play.pan * 2 - 1;
  alSource3f(play.source, AL_POSITION, right, 0, -std::sqrt(1 - right * right));
}

// Tells a new source all that the play knows.
void equip(Play& play) {
  alSourcei(play.source, AL_DIRECT_CHANNELS_SOFT, play.info.channelCount == 2);
  alSourcei(play.source, AL_SOURCE_RELATIVE, AL_TRUE);
  alSourcef(play.source, AL_ROLLOFF_FACTOR, 0);
  setVolume(play, play.volume);
  setPan(play, play.pan);
  if (play.decoder) return;
  alSourcei(play.source, AL_BUFFER, 0);
  if (auto buffer = state.buffers.find(play.buffer)) {
    std::vector<ALuint> parts(buffer->parts.begin(), buffer->parts.end());
    alSourceQueueBuffers(play.source, ALsizei(parts.size()), parts.data());
  }
  alSourcei(play.source, AL_LOOPING, play.loop);
}

int32_t add(Play play) {
  equip(play);
  if (state.plays.isFull()) {  // those whose output was lost are still there, and their holders don't free them
    int32_t unheard = MINA_INVALID_ID;
    state.plays.forEach([&](int32_t id, Play& each) {
      if (living(id) && each.state == Play::Halted) unheard = id;
    });
    state.plays.remove(unheard);
  }
  int32_t id = state.plays.add(std::move(play));
  return id == MINA_INVALID_ID ? MINA_ERR_PLAY_FULL : id;
}

// The sound's place for a time that somebody asks for. None: it is over by then.
std::optional<double> startOf(const Play& play, double seconds) {
  if (!(seconds > 0)) return 0;
  if (int64_t(seconds * play.info.frequency) >= framesOf(play.info)) return {};
  return seconds;
}

int32_t moveBuffer(int32_t id, Play& play, double seconds) {
  auto start = startOf(play, seconds);
  if (!start) {
    state.plays.remove(id);
    return MINA_OK;
  }
  begins(play, *start);
  alSourcei(play.source, AL_SAMPLE_OFFSET, ALint(std::llround(*start * play.info.frequency)));
  return MINA_OK;
}

// --- Streams

void dropHeard(Play& play) {
  ALint heard = 0;
  alGetSourcei(play.source, AL_BUFFERS_PROCESSED, &heard);
  for (ALint i = 0; i < heard; i++) {
    ALuint buffer;
    alSourceUnqueueBuffers(play.source, 1, &buffer);
    play.unused.push_back(buffer);
  }
  play.queue.erase(play.queue.begin(), play.queue.begin() + heard);
}

void dropAll(Play& play) {
  alSourceStop(play.source);
  alSourceRewind(play.source);
  alSourcei(play.source, AL_BUFFER, 0);  // all of its queue, heard or not
  play.queue.clear();
  play.unused.assign(play.buffers.begin(), play.buffers.end());
  play.isDecoded = false;
}

struct Decoded {
  int64_t from = 0;
  std::span<const int16_t> samples{};
  bool isLast = false;
};

Decoded decode(Decoder& decoder, bool loop) {
  auto& file = *decoder.file;
  int64_t from = file.tell();
  size_t count = 0;
  for (bool isStuck = false; count < decoder.samples.size() && !isStuck;) {
    size_t more = file.read(std::span(decoder.samples).subspan(count));
    count += more;
    if (count == decoder.samples.size()) break;
    isStuck = !loop || (more == 0 && file.tell() == 0) || !file.seek(0);
  }
  return {from, std::span(decoder.samples).first(count), !loop && (count == 0 || file.tell() >= file.frames())};
}

// False when the stream has all that it needs, or is gone. Its decoder's lock is taken.
bool queueNext(int32_t id, Decoder& decoder) {
  bool loop;
  {
    std::lock_guard lock(state.mutex);
    auto play = isUp() ? living(id) : nullptr;
    if (!play || play->state == Play::Halted || !needsPieces(*play)) return false;
    dropHeard(*play);
    if (play->unused.empty()) return false;
    loop = play->loop;
  }
  auto piece = decode(decoder, loop);

  std::lock_guard lock(state.mutex);
  auto play = isUp() ? state.plays.find(id) : nullptr;
  if (!play) return false;
  play->isDecoded = piece.isLast || piece.samples.empty();
  if (piece.samples.empty()) return false;
  dropHeard(*play);
  auto buffer = play->unused.back();
  play->unused.pop_back();
  auto channels = play->info.channelCount;
  alBufferData(buffer, channels == 2 ? AL_FORMAT_STEREO16 : AL_FORMAT_MONO16, piece.samples.data(),
               ALsizei(piece.samples.size_bytes()), play->info.frequency);
  alSourceQueueBuffers(play->source, 1, &buffer);
  play->queue.push_back({piece.from, int64_t(piece.samples.size()) / channels});
  // It had run dry. What it has played is no longer in its queue, else it would play that again.
  if (play->state == Play::Playing && stateOf(*play) == AL_STOPPED) alSourcePlay(play->source);
  return true;
}

std::shared_ptr<Decoder> decoderOf(int32_t id) {
  std::lock_guard lock(state.mutex);
  auto play = isUp() ? living(id) : nullptr;
  return play ? play->decoder : nullptr;
}

// Goes there and then on as before, or plays when `isStart`. Its decoder's lock is taken.
int32_t moveStream(int32_t id, Decoder& decoder, double seconds, bool isStart) {
  auto withPlay = [id](auto use) {
    std::lock_guard lock(state.mutex);
    auto play = isUp() ? state.plays.find(id) : nullptr;
    if (play) use(*play);
    return play != nullptr;
  };
  std::optional<double> start;
  withPlay([&](Play& play) {
    start = startOf(play, seconds);
    if (!start) return state.plays.remove(id);
    begins(play, *start);
    if (play.state == Play::Halted && !isStart) return start.reset();  // that is all, without an output
    if (isStart) play.state = Play::Ready;
    dropAll(play);
  });
  if (!start) return MINA_OK;

  bool isFilled = decoder.file->seek(std::llround(*start * decoder.file->info().frequency)) && queueNext(id, decoder);
  for (int32_t i = 1; i < decoder.piecesToStart && queueNext(id, decoder);) i++;
  withPlay([&](Play& play) {
    if (!isFilled) return state.plays.remove(id);
    if (isStart) play.state = Play::Playing;
    if (play.state == Play::Playing) alSourcePlay(play.source);
  });
  return isFilled ? MINA_OK : MINA_ERR_STREAMING_LOAD_FAILED;
}

void refill(int32_t id) {
  auto decoder = decoderOf(id);
  if (!decoder) return;
  std::lock_guard decoding(decoder->mutex);
  while (queueNext(id, *decoder)) {
  }
}

// --- Updates

int32_t update() {
  std::array<int32_t, decltype(state.plays)::mostPlaces> hungry;
  size_t count = 0;
  {
    std::lock_guard lock(state.mutex);
    if (!isUp()) return MINA_ERR_INIT_EMPTY;
    if (state.isHeld) return MINA_OK;
    state.plays.forEach([&](int32_t id, Play& play) {
      if (!living(id) || play.state != Play::Playing) return;
      play.halted = secondsOf(play);
      ALint heard = 0;
      if (needsPieces(play)) alGetSourcei(play.source, AL_BUFFERS_PROCESSED, &heard);
      if (needsPieces(play) && (heard > 0 || !play.unused.empty())) hungry[count++] = id;
    });
  }
  std::for_each_n(hungry.begin(), count, refill);
  return MINA_OK;
}

// The engine's own thread.
class Updater {
 public:
  void start(float period) {
    setPeriod(period);
    if (!thread_.joinable()) thread_ = std::jthread([this](std::stop_token stop) { run(stop); });
  }
  void stop() { thread_ = {}; }
  bool isRunning() const { return thread_.joinable(); }
  void setPeriod(float seconds) { period_ = seconds > 0.001f ? std::min(seconds, 1.0f) : 0.001f; }

 private:
  void run(const std::stop_token& stop) {
    std::mutex mutex;
    std::condition_variable_any wake;
    std::unique_lock lock(mutex);
    while (!stop.stop_requested()) {
      update();
      wake.wait_for(lock, stop, std::chrono::duration<float>(period_), [] { return false; });
    }
  }

  std::atomic<float> period_ = 0.025f;
  std::jthread thread_;
} updater;

// --- Calls about one play

template <class Result = int32_t, class Use>
Result withPlay(int32_t id, Use use, int32_t otherwise = MINA_ERR_PLAY_NOT_PLAYING) {
  std::lock_guard lock(state.mutex);
  if (!isUp()) return Result(MINA_ERR_PLAY_INVALID_PLAY);
  auto play = living(id);
  return play ? Result(use(*play)) : Result(otherwise);
}

int32_t moveTo(int32_t id, double seconds) {
  if (auto decoder = decoderOf(id)) {
    std::lock_guard decoding(decoder->mutex);
    return moveStream(id, *decoder, seconds, false);
  }
  return withPlay(id, [&](Play& play) { return moveBuffer(id, play, seconds); });
}

void pause(Play& play) {
  if (play.state != Play::Playing) return;
  alSourcePause(play.source);
  play.state = Play::Paused;
}

void resume(Play& play) {
  if (play.state != Play::Paused) return;
  play.state = Play::Playing;
  // One that stopped in the very moment of its pause has ended, or waits for its next piece.
  if (stateOf(play) != AL_STOPPED) alSourcePlay(play.source);
  play.position.begin(secondsOf(play), std::chrono::steady_clock::now());
}

template <class Wanted>
int32_t removePlays(Wanted wanted) {
  std::lock_guard lock(state.mutex);
  if (!isUp()) return MINA_ERR_INIT_EMPTY;
  state.plays.forEach([&](int32_t id, Play& play) {
    if (wanted(play)) state.plays.remove(id);
  });
  return MINA_OK;
}

// --- Devices

std::vector<std::string> devices;

int32_t start(const std::string& device, int32_t bufferMax, int32_t playMax) {
  std::lock_guard lock(state.mutex);
  if (isUp()) return MINA_ERR_INIT_ALREADY;
  if (bufferMax <= 0 || playMax <= 0) return MINA_ERR_INIT_EMPTY;
  if (!Audio::open(device)) return MINA_ERR_INIT_FAILED_ALC_OPEN_DEVICE;
  if (!alcGetCurrentContext()) return MINA_ERR_INIT_FAILED_ALC_CREATE_CONTEXT;
  state.buffers.resize(bufferMax);
  state.plays.resize(playMax);
  state.output = Audio::generation();
  state.starts++;
  state.isUp = true;
  return MINA_OK;
}

std::string_view textOf(const char* text, int32_t length) {
  return text && length > 0 ? std::string_view(text, size_t(length)).substr(0, std::string_view(text).size()) : "";
}

struct Whole {
  MINAUDIO_BUFFER_INFO info;
  std::vector<int16_t> samples;
};

std::variant<int32_t, Whole> decodeWhole(std::string_view uri) {
  auto opened = VorbisFile::open(uri);
  if (auto error = std::get_if<int32_t>(&opened)) return *error;
  auto& file = *std::get<std::unique_ptr<VorbisFile>>(opened);
  Whole whole{file.info(), std::vector<int16_t>(size_t(file.frames() * file.channels()))};
  whole.samples.resize(file.read(whole.samples));
  if (whole.samples.empty()) return MINA_ERR_OV_FAIL;
  whole.info.pcmSize = int32_t(whole.samples.size() * sizeof(int16_t));
  whole.info.secTimeLength = float(double(framesOf(whole.info)) / whole.info.frequency);
  return whole;
}

// `use` gets the buffers under the lock, unless the engine was shut down meanwhile.
template <class Use>
int32_t upload(const Whole& whole, int starts, Use use) {
  auto isStill = [starts] { return isUp() && state.starts == starts; };
  std::vector<AlBuffer> parts;
  auto format = whole.info.channelCount == 2 ? AL_FORMAT_STEREO16 : AL_FORMAT_MONO16;
  constexpr size_t size = 1 << 16;
  for (size_t at = 0; at < whole.samples.size(); at += size) {
    if (at > 0) std::this_thread::sleep_for(std::chrono::microseconds(50));  // else nobody else gets the lock
    std::lock_guard lock(state.mutex);
    if (!isStill()) return MINA_ERR_LOAD_AL_NOT_INIT;
    auto next = std::span(whole.samples).subspan(at, std::min(size, whole.samples.size() - at));
    alBufferData(parts.emplace_back(), format, next.data(), ALsizei(next.size_bytes()), whole.info.frequency);
  }
  std::lock_guard lock(state.mutex);
  return isStill() ? use(std::move(parts)) : MINA_ERR_LOAD_AL_NOT_INIT;
}

// Another output has opened in place of the lost one: every play waits where it was.
void takeNewOutput() {
  state.output = Audio::generation();
  state.plays.forEach([](int32_t, Play& play) {
    if (play.state != Play::Ready) play.state = Play::Halted;
    play.source = {};
    play.buffers = std::vector<AlBuffer>(play.buffers.size());
    dropAll(play);
    equip(play);
  });
}

void decodeAgain(int32_t id, std::string_view uri, int starts) {
  auto whole = decodeWhole(uri);
  if (std::holds_alternative<int32_t>(whole)) return;
  upload(std::get<Whole>(whole), starts, [id](std::vector<AlBuffer> parts) {
    if (auto buffer = state.buffers.find(id)) buffer->parts = std::move(parts);
    state.plays.forEach([id](int32_t, Play& play) {
      if (play.buffer == id) equip(play);
    });
    return id;
  });
}

}  // namespace

// --- The engine

int32_t mina_init(int32_t bufferMax, int32_t playMax, float) { return start("", bufferMax, playMax); }

int32_t mina_init_advanced(int32_t deviceIdx, int32_t bufferMax, int32_t playMax, float frameRate) {
  if (deviceIdx == 0) return mina_init(bufferMax, playMax, frameRate);
  if (deviceIdx < 0 || deviceIdx >= mina_device_get_count()) return MINA_ERR_INIT_INVALID_DEVICE_ID;
  return start(devices[size_t(deviceIdx)], bufferMax, playMax);
}

uint8_t mina_is_activated() {
  std::lock_guard lock(state.mutex);
  return isUp();
}

int32_t mina_terminate() {
  updater.stop();
  std::lock_guard lock(state.mutex);
  if (!isUp()) return MINA_ERR_INIT_EMPTY;
  shutDown();
  return MINA_OK;
}

int32_t mina_reset() { return mina_stop_all(); }

int32_t mina_restore() {
  std::map<int32_t, std::string> lost;  // whole sounds go with their output
  int starts;
  {
    std::lock_guard lock(state.mutex);
    if (!isUp()) return MINA_ERR_PLAY_BAD_CONTEXT;
    state.plays.forEach([](int32_t id, Play& play) {
      if (living(id)) play.halted = secondsOf(play);
    });
    if (!Audio::restore()) return MINA_ERR_PLAY_BAD_CONTEXT;
    if (state.output == Audio::generation()) return MINA_OK;
    takeNewOutput();
    starts = state.starts;
    state.buffers.forEach([&](int32_t id, Buffer& buffer) { lost[id] = buffer.uri; });
  }
  for (auto& [id, uri] : lost) decodeAgain(id, uri, starts);
  return MINA_OK;
}

int32_t mina_update(float) { return update(); }

int32_t mina_update_async(float frameRate) {
  if (!mina_is_activated()) return MINA_ERR_INIT_EMPTY;
  if (!Audio::isStepped()) updater.start(frameRate);
  return MINA_OK;
}
int32_t mina_update_async_stop() {
  updater.stop();
  return MINA_OK;
}
uint8_t mina_is_updating_async() { return updater.isRunning(); }
int32_t mina_set_framerate(float frameRate) {
  updater.setPeriod(frameRate);
  return MINA_OK;
}
int32_t mina_update_lock(uint8_t isLocked) {
  std::lock_guard lock(state.mutex);
  state.isHeld = isLocked;
  return MINA_OK;
}

// --- Devices

int32_t mina_device_info_load() {
  devices = Audio::devices();
  auto system = alcGetString(nullptr, ALC_DEFAULT_ALL_DEVICES_SPECIFIER);
  if (auto found = std::ranges::find(devices, system ? system : ""); found != devices.end())
    std::rotate(devices.begin(), found, found + 1);
  return MINA_OK;
}
int32_t mina_device_get_count() { return int32_t(devices.size()); }
const char* mina_device_get_name(int32_t deviceIdx) {
  return deviceIdx >= 0 && deviceIdx < mina_device_get_count() ? devices[size_t(deviceIdx)].c_str() : nullptr;
}
int32_t mina_device_get_default() { return 0; }
int32_t mina_device_selected_play_limit_mono() { return mina_is_activated() ? ask(ALC_MONO_SOURCES) : -1; }
int32_t mina_device_get_alc_error() { return alcGetError(device()); }
int32_t mina_get_al_error() { return alGetError(); }

// --- Loading

int32_t mina_buffer_load_from_ov_oneshot_from_uri(const char* uri, int32_t uriLen) {
  int starts;
  {
    std::lock_guard lock(state.mutex);
    if (!isUp()) return MINA_ERR_LOAD_AL_NOT_INIT;
    if (state.buffers.isFull()) return MINA_ERR_LOAD_BUFFER_FULL;
    starts = state.starts;
  }
  auto whole = decodeWhole(textOf(uri, uriLen));
  if (auto error = std::get_if<int32_t>(&whole)) return *error;
  return upload(std::get<Whole>(whole), starts, [&](std::vector<AlBuffer> parts) {
    int32_t id = state.buffers.add({std::move(parts), std::get<Whole>(whole).info, std::string(textOf(uri, uriLen))});
    return id == MINA_INVALID_ID ? int32_t(MINA_ERR_LOAD_BUFFER_FULL) : id;
  });
}

int32_t mina_buffer_load_from_ov_streaming_from_uri(const char* uri, int32_t uriLen, int32_t streamingBufferCount,
                                                    int32_t streamingBufferForceLoadCount, float streamingSecUnitTime) {
  constexpr int32_t mostPieces = 32;
  constexpr float longestPiece = 10;
  if (!mina_is_activated()) return MINA_ERR_LOAD_AL_NOT_INIT;
  if (streamingBufferCount > mostPieces) return MINA_ERR_STREAMING_TOO_MANY_COUNT;
  if (streamingBufferForceLoadCount < 1 || streamingBufferForceLoadCount > streamingBufferCount ||
      !(streamingSecUnitTime > 0 && streamingSecUnitTime <= longestPiece))
    return MINA_ERR_STREAMING_INVALID_COUNT;

  auto opened = VorbisFile::open(textOf(uri, uriLen));
  if (auto error = std::get_if<int32_t>(&opened)) return *error;
  auto decoder = std::make_shared<Decoder>();
  decoder->file = std::move(std::get<std::unique_ptr<VorbisFile>>(opened));
  decoder->piecesToStart = streamingBufferForceLoadCount;
  auto& info = decoder->file->info();
  decoder->samples.resize(size_t(std::ceil(streamingSecUnitTime * float(info.frequency))) * size_t(info.channelCount));

  std::lock_guard lock(state.mutex);
  if (!isUp()) return MINA_ERR_LOAD_AL_NOT_INIT;
  auto count = size_t(streamingBufferCount);
  Play play{.info = info, .decoder = decoder};
  play.buffers = std::vector<AlBuffer>(count);
  play.unused.assign(play.buffers.begin(), play.buffers.end());
  play.queue.reserve(count);
  return add(std::move(play));
}

int32_t mina_buffer_unique_key(int32_t bufferId) {
  std::lock_guard lock(state.mutex);
  return isUp() && state.buffers.find(bufferId) ? state.buffers.keyOf(bufferId) : MINA_ERR_LOAD_INVALID_BUFFER;
}
int32_t mina_get_unique_key(int32_t playId) {
  return withPlay(playId, [&](Play&) { return state.plays.keyOf(playId); }, MINA_ERR_PLAY_INVALID_PLAY);
}

// A copy for the calling thread: the original may go at any time.
static const MINAUDIO_BUFFER_INFO* copied(const MINAUDIO_BUFFER_INFO& info) {
  static thread_local MINAUDIO_BUFFER_INFO copy;
  return &(copy = info);
}

const MINAUDIO_BUFFER_INFO* mina_buffer_info(int32_t bufferId) {
  std::lock_guard lock(state.mutex);
  auto buffer = isUp() ? state.buffers.find(bufferId) : nullptr;
  return buffer ? copied(buffer->info) : nullptr;
}
const MINAUDIO_BUFFER_INFO* mina_streaming_info(int32_t playId) {
  std::lock_guard lock(state.mutex);
  auto play = isUp() ? living(playId) : nullptr;
  return play && play->decoder ? copied(play->info) : nullptr;
}

int32_t mina_buffer_is_valid(int32_t bufferId, int32_t key) {
  int32_t now = mina_buffer_unique_key(bufferId);
  return now >= 0 && now == key ? MINA_OK : MINA_ERR_LOAD_INVALID_BUFFER;
}
int32_t mina_is_valid(int32_t playId, int32_t key) {
  int32_t now = mina_get_unique_key(playId);
  return now >= 0 && now == key ? MINA_OK : MINA_ERR_PLAY_INVALID_PLAY;
}

int32_t mina_buffer_release(int32_t bufferId) {
  removePlays([=](Play& play) { return !play.decoder && play.buffer == bufferId; });
  std::optional<Buffer> released;  // a song's memory takes a while to go: without the lock
  std::lock_guard lock(state.mutex);
  if (isUp()) released = state.buffers.take(bufferId);
  return released ? MINA_OK : MINA_ERR_LOAD_INVALID_BUFFER;
}
int32_t mina_buffer_release_all() {
  mina_stop_pcm_all();
  std::lock_guard lock(state.mutex);
  if (!isUp()) return MINA_ERR_INIT_EMPTY;
  state.buffers.forEach([](int32_t id, Buffer&) { state.buffers.remove(id); });
  return MINA_OK;
}

// --- Plays

int32_t mina_play_advanced(int32_t bufferId, uint8_t loop, float volume, float secOffset, float left_right) {
  std::lock_guard lock(state.mutex);
  if (!isUp()) return MINA_ERR_PLAY_INVALID_PLAY;
  auto buffer = state.buffers.find(bufferId);
  if (!buffer) return MINA_ERR_PLAY_INVALID_BUFFER;
  int32_t id = add({.state = Play::Playing,
                    .info = buffer->info,
                    .buffer = bufferId,
                    .loop = loop != 0,
                    .volume = volume,
                    .pan = left_right});
  if (id < 0) return id;

  auto& play = *state.plays.find(id);
  moveBuffer(id, play, secOffset);
  if (state.plays.find(id)) alSourcePlay(play.source);
  return id;
}

int32_t mina_streaming_play(int32_t playId, uint8_t loop, float volume, float secOffset) {
  auto decoder = decoderOf(playId);
  if (!decoder)
    return withPlay(playId, [](Play&) { return MINA_ERR_STREAMING_NOT_STREAMING; }, MINA_ERR_PLAY_INVALID_PLAY);
  std::lock_guard decoding(decoder->mutex);
  int32_t ret = withPlay(playId, [&](Play& play) {
    if (play.state == Play::Playing || play.state == Play::Paused) return MINA_ERR_STREAMING_ALREADY_PLAY;
    play.loop = loop;
    setVolume(play, volume);
    return MINA_OK;
  });
  if (ret == MINA_OK) ret = moveStream(playId, *decoder, secOffset, true);
  return ret == MINA_OK ? playId : ret;
}

int32_t mina_get_state(int32_t playId) {
  std::lock_guard lock(state.mutex);
  if (!isUp()) return MINA_ERR_PLAY_INVALID_PLAY;
  auto play = living(playId);
  if (!play) return state.plays.wasGiven(playId) ? MINA_FINISHED : MINA_ERR_PLAY_INVALID_PLAY;
  switch (play->state) {
    case Play::Ready:
      return MINA_ERR_STREAMING_NOT_PLAYING;
    case Play::Paused:
      return MINA_STATE_PAUSED;
    case Play::Halted:
      return MINA_STATE_STOPPED;
    case Play::Playing:
      break;
  }
  return stateOf(*play) == AL_PLAYING ? MINA_STATE_PLAYING : MINA_STATE_STREAMING_BUFFER_EMPTY;
}

int32_t mina_stop(int32_t playId) {
  return withPlay(playId, [&](Play&) {
    state.plays.remove(playId);
    return MINA_OK;
  });
}

int32_t mina_pause(int32_t playId) {
  return withPlay(playId, [](Play& play) {
    pause(play);
    return play.state == Play::Paused ? MINA_OK : MINA_ERR_STREAMING_NOT_PLAYING;
  });
}

int32_t mina_resume(int32_t playId) {
  double halted = -1;
  int32_t ret = withPlay(playId, [&](Play& play) {
    if (play.state == Play::Halted) halted = play.halted;
    resume(play);
    return play.state == Play::Playing ? MINA_OK : MINA_ERR_STREAMING_NOT_PLAYING;
  });
  if (halted < 0) return ret;
  if (auto decoder = decoderOf(playId)) {
    std::lock_guard decoding(decoder->mutex);
    return moveStream(playId, *decoder, halted, true);
  }
  return withPlay(playId, [&](Play& play) {
    play.state = Play::Playing;
    moveBuffer(playId, play, halted);
    alSourcePlay(play.source);
    return MINA_OK;
  });
}

int32_t mina_volume(int32_t playId, float volume) {
  return withPlay(playId, [=](Play& play) {
    setVolume(play, volume);
    return MINA_OK;
  });
}
float mina_get_volume(int32_t playId) {
  return withPlay<float>(playId, [](Play& play) { return play.volume; });
}

int32_t mina_set_sec_time(int32_t playId, float sec) { return moveTo(playId, double(sec)); }
float mina_get_sec_time(int32_t playId) { return withPlay<float>(playId, shownSecondsOf); }
float mina_get_sec_time_total(int32_t playId) {
  return withPlay<float>(playId, [](Play& play) { return play.info.secTimeLength; });
}
int32_t mina_set_normalized_time(int32_t playId, float fraction) {
  float length = mina_get_sec_time_total(playId);
  return length < 0 ? int32_t(length) : moveTo(playId, double(fraction) * double(length));
}
float mina_get_normalized_time(int32_t playId) {
  return withPlay<float>(playId, [](Play& play) {
    return play.info.secTimeLength > 0 ? shownSecondsOf(play) / double(play.info.secTimeLength) : 0;
  });
}

int32_t mina_set_loop(int32_t playId, uint8_t loop) {
  std::optional<double> back;
  int32_t ret = withPlay(playId, [&](Play& play) {
    bool wasLooping = std::exchange(play.loop, loop != 0);
    if (!play.decoder) {
      alSourcei(play.source, AL_LOOPING, play.loop);
    } else if (wasLooping && !play.loop && !play.queue.empty()) {
      // Its beginning may already wait behind its end.
      auto& last = play.queue.back();
      if (last.from < play.queue.front().from || last.from + last.frames > framesOf(play.info)) back = secondsOf(play);
    }
    return MINA_OK;
  });
  return back ? moveTo(playId, *back) : ret;
}
int32_t mina_is_loop(int32_t playId) {
  return withPlay(playId, [](Play& play) { return play.loop ? MINA_OK : MINA_INVALID_ID; });
}

int32_t mina_panning(int32_t playId, float left_right) {
  return withPlay(playId, [=](Play& play) {
    setPan(play, left_right);
    return MINA_OK;
  });
}
float mina_get_panning(int32_t playId) {
  return withPlay<float>(playId, [](Play& play) { return play.pan; });
}

int32_t mina_get_play_type(int32_t playId) {
  return withPlay(
      playId, [](Play& play) { return play.decoder ? MINA_TYPE_STREAMING : MINA_TYPE_PLAY; },
      MINA_ERR_PLAY_INVALID_PLAY);
}
int32_t mina_pcm_playid_to_bufferid(int32_t playId) {
  return withPlay(
      playId, [](Play& play) { return play.decoder ? MINA_ERR_PLAY_TYPE_MISSMATCH : play.buffer; },
      MINA_ERR_PLAY_INVALID_PLAY);
}

int32_t mina_set_tag(int32_t playId, const char* tag, int32_t tagLen) {
  return withPlay(playId, [&](Play& play) {
    play.tag = textOf(tag, tagLen);
    return MINA_OK;
  });
}
const char* mina_get_tag(int32_t playId) {
  static thread_local std::string copy;
  bool isThere = withPlay(playId, [](Play& play) {
                   copy = play.tag;
                   return play.tag.empty() ? MINA_INVALID_ID : MINA_OK;
                 }) == MINA_OK;
  return isThere ? copy.c_str() : nullptr;
}
int32_t mina_get_tag_size(int32_t playId) {
  return withPlay(playId, [](Play& play) { return int32_t(play.tag.size()) + 1; });
}

// --- All plays

int32_t mina_get_play_count() {
  std::lock_guard lock(state.mutex);
  return isUp() ? state.plays.count() : 0;
}
int32_t mina_get_play_max() {
  std::lock_guard lock(state.mutex);
  return isUp() ? state.plays.capacity() : 0;
}
int32_t mina_query_idle_count() {
  std::lock_guard lock(state.mutex);
  return isUp() ? state.plays.capacity() - state.plays.count() : 0;
}

int32_t mina_stop_all() {
  return removePlays([](Play&) { return true; });
}
int32_t mina_stop_pcm_all() {
  return removePlays([](Play& play) { return !play.decoder; });
}
int32_t mina_pause_all(uint8_t isPaused) {
  std::lock_guard lock(state.mutex);
  if (!isUp()) return MINA_ERR_INIT_EMPTY;
  state.plays.forEach([&](int32_t id, Play& play) {
    if (living(id)) isPaused ? pause(play) : resume(play);
  });
  return MINA_OK;
}
