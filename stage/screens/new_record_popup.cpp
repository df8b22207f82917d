#include "stage/screens/new_record_popup.h"

#include "content/managed.h"
#include "wallet/special_user_control.h"

COMPONENT(NewRecordPopup)
static Layouts::For<NewRecordPopup> popup{"Prefabs/Popup/Custom/Popup_New_Record"};

void NewRecordPopup::OnRefresh() {
  Popup::OnRefresh();
  auto params = GetParam<Params>();
  if (!params) return;
  profile->UpdateFace(params->profilePath, false);
  nickname->SetNickName(SpecialUserControl::GetNickNameParam(params->nickname, params->specialUserCode));
  leagueClass->SetIndex(params->trophyIndex);
  leagueClass->className->text = params->className;
  leagueClass->object()->setActive(!params->className.empty());
  WWWManaged::SetCdnTexture(album, params->albumPath, nullptr, {}, false);
  musicName->text = params->musicName;
  score->text = params->score;
  if (iconLight) iconLight->setActive(params->isWorldRecord);
  startTask(LockUntilOpened());
}

Task NewRecordPopup::LockUntilOpened() {
  auto lock = [this](bool isLocked) {
    btnOk.SetInteractable(!isLocked);
    if (auto& params = GetParam()) params->backBtnLock = isLocked;
  };
  lock(true);
  do co_await endOfFrame();
  while (anim->animation->isPlaying());
  lock(false);
}

void NewRecordPopup::whenDestroyed() {
  if (album) album->texture = nullptr;
  Popup::whenDestroyed();
}
