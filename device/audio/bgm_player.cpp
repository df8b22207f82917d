#include "device/audio/bgm_player.h"

#include "device/audio/sound_folder.h"
#include "foundation/types.h"

namespace {

struct BgmData {
  std::string name;
  Shared<MiniAudioCS> audio{};
  bool isLoop = false, isStreaming = false;
  int32_t pcmPlayId = -1, pcmUniqueKey = -1;  // of a whole sound, whose handle is its buffer
  bool isWait = false;                        // loaded, but not played yet

  int32_t Play() const { return isStreaming ? audio->Handle : pcmPlayId; }
};

struct State {
  bool isCreated = false;
  std::string folder;
  std::vector<BgmData> tracks;
  BgmData saved;
} state;

auto Find(const std::string& name) { return std::ranges::find(state.tracks, name, &BgmData::name); }

void Remove(size_t index) {
  state.tracks[index].audio->Close();
  state.tracks.erase(state.tracks.begin() + ptrdiff_t(index));
}

bool Start(BgmData& track, bool loop, float volume) {
  track.isLoop = loop;
  int32_t playId = track.audio->Play(volume, 0.5f, 0, loop);
  if (playId >= 0 && !track.isStreaming) {
    track.pcmPlayId = playId;
    track.pcmUniqueKey = mina_get_unique_key(playId);
  }
  return playId >= 0;
}

bool IsThere(const BgmData& track) {
  int32_t playState = MiniAudioCS::GetState(track.Play());
  if (playState == MINA_STATE_STOPPED) mina_stop(track.Play());
  if (playState == -1 || playState == MINA_STATE_STOPPED) return false;
  auto& audio = *track.audio;
  if (track.isStreaming) return mina_is_valid(audio.Handle, audio.UniqueKey) == MINA_OK;
  bool isLoaded = mina_buffer_is_valid(audio.Handle, audio.UniqueKey) == MINA_OK;
  return isLoaded && (track.isWait || mina_is_valid(track.pcmPlayId, track.pcmUniqueKey) == MINA_OK);
}

std::string PathOf(const std::string& name, bool useBaseFolder) { return useBaseFolder ? state.folder + name : name; }

}  // namespace

void BgmPlayer::Create(const std::string& bgmFolder) {
  if (state.isCreated) throw InvalidOperation("ERROR: BgmPlayer.Create()");
  state.isCreated = true;
  state.folder = ToSoundFolder(bgmFolder);
  state.tracks.reserve(64);
}

void BgmPlayer::Destroy() {
  StopAll();
  state = {};
  LastPlayData.reset();
  LastTempPlayData.reset();
  IsBluetoothSync = false;
}

// --- Playing

Shared<MiniAudioCS> BgmPlayer::Play(const std::string& name, bool loop, float volume, bool isStreaming,
                                    bool useBaseFolder, bool isPreview) {
  LastTempPlayData = std::exchange(LastPlayData, PlayData{name, isPreview});
  if (isPreview) PreviewPath = name;

  auto listed = Find(name);
  if (listed != state.tracks.end()) {
    if (!std::exchange(listed->isWait, false) || Start(*listed, loop, volume)) return listed->audio;
    Remove(size_t(listed - state.tracks.begin()));
  }
  auto audio = MiniAudioCS::OpenOneshot(PathOf(name, useBaseFolder), isStreaming);
  if (!audio) return nullptr;
  auto& track = state.tracks.emplace_back(BgmData{.name = name, .audio = audio, .isStreaming = isStreaming});
  Start(track, loop, volume);
  return audio;
}

Shared<MiniAudioCS> BgmPlayer::PlaySingle(const std::string& name, bool loop, float volume, bool isStreaming, bool) {
  state.saved = {.name = name, .isLoop = loop, .isStreaming = isStreaming};
  if (!IsBgmSound) return nullptr;
  for (size_t i = state.tracks.size(); i-- > 0;)
    if (state.tracks[i].name != name) Remove(i);
  return Play(name, loop, volume, isStreaming, true, false);
}

Shared<MiniAudioCS> BgmPlayer::PlaySaveBgm(float volume) {
  if (state.saved.name.empty() || !IsBgmSound) return nullptr;
  return Play(state.saved.name, state.saved.isLoop, volume, state.saved.isStreaming, true, false);
}

bool BgmPlayer::Preload(const std::string& name, bool isStreaming, bool useBaseFolder) {
  auto audio = MiniAudioCS::OpenOneshot(PathOf(name, useBaseFolder), isStreaming);
  if (audio) state.tracks.push_back({.name = name, .audio = audio, .isStreaming = isStreaming, .isWait = true});
  return audio != nullptr;
}

// --- Tracks that are there

bool BgmPlayer::Stop(const std::string& name) {
  auto track = Find(name);
  if (track == state.tracks.end()) return false;
  MiniAudioCS::Stop(track->Play());
  Remove(size_t(track - state.tracks.begin()));
  return true;
}

void BgmPlayer::StopAll() {
  for (size_t i = state.tracks.size(); i-- > 0;) Remove(i);
}

void BgmPlayer::StopAllBgm() {
  for (size_t i = state.tracks.size(); i-- > 0;)
    if (state.tracks[i].name != PreviewPath) Remove(i);
}

void BgmPlayer::Update() {
  for (size_t i = state.tracks.size(); i-- > 0;)
    if (!IsThere(state.tracks[i])) Remove(i);
}

void BgmPlayer::PauseAll() {
  Update();
  for (size_t i = state.tracks.size(); i-- > 0;) MiniAudioCS::Pause(state.tracks[i].Play());
}

void BgmPlayer::ResumeAll(bool playRestart) {
  MiniAudioCS::Restore();
  for (size_t i = state.tracks.size(); i-- > 0;) {
    int32_t play = state.tracks[i].Play();
    if (playRestart) MiniAudioCS::SetSecTime(play, 0);
    MiniAudioCS::Resume(play);
  }
  Update();  // not before: a track whose output was taken away counts as stopped until it is resumed
}

void BgmPlayer::SetVolume(float volume) {
  for (auto& track : state.tracks)
    if (track.audio->PlayType != MiniAudioCS::PLAYTYPE::None) MiniAudioCS::SetVolume(track.Play(), volume);
}

bool BgmPlayer::IsPlaying(const std::string& name) { return FindIndex(name) >= 0; }

int32_t BgmPlayer::FindIndex(const std::string& name) {
  auto track = Find(name);
  return track == state.tracks.end() ? -1 : int32_t(track - state.tracks.begin());
}

Shared<MiniAudioCS> BgmPlayer::GetAt(int32_t idx) {
  return idx >= 0 && idx < Count() ? state.tracks[size_t(idx)].audio : nullptr;
}

int32_t BgmPlayer::Count() { return int32_t(state.tracks.size()); }
