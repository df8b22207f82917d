// The song and the sound effects of a play. The sequencer is the clock, and the song follows it.
#include "content/local_paths.h"
#include "device/audio/bgm_player.h"
#include "device/audio/voice_control.h"
#include "rhythm/ingame_view.h"
#include "rhythm/ports.h"

float IngameView::NoteSyncSec() { return float(RhythmPorts::NoteSync()) * 0.04f + DefaultNoteSyncSec; }
float IngameView::CalibrationSec() { return RhythmPorts::Calibration() + DefaultCalibrationSec; }
float IngameView::AudioSyncSec() const { return Sequencer->Sec() - AudioStartSec; }

namespace {

constexpr float volume = 1, effectVolume = 0.7f, centre = 0.5f;

bool IsSounding(int32_t playId) {
  if (playId == -1) return false;
  int32_t state = MiniAudioCS::GetState(playId);
  return state == MINA_STATE_PLAYING || state == MINA_STATE_STREAMING_BUFFER_EMPTY ||
         state == MINA_STATE_STREAMING_PREPARE;
}

}  // namespace

// --- The song begins, and keeps in step.

void IngameView::ApplyBluetoothDelay() {
  auto start = std::ranges::find(*Notes, MUSIC_START_ID, &Note::ChannelId);
  if (start == Notes->end()) start = Notes->begin();
  if (start == Notes->end()) return;
  float delay = RhythmPorts::BluetoothEarphonesDelayTime();
  for (auto* sec :
       {&start->Sec, &start->SecCali, &start->SecCaliEnd, &start->SecEnd, &start->SecEndOrigin, &start->SecOrigin})
    *sec -= delay;
}

void IngameView::StartAudio(const Note& start, float sec) {
  if (IsAudioPlayStart || sec < start.SecOrigin) return;
  AudioStartSec = start.SecOrigin;
  IsAudioPlayStart = true;
  float offset = sec - AudioStartSec;
  if (Audio && Audio->SetTimeTotal() > offset) {
    if (AudioHandle == -1) {
      AudioHandle = Audio->Play(volume, centre, offset, false);
    } else if (MiniAudioCS::GetState(AudioHandle) == MINA_STATE_PAUSED) {
      MiniAudioCS::SetSecTime(AudioHandle, offset);
      MiniAudioCS::Resume(AudioHandle);
    }
  }
  if (IsSuspended || IsPopupShown()) Pause();
}

void IngameView::UpdateAudioSync() {
  if (!IsSounding(AudioHandle)) return AudioDrift.Reset();
  if (auto sec = AudioDrift.Correction(AudioSyncSec(), MiniAudioCS::GetSecTime(AudioHandle)))
    MiniAudioCS::SetSecTime(AudioHandle, *sec);
}

// --- Pause and stop.

void IngameView::Pause() {
  if (!Sequencer || RhythmPorts::IsMusicBattle()) return;
  Sequencer->Pause();
  PauseAudio();
  IsPaused = true;
}

void IngameView::PauseAudio() {
  if (!IsSounding(AudioHandle)) return;
  MiniAudioCS::Pause(AudioHandle);
  MiniAudioCS::SetSecTime(AudioHandle, AudioSyncSec());
}

void IngameView::Resume() {
  if (!Sequencer) return;
  Sequencer->Play();
  ResumeAudio();
  IsPaused = false;
}

void IngameView::ResumeAudio() {
  // Coming back from the background opens the song before its time; the clock starts it.
  if (!IsAudioPlayStart || !Audio || AudioHandle == -1 || AudioSyncSec() >= Audio->SetTimeTotal()) return;
  int32_t state = MiniAudioCS::GetState(AudioHandle);
  if (state != MINA_STATE_PAUSED && state != MINA_STATE_STOPPED) return;
  if (state == MINA_STATE_STOPPED) MiniAudioCS::Restore();
  MiniAudioCS::SetSecTime(AudioHandle, AudioSyncSec());
  if (MiniAudioCS::GetState(AudioHandle) == MINA_STATE_PAUSED) {
    MiniAudioCS::Resume(AudioHandle);
    return;
  }
  MiniAudioCS::Stop(AudioHandle);
  AudioHandle = Audio->Play(volume, centre, AudioSyncSec(), false);
}

