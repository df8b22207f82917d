// The song and the sound effects of a play.
#include "device/audio/mini_audio.h"
#include "rhythm/ingame_view.h"
#include "rhythm/ports.h"

float IngameView::NoteSyncSec() { return float(RhythmPorts::NoteSync()) * 0.04f + DefaultNoteSyncSec; }
float IngameView::CalibrationSec() { return RhythmPorts::Calibration() + DefaultCalibrationSec; }
float IngameView::AudioSyncSec() const { return Sequencer->Sec() - AudioStartSec; }

void IngameView::Pause() {
  if (!Sequencer || RhythmPorts::IsMusicBattle()) return;
  Sequencer->Pause();
  if (AudioHandle != -1) MiniAudioCS::Pause(AudioHandle);
  IsPaused = true;
}

void IngameView::Resume() {
  if (!Sequencer) return;
  Sequencer->Play();
  if (AudioHandle != -1) MiniAudioCS::Resume(AudioHandle);
  IsPaused = false;
}

void IngameView::Stop() {
  if (!Sequencer) return;
  State = STATE::Stopped;
  if (AudioHandle != -1) MiniAudioCS::Stop(AudioHandle);
  AudioHandle = -1;
  IsAudioPlayStart = false;
  Sequencer->Stop();
}

void IngameView::StartAudio(const Note& start, float sec) {
  if (IsAudioPlayStart || sec < start.SecOrigin) return;
  AudioStartSec = start.SecOrigin;
  IsAudioPlayStart = true;
  if (Audio) AudioHandle = Audio->Play(1, 0.5f, sec - start.SecOrigin, false);
  if (IsSuspended || IsPopupShown()) Pause();
}

void IngameView::UpdateAudioSync() {}

void IngameView::ApplyBluetoothDelay() {}

void IngameView::CloseAudio() {
  for (auto& sound : PreloadedIngameSfxs) sound->Close();
  PreloadedIngameSfxs.clear();
  if (Audio) Audio->Close();
  Audio = nullptr;
  AudioHandle = -1;
}

void IngameView::LoadSfxs(bool /*isReload*/) {}

int32_t IngameView::PlaySfx(INGAME_SFX sfx) {
  if (size_t(sfx) >= PreloadedIngameSfxs.size()) return -1;
  return PreloadedIngameSfxs[size_t(sfx)]->Play(0.7f, 0.5f, 0, false);
}

void IngameView::AppSuspend() { IsSuspended = true; }
void IngameView::AppResume() { IsSuspended = false; }
void IngameView::OnBeginSuspendAudio() { AppSuspend(); }
void IngameView::OnEndSuspendAudio() { AppResume(); }

bool IngameView::HasVoice(VoiceType) { return false; }
bool IngameView::PlayVoice(VoiceType) { return false; }
