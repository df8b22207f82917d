#pragma once
#include "device/audio/mini_audio.h"
#include "rhythm/rules/song_drift.h"

// The song of a play. The play's clock leads, and the song follows it. Seconds are those of the clock.
class PlaySong {
 public:
  void Take(Shared<MiniAudioCS>);  // none: the play is silent
  void Reopen();                   // after Close: paused, until the clock starts it or goes on
  void Close();
  const Shared<MiniAudioCS>& Audio() const { return audio_; }

  void Start(float startSec, float sec);  // the clock has reached its event at `startSec`
  bool HasStarted() const { return hasStarted_; }
  float PlaceAt(float sec) const { return sec - startSec_; }  // where it should be then
  void Follow(float sec);                                     // once a frame
  void Pause(float sec);
  void Resume(float sec);
  void Stop();

 private:
  Shared<MiniAudioCS> audio_;
  std::string uri_;
  int32_t play_ = -1;
  bool hasStarted_ = false;
  float startSec_ = 0;
  SongDrift drift_;
};
