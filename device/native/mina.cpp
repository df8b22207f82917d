/*
 * Carries out the C interface of the sound engine on the buffers and plays kept in `state`. A call
 * about one play usually goes through WithPlay, which looks up the id and hands the play to a
 * lambda while `state.mutex` is held. Moving a stream also needs the lock of its decoder, and that
 * one is taken first. Playing needs StartOn, which opens the output and sizes the tables; if IsUp
 * later sees another output, it shuts the engine down and the calls answer with error codes. The
 * list of device names stands apart, with no lock around it.
 */
#include "device/native/mina.h"

#include "device/native/streams.h"
#include "device/native/updates.h"
#include "device/native/whole_sounds.h"

using namespace Mina;

namespace {

Updater updater;

// --- Calls about one play

template <class Result = int32_t, class Use>
Result WithPlay(int32_t id, Use use, int32_t otherwise = MINA_ERR_PLAY_NOT_PLAYING) {
  // The lock stays held while `use` runs, so another thread can't remove the play under it. An
  // engine that is down gives MINA_ERR_PLAY_INVALID_PLAY, a play that is gone or has just ended
  // gives `otherwise`. For a float result the code itself is converted: -10205 comes back as
  // -10205.0.
  std::lock_guard lock(state.mutex);
  if (!IsUp()) return Result(MINA_ERR_PLAY_INVALID_PLAY);
  auto play = Living(id);
  return play ? Result(use(*play)) : Result(otherwise);
}

int32_t MoveTo(int32_t id, double seconds) {
  // The decoder's lock comes before the state's, the same order as in mina_streaming_play and
  // mina_resume. Taking them the other way round in one place could leave two threads waiting for
  // each other.
  if (auto decoder = DecoderOf(id)) {
    std::lock_guard decoding(decoder->mutex);
    return MoveStream(id, *decoder, seconds, false);
  }
  return WithPlay(id, [&](Play& play) { return MoveBuffer(id, play, seconds); });
}

template <class Wanted>
int32_t RemovePlays(Wanted wanted) {
  // ForEach has to bear the removal of the entry it stands at, here as in mina_buffer_release_all.
  std::lock_guard lock(state.mutex);
  if (!IsUp()) return MINA_ERR_INIT_EMPTY;
  state.plays.ForEach([&](int32_t id, Play& play) {
    if (wanted(play)) state.plays.Remove(id);
  });
  return MINA_OK;
}

// --- Devices

std::vector<std::string> devices;

int32_t StartOn(const std::string& device, int32_t bufferMax, int32_t playMax, float frameRate) {
  std::lock_guard lock(state.mutex);
  if (IsUp()) return MINA_ERR_INIT_ALREADY;
  // Checked before the device is opened, so a call with bad sizes leaves the output alone.
  if (bufferMax <= 0 || playMax <= 0) return MINA_ERR_INIT_EMPTY;
  if (!Audio::open(device)) return MINA_ERR_INIT_FAILED_ALC_OPEN_DEVICE;
  if (!alcGetCurrentContext()) return MINA_ERR_INIT_FAILED_ALC_CREATE_CONTEXT;
  state.buffers.Resize(bufferMax);
  state.plays.Resize(playMax);
  // IsUp compares this number with the current one and shuts down when they differ. It is read
  // after the opening, so that a change made by the opening itself doesn't count as a loss.
  state.output = Audio::generation();
  state.era++;
  state.isUp = true;
  updater.SetPeriod(frameRate);
  return MINA_OK;
}

std::string_view TextOf(const char* text, int32_t length) {
  // The length may count a closing zero byte: "a.ogg" with length 6 gives 5 characters. Without a
  // zero byte the whole length counts; null or a length of 0 or less gives an empty text. The
  // result points into the caller's memory, so whoever keeps it has to copy it.
  auto bytes = text && length > 0 ? std::string_view(text, size_t(length)) : "";
  return bytes.substr(0, bytes.find('\0'));
}

std::span<const std::byte> BytesOf(const void* bytes, int32_t size) {
  // Null or a size of 0 or less gives an empty span, which keeps a negative size from becoming a
  // huge size_t. Like TextOf, it copies nothing.
  return {static_cast<const std::byte*>(bytes), bytes && size > 0 ? size_t(size) : 0};
}

}  // namespace

// --- The engine

int32_t mina_init(int32_t bufferMax, int32_t playMax, float frameRate) {
  return StartOn("", bufferMax, playMax, frameRate);
}

