/*
 * Keeps the plays in step with their OpenAL sources: it sets them up, moves them, works out their
 * position and notices when they end or lose the output. Nothing here locks, so callers hold
 * `state.mutex` around work on a play. Living and MoveBuffer may remove a play, after which
 * pointers to it are dead. `halted` keeps the last known position for when the source can't tell
 * it.
 */
#include "device/native/plays.h"

namespace Mina {

void ShutDown() {
  state.plays.Clear();  // buffers in use can't go
  state.buffers.Clear();
  state.isUp = false;
}

bool IsUp() {
  // Asking can therefore clear both tables.
  if (state.isUp && state.output != Audio::generation()) ShutDown();
  return state.isUp;
}

int32_t AskOutput(ALCenum what) {
  ALCint value = 0;
  auto context = alcGetCurrentContext();
  // Without a context the answer is 0, which for ALC_CONNECTED reads as a lost output.
  if (context) alcGetIntegerv(alcGetContextsDevice(context), what, 1, &value);
  return value;
}

ALint StateOf(const Play& play) {
  ALint now;
  alGetSourcei(play.source, AL_SOURCE_STATE, &now);
  return now;
}

int64_t FramesOf(const MINAUDIO_BUFFER_INFO& info) {
  // Samples have 16 bits: 176400 bytes of stereo are 44100 frames.
  return info.pcmSize / info.channelCount / int64_t(sizeof(int16_t));
}

bool NeedsPieces(const Play& play) { return play.decoder && (!play.isDecoded || play.loop); }

double SecondsOf(const Play& play) {
  if (play.state == Play::Halted) return play.halted;
  ALint offset = 0;
  alGetSourcei(play.source, AL_SAMPLE_OFFSET, &offset);
  // One that has just stopped told 0. A stream that merely waits for more is at the end of its queue.
  bool hasStopped = StateOf(play) == AL_STOPPED;
  if (hasStopped && (!play.decoder || !AskOutput(ALC_CONNECTED))) return play.halted;
  int64_t frame = offset;
  if (play.decoder) {
    if (play.queue.empty()) return play.halted;
    // The largest offset leads to the last piece, and the minimum below cuts it to that piece's
    // end. Otherwise, with pieces of 10000 frames, offset 12000 is frame 2000 of the second piece.
    if (hasStopped) offset = std::numeric_limits<ALint>::max();
    auto piece = play.queue.begin();
    for (; piece + 1 != play.queue.end() && offset >= piece->frames; ++piece) offset -= ALint(piece->frames);
    frame = piece->from + std::min(int64_t(offset), piece->frames);
    if (play.loop) frame %= FramesOf(play.info);
  }
  return double(frame) / play.info.frequency;
}

double ShownSecondsOf(Play& play) {
  double told = play.halted = SecondsOf(play);
  if (play.state != Play::Playing || Audio::isStepped()) return told;
  double length = FramesOf(play.info) / double(play.info.frequency);
  double shown = play.position.Next(told, play.loop ? length : 0, std::chrono::steady_clock::now());
  return std::min(shown, length);
}

void BeginAt(Play& play, double seconds) {
  play.halted = seconds;
  play.position.Begin(seconds, std::chrono::steady_clock::now());
}

Play* Living(int32_t id) {
  auto play = state.plays.Find(id);
  // A source that hasn't started yet is not AL_STOPPED, so a new play isn't taken for an ended
  // one.
  if (!play || play->state != Play::Playing || StateOf(*play) != AL_STOPPED) return play;
  if (!AskOutput(ALC_CONNECTED)) {
    play->state = Play::Halted;
  } else if (!NeedsPieces(*play)) {
    state.plays.Remove(id);
    return nullptr;
  }
  return play;
}

// NaN fails the comparison and gives 0.
float Within01(float value) { return value > 0 ? std::min(value, 1.0f) : 0; }

void SetVolume(Play& play, float volume) {
  play.volume = Within01(volume);
  // In the middle OpenAL takes a mono sound back; it shall be as loud as a stereo sound.
  constexpr float middle = 1.656f;
  // Pan 0.75 gives side 0.5 and a gain of 1.328 for mono; at either edge it is 1.
  float side = std::abs(play.pan * 2 - 1);
  float louder = play.info.channelCount == 1 ? middle + (1 - middle) * side : 1;
  alSourcef(play.source, AL_GAIN, play.volume * louder * state.volume);
}

void SetPan(Play& play, float pan) {
  play.pan = Within01(pan);
  if (play.info.channelCount != 1) return;
  float right = play.pan * 2 - 1;
  // A point on the half circle before the listener: pan 0.5 is straight ahead, 1 fully right.
  alSource3f(play.source, AL_POSITION, right, 0, -std::sqrt(1 - right * right));
  SetVolume(play, play.volume);
}

void Equip(Play& play) {
  alSourcei(play.source, AL_DIRECT_CHANNELS_SOFT, play.info.channelCount == 2);
  alSourcei(play.source, AL_SOURCE_RELATIVE, AL_TRUE);
  alSourcef(play.source, AL_ROLLOFF_FACTOR, 0);
  // The gain for mono can reach 1.656, and OpenAL would cut it at its default of 1.
  alSourcef(play.source, AL_MAX_GAIN, 2);
  SetPan(play, play.pan);
  SetVolume(play, play.volume);
  if (play.decoder) return;
  alSourcei(play.source, AL_BUFFER, 0);
  if (auto buffer = state.buffers.Find(play.buffer))
    for (ALuint part : buffer->parts) alSourceQueueBuffers(play.source, 1, &part);
  alSourcei(play.source, AL_LOOPING, play.loop);
}

int32_t Add(Play play) {
  Equip(play);
  if (state.plays.IsFull()) {  // those whose output was lost are still there, and their holders don't free them
    int32_t unheard = MINA_INVALID_ID;
    state.plays.ForEach([&](int32_t id, Play& each) {
      // Living has to be asked first: it may remove the play, and `each` must not be read then.
      if (Living(id) && each.state == Play::Halted) unheard = id;
    });
    if (state.plays.IsFull()) state.plays.Remove(unheard);  // asked about, others may have ended
  }
  int32_t id = state.plays.Add(std::move(play));
  // If no halted play could make room, the table is still full and Add fails.
  return id == MINA_INVALID_ID ? MINA_ERR_PLAY_FULL : id;
}

std::optional<double> StartOf(const Play& play, double seconds) {
  // Written so that NaN also starts at 0. No value means at or past the end: 2 seconds of 96000
  // frames at 48000 Hz.
  if (!(seconds > 0)) return 0;
  if (int64_t(seconds * play.info.frequency) >= FramesOf(play.info)) return {};
  return seconds;
}

int32_t MoveBuffer(int32_t id, Play& play, double seconds) {
  auto start = StartOf(play, seconds);
  if (!start) {
    // The end was reached, which isn't an error; `play` must not be used after this.
    state.plays.Remove(id);
    return MINA_OK;
  }
  BeginAt(play, *start);
  alSourcei(play.source, AL_SAMPLE_OFFSET, ALint(std::llround(*start * play.info.frequency)));
  return MINA_OK;
}

void Pause(Play& play) {
  if (play.state != Play::Playing) return;
  alSourcePause(play.source);
  play.state = Play::Paused;
}

void Resume(Play& play) {
  if (play.state != Play::Paused) return;
  play.state = Play::Playing;
  // One that stopped in the very moment of its pause has ended, or waits for its next piece.
  if (StateOf(play) != AL_STOPPED) alSourcePlay(play.source);
  // Begins the shown position anew, so that the time of the pause isn't counted.
  BeginAt(play, SecondsOf(play));
}

}  // namespace Mina