void IngameView::Stop() {
  if (!Sequencer) return;
  State = STATE::Stopped;
  if (AudioHandle != -1) MiniAudioCS::Stop(AudioHandle);
  AudioHandle = -1;
  IsAudioPlayStart = false;
  Sequencer->Stop();
}

// --- To the background and back. The device may take its output away meanwhile, so all sounds are opened anew.

void IngameView::AppSuspend() {
  if (!std::exchange(IsSuspended, true)) wasPausedBefore_ = IsPaused;
  if (State == STATE::Running) {
    if (IsCustomMode || RhythmPorts::IsMusicBattle())
      Pause();
    else if (!IsShown(PopupGameOver))
      OpenPausePopup();
  }
  CloseAudio();
}

void IngameView::AppResume() {
  if (!std::exchange(IsSuspended, false)) return;
  if (Sequencer) {
    if (!AudioUri.empty()) Audio = MiniAudioCS::OpenOneshot(AudioUri, false);
    if (LoadingDatas) LoadingDatas->LoadedAudio = Audio;
    if (Audio) AudioHandle = Audio->Play(volume, centre, 0, false);
    if (AudioHandle != -1) MiniAudioCS::Pause(AudioHandle);
    LoadSfxs(true);
  }
  bool goesOn = IsCustomMode || RhythmPorts::IsMusicBattle();
  if (goesOn && State == STATE::Running && !wasPausedBefore_) Resume();
}

void IngameView::CloseAudio() {
  if (Audio) Audio->Close();
  Audio = nullptr;
  AudioHandle = -1;
  if (LoadingDatas) LoadingDatas->LoadedAudio = nullptr;
  for (auto& sound : PreloadedIngameSfxs)
    if (sound) sound->Close();
  PreloadedIngameSfxs.clear();
}

// A call comes in, or another program takes the output. The game goes on being shown.
void IngameView::OnBeginSuspendAudio() {
  if (!IsPaused) AppSuspend();
}
void IngameView::OnEndSuspendAudio() {
  if (IsSuspended)
    AppResume();
  else
    PauseAudio();
}

// --- Sound effects and voices.

void IngameView::LoadSfxs(bool isReload) {
  if (!isReload && IngameLoadingDatas::IsSucceed(LoadingDatas)) {
    PreloadedIngameSfxs = LoadingDatas->LoadedIngameSfxs;
    return;
  }
  using namespace AssetControl;
  std::string folder = IsAndroidOBBPath() ? PATH_BUILTIN_OBBPATH_SOUNDFX : PATH_BUILTIN_SOUNDFX;
  PreloadedIngameSfxs.clear();
  for (auto name : {SOUND_RAVE1, SOUND_RAVE2, SOUND_RAVE3, SOUND_RAVE4, SOUND_RAVEFAIL, SOUND_PAUSE, SOUND_RESUMEBEEP,
                    SOUND_SELECT, SOUND_CANCEL, SOUND_GAMEOVER})  // by INGAME_SFX
    PreloadedIngameSfxs.push_back(MiniAudioCS::OpenOneshot(folder + name, false));
}

int32_t IngameView::PlaySfx(INGAME_SFX sfx) {
  auto& sounds = PreloadedIngameSfxs;
  if (!BgmPlayer::IsEffectSound || size_t(sfx) >= sounds.size() || !sounds[size_t(sfx)]) return -1;
  return sounds[size_t(sfx)]->Play(effectVolume, centre, 0, false);
}

bool IngameView::PlayVoice(VoiceType type) {
  bool isUsed = VoiceControl::IsVoiceUse(type);
  if (isUsed) VoiceControl::PlayVoice(type);
  return isUsed;
}