int32_t mina_init_advanced(int32_t deviceIdx, int32_t bufferMax, int32_t playMax, float frameRate) {
  // Index 0 works without a loaded list. Higher ones are checked against the list, so
  // mina_device_info_load has to come first.
  if (deviceIdx == 0) return mina_init(bufferMax, playMax, frameRate);
  if (deviceIdx < 0 || deviceIdx >= mina_device_get_count()) return MINA_ERR_INIT_INVALID_DEVICE_ID;
  return StartOn(devices[size_t(deviceIdx)], bufferMax, playMax, frameRate);
}

uint8_t mina_is_activated() {
  std::lock_guard lock(state.mutex);
  return IsUp();
}

int32_t mina_terminate() {
  updater.Stop();
  bool wasUp;
  {
    std::lock_guard lock(state.mutex);
    // Asked before ShutDown, which clears the answer. If the output has changed, IsUp shuts down
    // by itself and the result is MINA_ERR_INIT_EMPTY.
    wasUp = IsUp();
    ShutDown();
  }
  // Comes after the plays are gone and with the lock open again, so nothing it calls runs under
  // the state's lock.
  ReturnLent();
  return wasUp ? MINA_OK : MINA_ERR_INIT_EMPTY;
}

int32_t mina_reset() { return mina_stop_all(); }

int32_t mina_restore() { return RestoreOutput(); }

int32_t mina_update(float) { return Update(); }

int32_t mina_update_async(float frameRate) {
  if (!mina_is_activated()) return MINA_ERR_INIT_EMPTY;
  if (!Audio::isStepped()) updater.Start(frameRate);
  return MINA_OK;
}
int32_t mina_update_async_stop() {
  updater.Stop();
  return MINA_OK;
}
uint8_t mina_is_updating_async() { return updater.IsRunning(); }
int32_t mina_update_async_start_waiting() {
  if (!updater.IsRunning()) return MINA_INVALID_ID;
  updater.WaitForStart();
  return MINA_OK;
}
uint8_t mina_is_updating() { return IsUpdating(); }
int32_t mina_set_framerate(float frameRate) {
  updater.SetPeriod(frameRate);
  return MINA_OK;
}
float mina_get_async_framerate() { return updater.Period(); }
int32_t mina_update_lock(uint8_t isLocked) {
  std::lock_guard lock(state.mutex);
  // This sets a flag and no more: `state.mutex` is free again when the call returns.
  state.isHeld = isLocked;
  return MINA_OK;
}

uint64_t mina_time_ms() { return uint64_t(Time::microseconds() / 1000); }
void mina_sleep(uint32_t ms) { std::this_thread::sleep_for(std::chrono::milliseconds(ms)); }

// --- Devices

int32_t mina_device_info_load() {
  devices = Audio::devices();
  auto system = alcGetString(nullptr, ALC_DEFAULT_ALL_DEVICES_SPECIFIER);
  // Brings the system's default to the front and keeps the order of the rest: A, B, C with C as
  // the default becomes C, A, B. If the name isn't in the list, the order stays as it was.
  if (auto found = std::ranges::find(devices, system ? system : ""); found != devices.end())
    std::rotate(devices.begin(), found, found + 1);
  return MINA_OK;
}
int32_t mina_device_info_close() {
  devices.clear();
  return MINA_OK;
}
int32_t mina_device_get_count() { return int32_t(devices.size()); }
const char* mina_device_get_name(int32_t deviceIdx) {
  // The pointer belongs to the list, so it is good until the list is loaded again or closed.
  return deviceIdx >= 0 && deviceIdx < mina_device_get_count() ? devices[size_t(deviceIdx)].c_str() : nullptr;
}
int32_t mina_device_get_default() { return 0; }
const char* mina_device_selected_name() {
  return mina_is_activated() ? alcGetString(alcGetContextsDevice(alcGetCurrentContext()), ALC_ALL_DEVICES_SPECIFIER)
                             : nullptr;
}
// -1 means that the engine is down, while AskOutput gives 0 when there is no current context.
int32_t mina_device_selected_play_limit_mono() { return mina_is_activated() ? AskOutput(ALC_MONO_SOURCES) : -1; }
int32_t mina_device_selected_play_limit_stereo() { return mina_is_activated() ? AskOutput(ALC_STEREO_SOURCES) : -1; }
int32_t mina_device_get_alc_error() {
  auto context = alcGetCurrentContext();
  return alcGetError(context ? alcGetContextsDevice(context) : nullptr);
}
int32_t mina_get_al_error() { return alGetError(); }

