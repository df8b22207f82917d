/*
 * Keeps one song in step with the play's clock. Start gives it its place once, Follow corrects it
 * frame by frame, and Pause and Resume stop it and set it anew with the clock. Close gives the
 * audio up, and Reopen gets it back by the uri that Take kept. They share play_, which is -1 while
 * there is no playback, and startSec_, the clock's second at which the song has its beginning.
 */
#include "rhythm/play_song.h"

#include "foundation/log.h"

namespace {

constexpr float volume = 1, centre = 0.5f;

// A stream that has run empty or still prepares counts as sounding, so Follow and Pause go on
// handling it.
bool IsSounding(int32_t playId) {
  if (playId == -1) return false;
  int32_t state = MiniAudioCS::GetState(playId);
  return state == MINA_STATE_PLAYING || state == MINA_STATE_STREAMING_BUFFER_EMPTY ||
         state == MINA_STATE_STREAMING_PREPARE;
}

}  // namespace

void PlaySong::Take(Shared<MiniAudioCS> audio) {
  audio_ = std::move(audio);
  uri_ = audio_ ? audio_->Uri : "";
}

void PlaySong::Reopen() {
  if (!uri_.empty()) audio_ = MiniAudioCS::OpenOneshot(uri_, false);
  if (!uri_.empty() && !audio_) DebugX::LogError("the song goes on in silence: {0} doesn't open again", uri_);
  if (audio_) play_ = audio_->Play(volume, centre, 0, false);
  // The playback exists but waits at 0; Start or Resume finds it paused and moves it to its place
  // first.
  if (play_ != -1) MiniAudioCS::Pause(play_);
}

void PlaySong::Close() {
  if (audio_) audio_->Close();
  audio_ = nullptr;
  play_ = -1;
}

void PlaySong::Start(float startSec, float sec) {
  // The flag is set even without audio, so a silent play counts as started; Stop clears it for the
  // next one.
  if (std::exchange(hasStarted_, true)) return;
  startSec_ = startSec;
  float place = PlaceAt(sec);
  // With startSec 2 and sec 2.5 the place is 0.5. A place at or past the song's end starts
  // nothing.
  if (!audio_ || audio_->SetTimeTotal() <= place) return;
  if (play_ == -1) {
    play_ = audio_->Play(volume, centre, place, false);
  } else if (MiniAudioCS::GetState(play_) == MINA_STATE_PAUSED) {
    MiniAudioCS::SetSecTime(play_, place);
    MiniAudioCS::Resume(play_);
  }
}

void PlaySong::Follow(float sec) {
  if (!IsSounding(play_)) return drift_.Reset();
  if (auto place = drift_.Correction(PlaceAt(sec), MiniAudioCS::GetSecTime(play_)))
    MiniAudioCS::SetSecTime(play_, *place);
}

void PlaySong::Pause(float sec) {
  if (!IsSounding(play_)) return;
  MiniAudioCS::Pause(play_);
  MiniAudioCS::SetSecTime(play_, PlaceAt(sec));
}

void PlaySong::Resume(float sec) {
  // Coming back from the background opens the song before its time; the clock starts it.
  if (!hasStarted_ || !audio_ || play_ == -1 || PlaceAt(sec) >= audio_->SetTimeTotal()) return;
  int32_t state = MiniAudioCS::GetState(play_);
  if (state != MINA_STATE_PAUSED && state != MINA_STATE_STOPPED) return;
  if (state == MINA_STATE_STOPPED) MiniAudioCS::Restore();
  MiniAudioCS::SetSecTime(play_, PlaceAt(sec));
  // The state is asked again after Restore and the seek: a paused playback goes on, any other is
  // replaced by a new one at the same place.
  if (MiniAudioCS::GetState(play_) == MINA_STATE_PAUSED) {
    MiniAudioCS::Resume(play_);
    return;
  }
  MiniAudioCS::Stop(play_);
  play_ = audio_->Play(volume, centre, PlaceAt(sec), false);
}

void PlaySong::Stop() {
  if (play_ != -1) MiniAudioCS::Stop(play_);
  play_ = -1;
  hasStarted_ = false;
}
