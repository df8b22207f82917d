#pragma once
#include "device/audio/mini_audio.h"

// Plays the sounds of the outside studio's contents. A clip is a file of KORRIMO/Sounds, named without its ending.
// All fall silent when the scene goes.
namespace korrimo {

class SoundManager : public Component {
 public:
  struct Source {
    std::string clip;
    float volume = 1, time = 0, pitch = 1;  // the pitch is only kept
    bool isLoop = false;
    int32_t playId = -1;
    bool IsPlaying() const;
  };

  static Ref<SoundManager> Instance();  // never null: it is made when it is missing

  void PlaySound(const std::string& clip, float volume, bool isLoop = false, float time = 0, float pitch = 1);
  Source& CheckPlaySound(const std::string& clip, float volume, bool isLoop, float time,
                         float pitch);  // not yet played
  void ChangeVolume(const std::string& clip, float volume);
  void StopSound(const std::string& clip = "");  // without one: all
  const std::deque<Source>& Sources() const { return m_sources; }

  void whenPaused(bool) override;
  void whenDestroyed() override;
  FIELDS(SoundManager, Component)

 private:
  std::deque<Source> m_sources;
  std::map<std::string, Shared<MiniAudioCS>> sounds_;  // opened once; null: it can't be
  const Shared<MiniAudioCS>& Open(const std::string& clip);
};

}  // namespace korrimo