// --- Loading

int32_t mina_buffer_load_from_ov_oneshot_from_uri(const char* uri, int32_t uriLen) {
  // The lambda owns a copy of the path, since TextOf merely points into the caller's memory. It
  // stays good whenever LoadWhole runs it.
  return LoadWhole([uri = std::string(TextOf(uri, uriLen))] { return Decode(VorbisFile::Open(uri)); });
}

int32_t mina_buffer_load_from_ov_streaming_from_uri(const char* uri, int32_t uriLen, int32_t streamingBufferCount,
                                                    int32_t streamingBufferForceLoadCount, float streamingSecUnitTime) {
  return AddStream(VorbisFile::Open(TextOf(uri, uriLen)),
                   {streamingBufferCount, streamingBufferForceLoadCount, streamingSecUnitTime});
}

int32_t mina_buffer_load(const void* pcm, int32_t size, int32_t format, int32_t frequency) {
  // The capture is filled before LoadWhole is called, so `pcm` is read here and not later.
  return LoadWhole([decoded = DecodePcm(BytesOf(pcm, size), format, frequency)] { return decoded; });
}
int32_t mina_buffer_load_from_ov_oneshot(const void* ov, int32_t size) {
  auto bytes = BytesOf(ov, size);
  // Here decoding is left to the lambda, so the compressed bytes are copied for it first.
  return LoadWhole([copy = std::vector(bytes.begin(), bytes.end())] { return Decode(VorbisFile::OpenMemory(copy)); });
}
int32_t mina_buffer_load_from_ov_streaming(const void* ov, int32_t size,
                                           MINAUDIO_OV_STREAMING_RELEASE_OVBUFFER_CALLBACK release, void* tag,
                                           int32_t streamingBufferCount, int32_t streamingBufferForceLoadCount,
                                           float streamingSecUnitTime) {
  // The stream reads the caller's memory without a copy, and the callback is how the caller learns
  // that it may free it. Without one the call is refused before the bytes are touched.
  if (!release) return MINA_ERR_STREAMING_INVALID_CALLBACK;
  return AddStream(VorbisFile::OpenMemory(BytesOf(ov, size)),
                   {streamingBufferCount, streamingBufferForceLoadCount, streamingSecUnitTime},
                   {.release = release, .tag = tag});
}

int32_t mina_buffer_unique_key(int32_t bufferId) {
  std::lock_guard lock(state.mutex);
  return IsUp() && state.buffers.Find(bufferId) ? state.buffers.KeyOf(bufferId) : MINA_ERR_LOAD_INVALID_BUFFER;
}
int32_t mina_get_unique_key(int32_t playId) {
  // A play that has ended has no key any more, hence the other code in place of
  // MINA_ERR_PLAY_NOT_PLAYING.
  return WithPlay(playId, [&](Play&) { return state.plays.KeyOf(playId); }, MINA_ERR_PLAY_INVALID_PLAY);
}

// A copy for the calling thread: the original may go at any time.
static const MINAUDIO_BUFFER_INFO* Copied(const MINAUDIO_BUFFER_INFO& info) {
  // One copy per thread serves both mina_buffer_info and mina_streaming_info: a call of one
  // overwrites what an earlier pointer from the other shows.
  static thread_local MINAUDIO_BUFFER_INFO copy;
  return &(copy = info);
}

const MINAUDIO_BUFFER_INFO* mina_buffer_info(int32_t bufferId) {
  std::lock_guard lock(state.mutex);
  auto buffer = IsUp() ? state.buffers.Find(bufferId) : nullptr;
  return buffer ? Copied(buffer->info) : nullptr;
}
const MINAUDIO_BUFFER_INFO* mina_streaming_info(int32_t playId) {
  std::lock_guard lock(state.mutex);
  auto play = IsUp() ? Living(playId) : nullptr;
  return play && play->decoder ? Copied(play->info) : nullptr;
}

