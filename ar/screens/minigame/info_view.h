#pragma once
#include "app/texts/locale.h"
#include "ar/screens/minigame/mini_game_sub_view.h"

// The first panel of the mini-game: its rules, and the button that starts it.
class ARMiniGameSubView_Info : public ARMiniGameSubView {
 public:
  struct Param : ARMiniGameSubView::Param {
    const LocalePopupControl::Data* localeData = nullptr;  // the texts of a popup
    OnClick onClickStartButton;
  };

  Ref<Label> infoHeaderText, infoContext, infoBtnText;
  Ref<Object> miniGameStartBtnObj;
  Ref<Animation> infoPopupAppearAnim;

  void Open(Shared<Param>);
  void OnClickStart();
  bool IsInfoPopupAppearAnimCompleted() const { return !infoPopupAppearAnim->isPlaying(); }

  FIELDS(ARMiniGameSubView_Info, ARMiniGameSubView, infoHeaderText, infoContext, infoBtnText, miniGameStartBtnObj,
         infoPopupAppearAnim, OnClickStart)

 private:
  Shared<Param> paramBuffer_;
};
