#include "rhythm/screens/ingame_paused.h"

#include "app/texts/locale.h"
#include "rhythm/ports.h"

COMPONENT(IngamePaused)

namespace {

void SetSprite(const Ref<UISprite>& sprite, std::string_view name) {
  if (sprite) sprite->SetSpriteName(name);
}

}  // namespace

void IngamePaused::Rebuild() {
  bool isKorean = LocaleControl::LanguageBuiltInType() == Language::koKR;
  SetSprite(textObj, isKorean ? "Ingametext_kr" : "Ingametext_en");
  SetSprite(errorPopupTextObj, isKorean ? "error_text_kr" : "error_text_en");
  SetSprite(mypayImg, "icon_hp");
  SetSprite(useRetryPayImg, "icon_hp");
  for (auto* part :
       {&lobbyPopupObj, &pausePopupObj, &pauseObj, &starLeaguePopupObj, &pauseRetryLockBtnObj, &errorPopupObj})
    part->Rebuild(false);
  if (RhythmPorts::HasHiddenGame()) headphoneNumObj.Show(false);
  activeType = ACTIVE::DEACTIVATES;
}

void IngamePaused::SetActive(ACTIVE type, LEAGUE_TYPE league, int32_t myCashCount) {
  activeType = type;
  if (type == ACTIVE::ACTIVATES) {
    leagueType = league;
    if (payCount) payCount->SetValue(uint32_t(std::max(myCashCount, 0)));
    bool isHiddenGame = RhythmPorts::HasHiddenGame();
    if (isHiddenGame) headphoneNumObj.Show(false);
    LockRetry(myCashCount == 0 || isHiddenGame);
  }
  pausePopupObj.Show(type == ACTIVE::ACTIVATES);
  lobbyPopupObj.Show(type == ACTIVE::LOBBYPOPUP);
  errorPopupObj.Show(type == ACTIVE::ERRORPOPUP);
  pauseObj.Show(type != ACTIVE::DEACTIVATES);
}

void IngamePaused::LockRetry(bool isLocked) {
  pauseRetryLockBtnObj.Show(isLocked);
  if (btnActive) btnActive->setEnabled(!isLocked);
}

void IngamePaused::SetUsePay() {
  if (activeType == ACTIVE::ACTIVATES && payCount && payCount->Value() > 0) payCount->SetValue(payCount->Value() - 1);
}

void IngamePaused::RefreshHeadphoneCount(int32_t count) {
  bool isMenu = pausePopupObj && pausePopupObj.gameObject->activeSelf() && activeType == ACTIVE::ACTIVATES;
  if (!isMenu || !payCount || payCount->Value() == uint32_t(count)) return;
  payCount->SetValue(uint32_t(std::max(count, 0)));
  bool isLocked = pauseRetryLockBtnObj && pauseRetryLockBtnObj.gameObject->activeSelf();
  if (isLocked && allowRetry) LockRetry(false);
}