int32_t mina_buffer_is_valid(int32_t bufferId, int32_t key) {
  int32_t now = mina_buffer_unique_key(bufferId);
  // The test for a negative value matters: a missing buffer gives -10102, and a caller who had
  // kept that code as a key would otherwise be told that it is valid.
  return now >= 0 && now == key ? MINA_OK : MINA_ERR_LOAD_INVALID_BUFFER;
}
int32_t mina_is_valid(int32_t playId, int32_t key) {
  int32_t now = mina_get_unique_key(playId);
  return now >= 0 && now == key ? MINA_OK : MINA_ERR_PLAY_INVALID_PLAY;
}

int32_t mina_buffer_release(int32_t bufferId) {
  // The plays go first, because OpenAL refuses to delete a buffer that a source still uses. This
  // takes the lock and gives it back before it is taken again below.
  RemovePlays([=](Play& play) { return !play.decoder && play.buffer == bufferId; });
  std::optional<Buffer> released;  // a song's memory takes a while to go: without the lock
  // Declared after `released`, so it is destroyed before it: the lock opens first, then the memory
  // goes.
  std::lock_guard lock(state.mutex);
  if (IsUp()) released = state.buffers.Take(bufferId);
  return released ? MINA_OK : MINA_ERR_LOAD_INVALID_BUFFER;
}
int32_t mina_buffer_release_all() {
  mina_stop_pcm_all();
  std::lock_guard lock(state.mutex);
  if (!IsUp()) return MINA_ERR_INIT_EMPTY;
  state.buffers.ForEach([](int32_t id, Buffer&) { state.buffers.Remove(id); });
  return MINA_OK;
}

// --- Plays

int32_t mina_play(int32_t bufferId, uint8_t loop, float volume) {
  return mina_play_advanced(bufferId, loop, volume, 0, 0.5f);
}
int32_t mina_play_advanced(int32_t bufferId, uint8_t loop, float volume, float secOffset, float left_right) {
  std::lock_guard lock(state.mutex);
  if (!IsUp()) return MINA_ERR_PLAY_INVALID_PLAY;
  auto buffer = state.buffers.Find(bufferId);
  if (!buffer) return MINA_ERR_PLAY_INVALID_BUFFER;
  int32_t id = Add({.state = Play::Playing,
                    .info = buffer->info,
                    .buffer = bufferId,
                    .loop = loop != 0,
                    .volume = volume,
                    .pan = left_right});
  if (id < 0) return id;

  // Add has moved the play into the table, so it is looked up by its new id.
  auto& play = *state.plays.Find(id);
  MoveBuffer(id, play, secOffset);
  // MoveBuffer removes the play when the offset lies at or past the end, so it is looked up once
  // more before it is used. With a sound of 2 seconds and an offset of 3 nothing is heard; the
  // caller still gets the id.
  if (state.plays.Find(id)) alSourcePlay(play.source);
  return id;
}

int32_t mina_streaming_play(int32_t playId, uint8_t loop, float volume, float secOffset) {
  auto decoder = DecoderOf(playId);
  if (!decoder)
    return WithPlay(playId, [](Play&) { return MINA_ERR_STREAMING_NOT_STREAMING; }, MINA_ERR_PLAY_INVALID_PLAY);
  // Held over both steps, so that no other move of this stream, which needs the same lock, comes
  // between the check and the start.
  std::lock_guard decoding(decoder->mutex);
  int32_t ret = WithPlay(playId, [&](Play& play) {
    // A stream that is ready or was halted by a lost output may start; one that plays or is paused
    // has to be moved or resumed instead.
    if (play.state == Play::Playing || play.state == Play::Paused) return MINA_ERR_STREAMING_ALREADY_PLAY;
    play.loop = loop;
    SetVolume(play, volume);
    return MINA_OK;
  });
  if (ret == MINA_OK) ret = MoveStream(playId, *decoder, secOffset, true);
  return ret == MINA_OK ? playId : ret;
}

int32_t mina_get_state(int32_t playId) {
  std::lock_guard lock(state.mutex);
  if (!IsUp()) return MINA_ERR_PLAY_INVALID_PLAY;
  auto play = Living(playId);
  // WithPlay can't tell these two apart: an id that was once given out has finished, another one
  // was never a play.
  if (!play) return state.plays.WasGiven(playId) ? MINA_FINISHED : MINA_ERR_PLAY_INVALID_PLAY;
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
  // Living keeps a stream that ran dry but has more to come. Its source has stopped although the
  // play counts as playing, and that shows here as an empty buffer.
  return StateOf(*play) == AL_PLAYING ? MINA_STATE_PLAYING : MINA_STATE_STREAMING_BUFFER_EMPTY;
}

