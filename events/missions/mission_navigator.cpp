/*
 * Shows a mission's title and subtitle with one of two buttons, and passes a touch on to the
 * callback of the last Refresh.
 */
#include "events/missions/mission_navigator.h"

#include "app/texts/locale.h"
#include "ui/ui_cache.h"

COMPONENT(MissionNavigator)

void MissionNavigator::Refresh(const Params& p) {
  clicked_ = p.clickedCallback;
  title->SetText(p.title);
  subtitle->SetText(p.subTitle);
  goBtnObj->setActive(!p.isRewardOn);
  rewardBtnObj->setActive(p.isRewardOn);
  ButtonCache(goBtnObj).SetText(LocaleControl::GetString(40103089));
  ButtonCache(rewardBtnObj).SetText(LocaleControl::GetString(40103090));
}

void MissionNavigator::OnGo() {
  // The copy stays alive even if the callback calls Refresh.
  if (auto clicked = clicked_) clicked();
}
