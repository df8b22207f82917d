#pragma once
#include "device/audio/mini_audio.h"

// The music of the screens, and what the player has switched on and off. Tracks go by their name: a file of the music
// folder, or a whole path for a preview. Nothing fades here: who wants that changes the volume a little each frame.
//
//   BgmPlayer::PlaySingle(AssetControl::BGM_MAIN);
class BgmPlayer {
 public:
  // The screen's music, alone. If it sounds already, it goes on. Without music it is only remembered for PlaySaveBgm.
  static Shared<MiniAudioCS> PlaySingle(const std::string& name, bool loop = true, float volume = BgmSound_volume,
                                        bool isStreaming = true, bool useBaseFolder = true);
  static Shared<MiniAudioCS> PlaySaveBgm(float volume);
  // Beside what sounds now. A track that is there is left as it is.
  static Shared<MiniAudioCS> Play(const std::string& name, bool loop, float volume, bool isStreaming,
                                  bool useBaseFolder, bool isPreview);
  static bool Preload(const std::string& name, bool isStreaming, bool useBaseFolder);  // silent until its Play

  static bool Stop(const std::string& name);
  static void StopAll();
  static void StopAllBgm();  // all but the preview
  static void PauseAll();
  static void ResumeAll(bool playRestart);
  static void SetVolume(float volume);

  static bool IsPlaying(const std::string& name);  // also while it is paused
  static int32_t FindIndex(const std::string& name);
  static Shared<MiniAudioCS> GetAt(int32_t idx);  // null: there is none
  static int32_t Count();

  // --- By the game's frame.
  static void Create(const std::string& bgmFolder);
  static void Destroy();
  static void Update();  // forgets what has ended

  struct PlayData {
    std::string LastPlayBgmName;
    bool isPreview = false;
  };
  static inline std::optional<PlayData> LastPlayData, LastTempPlayData;  // asked for last, and before that
  static inline std::string PreviewPath;                                 // the song that is tried out
  static void ClearPreviewPath() { PreviewPath.clear(); }

  // --- What the player has chosen.
  static inline bool IsBgmSound = true, IsEffectSound = true;
  static inline bool IsBluetoothSync = false;     // the delay of wireless headphones is being measured
  static inline bool IsNotResumePlayBgm = false;  // a video holds the music paused

  // --- Volumes of the music: as usual, under a voice or a video, and by how much it comes back each frame.
  static inline float BgmSound_volume = 0.7f, BgmSound_begin_volume = 0.1f, BgmSound_add_volume = 0.04f;
};