int32_t mina_stop(int32_t playId) {
  return WithPlay(playId, [&](Play&) {
    state.plays.Remove(playId);
    return MINA_OK;
  });
}

int32_t mina_pause(int32_t playId) {
  return WithPlay(playId, [](Play& play) {
    Pause(play);
    return play.state == Play::Paused ? MINA_OK : MINA_ERR_STREAMING_NOT_PLAYING;
  });
}

int32_t mina_resume(int32_t playId) {
  // No position is negative, so -1 means that the play wasn't halted. Resume handles a paused play
  // and leaves a halted one alone, which then needs a new start from its kept position.
  double halted = -1;
  int32_t ret = WithPlay(playId, [&](Play& play) {
    if (play.state == Play::Halted) halted = play.halted;
    Resume(play);
    return play.state == Play::Playing ? MINA_OK : MINA_ERR_STREAMING_NOT_PLAYING;
  });
  if (halted < 0) return ret;
  // Outside the first WithPlay, because the decoder's lock must be taken before the state's. A
  // stream halted at 12.5 seconds is moved there and started.
  if (auto decoder = DecoderOf(playId)) {
    std::lock_guard decoding(decoder->mutex);
    return MoveStream(playId, *decoder, halted, true);
  }
  return WithPlay(playId, [&](Play& play) {
    play.state = Play::Playing;
    MoveBuffer(playId, play, halted);
    alSourcePlay(play.source);
    return MINA_OK;
  });
}

int32_t mina_volume(int32_t playId, float volume) {
  return WithPlay(playId, [=](Play& play) {
    SetVolume(play, volume);
    return MINA_OK;
  });
}
float mina_get_volume(int32_t playId) {
  // The volume as set for this play, without the master volume or the gain for mono sounds.
  return WithPlay<float>(playId, [](Play& play) { return play.volume; });
}

int32_t mina_set_sec_time(int32_t playId, float sec) { return MoveTo(playId, double(sec)); }
float mina_get_sec_time(int32_t playId) { return WithPlay<float>(playId, ShownSecondsOf); }
float mina_get_sec_time_total(int32_t playId) {
  return WithPlay<float>(playId, [](Play& play) { return play.info.secTimeLength; });
}
int32_t mina_set_normalized_time(int32_t playId, float fraction) {
  float length = mina_get_sec_time_total(playId);
  // A negative length is an error code and is passed on. Otherwise 0.25 of 8 seconds moves to
  // second 2.
  return length < 0 ? int32_t(length) : MoveTo(playId, double(fraction) * double(length));
}
float mina_get_normalized_time(int32_t playId) {
  return WithPlay<float>(playId, [](Play& play) {
    // A sound without length gives 0 instead of a division by zero.
    return play.info.secTimeLength > 0 ? ShownSecondsOf(play) / double(play.info.secTimeLength) : 0;
  });
}

int32_t mina_set_loop(int32_t playId, uint8_t loop) {
  std::optional<double> back;
  int32_t ret = WithPlay(playId, [&](Play& play) {
    bool wasLooping = std::exchange(play.loop, loop != 0);
    if (!play.decoder) {
      alSourcei(play.source, AL_LOOPING, play.loop);
    } else if (wasLooping && !play.loop && !play.queue.empty()) {
      // Its beginning may already wait behind its end.
      auto& last = play.queue.back();
      // With 100000 frames in all, a queue that begins at 90000 and ends with a piece from 5000
      // has wrapped; a piece of 10000 frames from 95000 runs over the end. Either would be heard
      // after the loop was turned off, so the stream is filled anew from where it is.
      if (last.from < play.queue.front().from || last.from + last.frames > FramesOf(play.info)) back = SecondsOf(play);
    }
    return MINA_OK;
  });
  // Done after WithPlay has let go of the state's lock, as MoveTo takes the decoder's lock first.
  return back ? MoveTo(playId, *back) : ret;
}
int32_t mina_is_loop(int32_t playId) {
  return WithPlay(playId, [](Play& play) { return play.loop ? MINA_OK : MINA_INVALID_ID; });
}

int32_t mina_panning(int32_t playId, float left_right) {
  return WithPlay(playId, [=](Play& play) {
    SetPan(play, left_right);
    return MINA_OK;
  });
}
float mina_get_panning(int32_t playId) {
  return WithPlay<float>(playId, [](Play& play) { return play.pan; });
}

