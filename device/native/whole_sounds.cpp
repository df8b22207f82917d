/*
 * Decodes sounds whole and copies them into OpenAL buffers. LoadWhole decodes without the engine's
 * lock, uploads part by part and stores the buffer together with its `decode`. RestoreOutput uses
 * that function again when a new output has replaced the old one. The era noted before the
 * decoding tells Upload whether its buffers would still belong to the present output.
 */
#include "device/native/whole_sounds.h"

#include "device/native/streams.h"

namespace Mina {

namespace {

// The memory isn't cleared, and so it isn't touched either: a damaged file may claim any length.
Whole MakeWhole(MINAUDIO_BUFFER_INFO info, size_t samples) {
  return {info, std::make_unique_for_overwrite<int16_t[]>(samples), {}};
}

// Size and length follow from the samples really decoded, not from what the file claimed. Moving
// `whole` leaves the memory where it is, so the span stays good.
Decoded Finished(Whole whole, size_t samples) {
  if (samples == 0) return MINA_ERR_OV_FAIL;
  whole.samples = {whole.memory.get(), samples};
  whole.info.pcmSize = int32_t(whole.samples.size_bytes());
  whole.info.secTimeLength = float(double(FramesOf(whole.info)) / whole.info.frequency);
  return std::make_shared<const Whole>(std::move(whole));
}

// `use` gets the buffers under the lock, unless the engine has another output meanwhile, or none.
template <class Use>
int32_t Upload(const Whole& whole, int era, Use use) {
  auto isStill = [era] { return IsUp() && state.era == era; };
  std::vector<AlBuffer> parts;
  auto format = whole.info.channelCount == 2 ? AL_FORMAT_STEREO16 : AL_FORMAT_MONO16;
  // In samples. 200000 of them make three parts of 65536 and one of 3392. The size is even, so no
  // stereo frame is split.
  constexpr size_t size = 1 << 16;
  for (size_t at = 0; at < whole.samples.size(); at += size) {
    if (at > 0) std::this_thread::sleep_for(std::chrono::microseconds(50));  // else nobody else gets the lock
    // Taken anew for each part, so the output may have changed since the last one and is checked
    // again.
    std::lock_guard lock(state.mutex);
    if (!isStill()) return MINA_ERR_LOAD_AL_NOT_INIT;
    auto next = std::span(whole.samples).subspan(at, std::min(size, whole.samples.size() - at));
    alBufferData(parts.emplace_back(), format, next.data(), ALsizei(next.size_bytes()), whole.info.frequency);
  }
  std::lock_guard lock(state.mutex);
  return isStill() ? use(std::move(parts)) : MINA_ERR_LOAD_AL_NOT_INIT;
}

// The sound keeps its id, so plays that refer to it only need their sources equipped again. If it
// was removed meanwhile, the new parts are simply dropped.
void DecodeAgain(int32_t id, const std::function<Decoded()>& decode, int era) {
  auto decoded = decode();
  auto whole = std::get_if<std::shared_ptr<const Whole>>(&decoded);
  if (!whole) return;
  Upload(**whole, era, [id](std::vector<AlBuffer> parts) {
    if (auto buffer = state.buffers.Find(id)) buffer->parts = std::move(parts);
    state.plays.ForEach([id](int32_t, Play& play) {
      if (play.buffer == id) Equip(play);
    });
    return id;
  });
}

}  // namespace

Decoded Decode(VorbisFile::Opened opened) {
  if (auto error = std::get_if<int32_t>(&opened)) return *error;
  auto& file = *std::get<std::unique_ptr<VorbisFile>>(opened);
  auto length = size_t(file.Frames() * file.Channels());
  auto whole = MakeWhole(file.Info(), length);
  size_t samples = file.Read({whole.memory.get(), length});
  return Finished(std::move(whole), samples);
}

// Brings 8-bit and 16-bit input to 16 bits. The rates describe the result, not the input; Finished
// fills in the size and length left at 0.
Decoded DecodePcm(std::span<const std::byte> pcm, ALenum format, int32_t frequency) {
  if (pcm.empty()) return MINA_ERR_IO_BUFFER_IS_NULL;
  bool isStereo = format == AL_FORMAT_STEREO8 || format == AL_FORMAT_STEREO16;
  bool isWide = format == AL_FORMAT_MONO16 || format == AL_FORMAT_STEREO16;
  if ((!isStereo && !isWide && format != AL_FORMAT_MONO8) || frequency < 1) return MINA_ERR_IO_NOT_SUPPORT;
  int32_t channels = isStereo ? 2 : 1;
  // Rounded down to whole frames: 7 bytes of 16-bit stereo hold 3 samples, of which 2 are kept.
  size_t samples = pcm.size() / (isWide ? sizeof(int16_t) : 1) / size_t(channels) * size_t(channels);
  int32_t bytesPerSecond = frequency * channels * int32_t(sizeof(int16_t));
  auto whole = MakeWhole({.pcmSize = 0,
                          .frequency = frequency,
                          .channelCount = channels,
                          .bitrate = bytesPerSecond * 8,
                          .secTimeLength = 0,
                          .pcmSizePerSec = bytesPerSecond},
                         samples);
  if (isWide)
    std::memcpy(whole.memory.get(), pcm.data(), samples * sizeof(int16_t));
  else
    std::transform(pcm.begin(), pcm.begin() + ptrdiff_t(samples), whole.memory.get(),
                   [](std::byte sample) { return int16_t((int(sample) - 128) * 256); });
  return Finished(std::move(whole), samples);
}

// `decode` is kept with the buffer and may run again much later, so whatever it refers to must
// last as long.
int32_t LoadWhole(std::function<Decoded()> decode) {
  int era;
  {
    std::lock_guard lock(state.mutex);
    if (!IsUp()) return MINA_ERR_LOAD_AL_NOT_INIT;
    // Spares a useless decoding. Add can still fail below, as others may take the last place
    // meanwhile.
    if (state.buffers.IsFull()) return MINA_ERR_LOAD_BUFFER_FULL;
    era = state.era;
  }
  auto decoded = decode();
  if (auto error = std::get_if<int32_t>(&decoded)) return *error;
  auto& whole = *std::get<std::shared_ptr<const Whole>>(decoded);
  return Upload(whole, era, [&](std::vector<AlBuffer> parts) {
    int32_t id = state.buffers.Add({std::move(parts), whole.info, std::move(decode)});
    return id == MINA_INVALID_ID ? int32_t(MINA_ERR_LOAD_BUFFER_FULL) : id;
  });
}

int32_t RestoreOutput() {
  std::map<int32_t, std::function<Decoded()>> lost;  // whole sounds go with their output
  int era;
  {
    std::lock_guard lock(state.mutex);
    if (!IsUp()) return MINA_ERR_PLAY_BAD_CONTEXT;
    // Before the restore, while the old sources can still tell their positions.
    state.plays.ForEach([](int32_t id, Play& play) {
      if (Living(id)) play.halted = SecondsOf(play);
    });
    if (!Audio::restore()) return MINA_ERR_PLAY_BAD_CONTEXT;
    // The same output came back with all its sources and buffers, so nothing has to be made again.
    if (state.output == Audio::generation()) return MINA_OK;

    state.output = Audio::generation();
    // Makes uploads still under way for the old output give up at their next part.
    era = ++state.era;
    state.plays.ForEach([](int32_t, Play& play) {
      if (play.state != Play::Ready) play.state = Play::Halted;
      // The old names belong to the earlier generation, so AlName drops them without deleting
      // anything on the new output.
      play.source = {};
      play.buffers = std::vector<AlBuffer>(play.buffers.size());
      DropAll(play);
      Equip(play);
    });
    // The functions are copied so that the decoding can run after the lock is released.
    state.buffers.ForEach([&](int32_t id, Buffer& buffer) { lost[id] = buffer.decode; });
  }
  for (auto& [id, decode] : lost) DecodeAgain(id, decode, era);
  return MINA_OK;
}

}  // namespace Mina
