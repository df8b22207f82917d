// Pause menu, countdown back to the play, and game over. While one of them shows, the widgets get the touches; while
// the play runs, it reads them itself.
#include "device/audio/mini_audio.h"
#include "device/audio/voice_control.h"
#include "rhythm/ingame_view.h"
#include "rhythm/ports.h"
#include "rhythm/screens/ingame_paused.h"
#include "widgets/ui_camera.h"

void IngameView::RebuildPopups() {
  for (auto* popup : {&PopupPanel, &PopupPauseContinue, &PopupGameOver}) popup->Rebuild(false);
  if (PopupPause) PopupPause->Rebuild();
}

bool IngameView::IsPauseShown() const {
  return PopupPause && PopupPause->GetActiveType() != IngamePaused::ACTIVE::DEACTIVATES;
}
bool IngameView::IsPopupShown() const {
  return IsPauseShown() || IsShown(PopupPauseContinue) || IsShown(PopupGameOver);
}
bool IngameView::IsShown(const WidgetUICache& popup) { return popup && popup.gameObject->activeSelf(); }

// --- Pause.

void IngameView::OnPauseButton() {
  if (IsShown(PopupGameOver) || RhythmPorts::IsMusicBattle()) return;
  PlaySfx(INGAME_SFX::PAUSE);
  OpenPausePopup();
}

void IngameView::OpenPausePopup() {
  UICamera::EnableProcessTouch = true;
  if (IsShown(PopupPauseContinue)) CancelContinue();
  PopupPanel.Show(true);
  ActivateMenu();
  Pause();
}

void IngameView::ActivateMenu() {
  if (!PopupPause) return;
  using enum IngamePaused::LEAGUE_TYPE;
  if (RhythmPorts::IsVimbrelLeague()) return PopupPause->SetActive(IngamePaused::ACTIVE::ACTIVATES, Vimbrel, 0);
  RhythmPorts::RechargeHeadphone();
  PopupPause->SetActive(IngamePaused::ACTIVE::ACTIVATES, Weekly, RhythmPorts::Headphone());
}

void IngameView::CancelContinue() {
  Wait::Stop(PauseContinueHandle);
  PauseContinueHandle = nullptr;
  bool isStillThatBeep = PauseContinueAudioHandle != -1 &&
                         MiniAudioCS::GetUniqueKey(PauseContinueAudioHandle) == PauseContinueAudioHandleUniqueKey;
  if (isStillThatBeep) MiniAudioCS::Stop(PauseContinueAudioHandle);
  PauseContinueAudioHandle = PauseContinueAudioHandleUniqueKey = -1;
  PopupPauseContinue.Show(false);
}

void IngameView::OnClickResume() {
  if (BtnPause) BtnPause->PressColor(false);
  UICamera::EnableProcessTouch = false;
  PauseContinueAudioHandle = PlaySfx(INGAME_SFX::RESUMEBEEP);
  PauseContinueAudioHandleUniqueKey =
      PauseContinueAudioHandle == -1 ? -1 : MiniAudioCS::GetUniqueKey(PauseContinueAudioHandle);
  if (PopupPause) PopupPause->SetActive(IngamePaused::ACTIVE::DEACTIVATES, IngamePaused::LEAGUE_TYPE::Weekly, 0);
  PopupPauseContinue.AnimationPlayAndShow(true, true);
  PauseContinueHandle = Wait::Active(3, true, Action(this, &IngameView::OnContinueEnd));
}

void IngameView::OnContinueEnd() {
  PauseContinueHandle = nullptr;
  PauseContinueAudioHandle = PauseContinueAudioHandleUniqueKey = -1;
  PopupPauseContinue.Show(false);
  PopupPanel.Show(false);
  Resume();
}

// --- What the buttons ask of the play scene.

bool IngameView::HasRetryVoice() const {
  return VoiceControl::IsVoiceUse(isChallengeMission ? VoiceType::Challenge_Retry : VoiceType::Game_Retry);
}

void IngameView::OnClickGameRestart() {
  bool mayRetry = RhythmPorts::IsVimbrelLeague() || RhythmPorts::Headphone() > 0;
  if (!mayRetry || !HasRetryVoice()) PlaySfx(INGAME_SFX::CANCEL);
  if (mayRetry)
    DoEvent(EVENT::Restart, object());
  else
    PopupPause->SetActive(IngamePaused::ACTIVE::ERRORPOPUP, IngamePaused::LEAGUE_TYPE::Weekly, 0);
}

void IngameView::OnClickLobbyCheck() {
  PlaySfx(INGAME_SFX::CANCEL);
  PopupPause->SetActive(IngamePaused::ACTIVE::LOBBYPOPUP, IngamePaused::LEAGUE_TYPE::Weekly, 0);
}

void IngameView::Leave(EVENT event) {
  PlaySfx(INGAME_SFX::CANCEL);
  DoEvent(event, object());
}
void IngameView::OnClickGameRestartError() { Leave(EVENT::Error); }
void IngameView::OnClickLobby() { Leave(EVENT::Lobby); }
void IngameView::OnClickSelectMusic() { Leave(EVENT::SelectMusic); }

void IngameView::OnClickRetry() {
  if (!HasRetryVoice()) PlaySfx(INGAME_SFX::CANCEL);
  DoEvent(EVENT::Retry, object());
}

// --- Game over.

void IngameView::OnGameOver() {
  if (IsShown(PopupGameOver) || std::exchange(IsGameOver, true)) return;
  UICamera::EnableProcessTouch = true;
  if (auto button = BtnPause ? BtnPause->object()->get<BoxCollider>() : nullptr) button->setEnabled(false);
  Pause();
  DoEvent(EVENT::Gameover, object());
}

void IngameView::ShowGameOverPopup() {
  if (!PlayVoice(isChallengeMission ? VoiceType::Challenge_Game_Over : VoiceType::Game_Over))
    PlaySfx(INGAME_SFX::GAMEOVER);
  PopupPanel.Show(true);
  PopupGameOver.AnimationPlayAndShow(true, true);
  if (PopupPause) PopupPause->SetActive(IngamePaused::ACTIVE::DEACTIVATES, IngamePaused::LEAGUE_TYPE::Weekly, 0);
  PopupPauseContinue.Show(false);
}

// --- The Back key.

void IngameView::OnBack() {
  if (State == STATE::EndingRaveFinal || State == STATE::Ending) return;
  if (IsSyncMode) return SyncModeOnBackDel();
  if (RhythmPorts::IsMusicBattle()) return;
  if (IsShown(PopupGameOver)) return Leave(EVENT::SelectMusic);
  if (!IsPauseShown()) return OnPauseButton();
  if (PopupPause->GetActiveType() == IngamePaused::ACTIVE::LOBBYPOPUP)
    ActivateMenu();
  else
    OnClickResume();
}