int32_t mina_get_play_type(int32_t playId) {
  return WithPlay(
      playId, [](Play& play) { return play.decoder ? MINA_TYPE_STREAMING : MINA_TYPE_PLAY; },
      MINA_ERR_PLAY_INVALID_PLAY);
}
int32_t mina_pcm_playid_to_bufferid(int32_t playId) {
  return WithPlay(
      playId, [](Play& play) { return play.decoder ? MINA_ERR_PLAY_TYPE_MISSMATCH : play.buffer; },
      MINA_ERR_PLAY_INVALID_PLAY);
}

int32_t mina_set_tag(int32_t playId, const char* tag, int32_t tagLen) {
  return WithPlay(playId, [&](Play& play) {
    play.tag = TextOf(tag, tagLen);
    return MINA_OK;
  });
}
const char* mina_get_tag(int32_t playId) {
  // Each thread has its own copy, good until its next call that finds a play. An empty tag gives
  // null.
  static thread_local std::string copy;
  bool isThere = WithPlay(playId, [](Play& play) {
                   copy = play.tag;
                   return play.tag.empty() ? MINA_INVALID_ID : MINA_OK;
                 }) == MINA_OK;
  return isThere ? copy.c_str() : nullptr;
}
int32_t mina_get_tag_size(int32_t playId) {
  // Counts the closing zero byte: "boss" gives 5, no tag gives 1.
  return WithPlay(playId, [](Play& play) { return int32_t(play.tag.size()) + 1; });
}

int32_t mina_streaming_debug_dump(int32_t playId, MINAUDIO_STREAMING_ADVANCED_INFO* info) {
  auto decoder = DecoderOf(playId);
  return WithPlay(playId, [&](Play& play) -> int32_t {
    if (!decoder) return MINA_ERR_STREAMING_NOT_STREAMING;
    if (!info) return MINA_ERR_IO_BUFFER_IS_NULL;
    *info = {};
    int8_t waiting = 0;
    // Buffers that aren't unused are waiting: of 4 with 1 unused, 3 are listed and 1 needs
    // filling. The array has MINA_STREAMING_MAX_NUM places, so a play must not own more buffers.
    for (ALuint buffer : play.buffers)
      if (std::ranges::find(play.unused, buffer) == play.unused.end())
        info->streamingBuffers[waiting++] = int32_t(buffer);
    info->streamingBufferCountFixed = int8_t(play.buffers.size());
    info->streamingBufferCount = info->streamingBufferCountDebug = waiting;
    info->streamingBufferForceLoadCount = int8_t(decoder->piecesToStart);
    info->streamingBufferNeedFillCount = int8_t(play.unused.size());
    info->streamingBufferLimit = MINA_STREAMING_MAX_NUM;
    return MINA_OK;
  });
}

// --- All plays

int32_t mina_volume_master(float volume) {
  std::lock_guard lock(state.mutex);
  // Kept even while the engine is down, so it holds for later plays. Present ones need their gain
  // set again, since it contains this factor.
  state.volume = Within01(volume);
  if (IsUp()) state.plays.ForEach([](int32_t, Play& play) { SetVolume(play, play.volume); });
  return MINA_OK;
}

int32_t mina_get_play_count() {
  std::lock_guard lock(state.mutex);
  // Nobody asks Living here, so a play that has ended counts until an update or another call
  // removes it.
  return IsUp() ? state.plays.Count() : 0;
}
int32_t mina_get_play_max() {
  std::lock_guard lock(state.mutex);
  return IsUp() ? state.plays.Capacity() : 0;
}
int32_t mina_query_idle_count() {
  std::lock_guard lock(state.mutex);
  return IsUp() ? state.plays.Capacity() - state.plays.Count() : 0;
}

int32_t mina_stop_all() {
  return RemovePlays([](Play&) { return true; });
}
int32_t mina_stop_pcm_all() {
  return RemovePlays([](Play& play) { return !play.decoder; });
}
int32_t mina_pause_all(uint8_t isPaused) {
  std::lock_guard lock(state.mutex);
  if (!IsUp()) return MINA_ERR_INIT_EMPTY;
  state.plays.ForEach([&](int32_t id, Play& play) {
    // Living comes first, so that a play which has ended is removed and not touched. Pause and
    // Resume pass over plays that are ready or halted.
    if (Living(id)) isPaused ? Pause(play) : Resume(play);
  });
  return MINA_OK;
}
