#include "device/native/whole_sounds.h"

#include "device/native/streams.h"

namespace Mina {

namespace {

struct Whole {
  MINAUDIO_BUFFER_INFO info;
  std::vector<int16_t> samples;
};

std::variant<int32_t, Whole> DecodeWhole(std::string_view uri) {
  auto opened = VorbisFile::Open(uri);
  if (auto error = std::get_if<int32_t>(&opened)) return *error;
  auto& file = *std::get<std::unique_ptr<VorbisFile>>(opened);
  Whole whole{file.Info(), std::vector<int16_t>(size_t(file.Frames() * file.Channels()))};
  whole.samples.resize(file.Read(whole.samples));
  if (whole.samples.empty()) return MINA_ERR_OV_FAIL;
  whole.info.pcmSize = int32_t(whole.samples.size() * sizeof(int16_t));
  whole.info.secTimeLength = float(double(FramesOf(whole.info)) / whole.info.frequency);
  return whole;
}

// `use` gets the buffers under the lock, unless the engine has another output meanwhile, or none.
template <class Use>
int32_t Upload(const Whole& whole, int era, Use use) {
  auto isStill = [era] { return IsUp() && state.era == era; };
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

void DecodeAgain(int32_t id, std::string_view uri, int era) {
  auto whole = DecodeWhole(uri);
  if (std::holds_alternative<int32_t>(whole)) return;
  Upload(std::get<Whole>(whole), era, [id](std::vector<AlBuffer> parts) {
    if (auto buffer = state.buffers.Find(id)) buffer->parts = std::move(parts);
    state.plays.ForEach([id](int32_t, Play& play) {
      if (play.buffer == id) Equip(play);
    });
    return id;
  });
}

}  // namespace

int32_t LoadWhole(std::string_view uri) {
  int era;
  {
    std::lock_guard lock(state.mutex);
    if (!IsUp()) return MINA_ERR_LOAD_AL_NOT_INIT;
    if (state.buffers.IsFull()) return MINA_ERR_LOAD_BUFFER_FULL;
    era = state.era;
  }
  auto whole = DecodeWhole(uri);
  if (auto error = std::get_if<int32_t>(&whole)) return *error;
  return Upload(std::get<Whole>(whole), era, [&](std::vector<AlBuffer> parts) {
    int32_t id = state.buffers.Add({std::move(parts), std::get<Whole>(whole).info, std::string(uri)});
    return id == MINA_INVALID_ID ? int32_t(MINA_ERR_LOAD_BUFFER_FULL) : id;
  });
}

int32_t RestoreOutput() {
  std::map<int32_t, std::string> lost;  // whole sounds go with their output
  int era;
  {
    std::lock_guard lock(state.mutex);
    if (!IsUp()) return MINA_ERR_PLAY_BAD_CONTEXT;
    state.plays.ForEach([](int32_t id, Play& play) {
      if (Living(id)) play.halted = SecondsOf(play);
    });
    if (!Audio::restore()) return MINA_ERR_PLAY_BAD_CONTEXT;
    if (state.output == Audio::generation()) return MINA_OK;

    state.output = Audio::generation();
    era = ++state.era;
    state.plays.ForEach([](int32_t, Play& play) {
      if (play.state != Play::Ready) play.state = Play::Halted;
      play.source = {};
      play.buffers = std::vector<AlBuffer>(play.buffers.size());
      DropAll(play);
      Equip(play);
    });
    state.buffers.ForEach([&](int32_t id, Buffer& buffer) { lost[id] = buffer.uri; });
  }
  for (auto& [id, uri] : lost) DecodeAgain(id, uri, era);
  return MINA_OK;
}

}  // namespace Mina
