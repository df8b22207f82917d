#pragma once
#include "device/audio/mini_audio.h"

// The short sounds of the screens, and voice clips. Each is played once, beside all others, and forgotten.
//   SoundFx::Play(AssetControl::SOUND_DECIDE);
// What gives a play id gives -1 when nothing sounds.
class SoundFx {
 public:
  // Files of the effects' folder. The first two and PlayGetPlayId are silent when the player has switched effects off.
  static void Play(const std::string& name);
  static void Play(const std::string& name, float vol);
  static void Play(const std::string& name, float vol, float offset);
  static int32_t PlayGetPlayId(const std::string& name);
  static int32_t PlayGetId(const std::string& name, float vol, float offset);
  static void playBluetoothSync(const std::string& name, float vol);  // only while the delay is being measured

  static int32_t PlayVoice(const std::string& path, float vol = 1, float offset = 0);  // a whole path
  static void StopAll();                                                               // voices, too
  static Shared<MiniAudioCS> Optimize(const std::string& name, bool streaming);        // opened, for the caller to play

  static void Create(const std::string& baseFolder);
  static void Destroy();
};

void PlaySelectSound();  // of what the player touches
