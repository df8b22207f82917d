#include "device/audio/sound_fx.h"

#include "content/local_paths.h"
#include "device/audio/bgm_player.h"
#include "device/audio/sound_folder.h"

namespace {

constexpr float usualVolume = 0.7f;
std::string baseFolder;

}  // namespace

void SoundFx::Create(const std::string& folder) { baseFolder = ToSoundFolder(folder); }
void SoundFx::Destroy() { baseFolder.clear(); }

void SoundFx::Play(const std::string& name) { Play(name, usualVolume); }
void SoundFx::Play(const std::string& name, float vol) {
  if (BgmPlayer::IsEffectSound) Play(name, vol, 0);
}
void SoundFx::Play(const std::string& name, float vol, float offset) { PlayGetId(name, vol, offset); }

int32_t SoundFx::PlayGetPlayId(const std::string& name) {
  return BgmPlayer::IsEffectSound ? PlayGetId(name, usualVolume, 0) : -1;
}
int32_t SoundFx::PlayGetId(const std::string& name, float vol, float offset) {
  return PlayVoice(baseFolder + name, vol, offset);
}

void SoundFx::playBluetoothSync(const std::string& name, float vol) {
  if (BgmPlayer::IsBluetoothSync) Play(name, vol, 0);
}

int32_t SoundFx::PlayVoice(const std::string& path, float vol, float offset) {
  return MiniAudioCS::OpenAndPlayOneshotStreaming(path, vol, 0.5f, offset);
}

Shared<MiniAudioCS> SoundFx::Optimize(const std::string& name, bool streaming) {
  return MiniAudioCS::OpenOneshot(baseFolder + name, streaming);
}

void SoundFx::StopAll() { MiniAudioCS::StopOneshotPlayings(); }

void PlaySelectSound() { SoundFx::Play(AssetControl::SOUND_SELECT); }
