#include "stage/loading/play_switches.h"

#include "events/hub/collect_event_control.h"
#include "login/login_control.h"
#include "net/key_vault.h"
#include "rhythm/ingame_view.h"
#include "stage/missions.h"
#include "stage/tutorial_control.h"

using namespace GameControl;

void SelectBuiltInMusic() {
  if (PlayMode == PLAYMODE_TYPE::AutoSync) SetSelectedMusicCode(KeyVault::GameControlDataInfo().musicAutoSync);
  if (PlayMode == PLAYMODE_TYPE::Tutorial) SetSelectedMusicCode(KeyVault::InGameTutorialInfo().musicCode);
}

void SetPlaySwitches() {
  using View = IngameView;
  bool isSync = PlayMode == PLAYMODE_TYPE::AutoSync, isLesson = PlayMode == PLAYMODE_TYPE::Tutorial;
  bool isUsual = !isSync && !isLesson;  // else an overlay drives the play, and little else is shown

  if (isUsual) View::EnableHud = true;
  for (auto* isOn : {&View::EnableMiss, &View::EnableJudgement, &View::EnableCoolbomb, &View::EnableCoolbombLong,
                     &View::EnableNoteGuide, &View::EnableCardAction, &View::EnableAnalytics, &View::EnableNetwork})
    *isOn = true;
  for (auto* isOn : {&View::EnableLeftHud, &View::EnableRightHud, &View::EnableCardData, &View::EnableCardBonus,
                     &View::EnableTopScore, &View::EnableMission, &View::EnableRaveAndGauge, &View::EnableRaveFx,
                     &View::EnableRaveParticle, &View::EnableThemeBonus})
    *isOn = isUsual;
  View::EnableCardChange = !isSync;
  View::IsCustomMode = !isUsual;
  View::IsSyncMode = isSync;
  View::IsTutorialPlay = isUsual ? !TutorialControl::IsCompleted() : isLesson;
  View::IsInvincible = !isUsual || !TutorialControl::IsCompleted();
  View::IsLogin = LoginControl::IsLogined();
  View::EnableCollectEvent = PlayMode == PLAYMODE_TYPE::Game && !IsVimbrelLeague() &&
                             !ChallengeMission::IsMision(SelectedMusicCode(), SelectedDifficult()) &&
                             CollectEventControl::IsItemCollectTime();
}
