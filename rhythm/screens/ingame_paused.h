#pragma once
#include "app/scenes/nview.h"
#include "widgets/displays/ui_number.h"
#include "widgets/widget_ui_cache.h"

// The menu of a paused play: go on, try again, choose another song, leave. It shows one of its pages at a time.
class IngamePaused : public NView {
 public:
  enum class ACTIVE : int32_t { ACTIVATES, DEACTIVATES, LOBBYPOPUP, ERRORPOPUP };
  enum class LEAGUE_TYPE : int32_t { Weekly, Vimbrel, Arena };

  void Rebuild();                                            // hidden, in the player's language
  void SetActive(ACTIVE, LEAGUE_TYPE, int32_t myCashCount);  // headphones: each retry costs one
  ACTIVE GetActiveType() const { return activeType; }
  void SetPausePopup(bool isShown) { pausePopupObj.Show(isShown); }
  void SetUsePay();  // one headphone less
  void RefreshHeadphoneCount(int32_t count);

  WidgetUICache pauseObj;              // all of it
  WidgetUICache pausePopupObj;         // the menu
  WidgetUICache starLeaguePopupObj;    // never shown
  WidgetUICache lobbyPopupObj;         // really leave?
  WidgetUICache pauseRetryLockBtnObj;  // covers the retry button
  WidgetUICache errorPopupObj;         // not enough headphones
  WidgetUICache headphoneNumObj;
  Ref<UISprite> textObj, errorPopupTextObj, mypayImg, useRetryPayImg;
  Ref<UINumber> payCount;
  Ref<BoxCollider> btnActive;  // of the retry button
  bool allowRetry = true;
  FIELDS(IngamePaused, NView, pauseObj, pausePopupObj, starLeaguePopupObj, lobbyPopupObj, pauseRetryLockBtnObj,
         errorPopupObj, headphoneNumObj, textObj, errorPopupTextObj, mypayImg, useRetryPayImg, payCount, btnActive,
         allowRetry)

 private:
  ACTIVE activeType = ACTIVE::DEACTIVATES;
  LEAGUE_TYPE leagueType = LEAGUE_TYPE::Weekly;
  void LockRetry(bool);
};
