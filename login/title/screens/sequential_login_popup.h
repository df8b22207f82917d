#pragma once
#include "app/popups/popup.h"
#include "foundation/types.h"

// "Custom/Popup_Sequential_Login": counts down until the player is let in, then closes.
class SequentialLoginPopup : public Popup {
 public:
  struct Params : PopupParams {
    std::string waitTitleText;
    std::string minutesSTR, secondsSTR;  // "{0} min"
    std::function<DateTime()> getCurrentTimeFunc;
    DateTime endTime;
    std::function<void()> onWaitEndEventListener;
  };

  Ref<Label> waitTitle, remainingTime;

  void OnBuild() override;
  FIELDS(SequentialLoginPopup, Popup, waitTitle, remainingTime)

 private:
  Task CountDown(Shared<Params>);
  TaskHandle countDown_;
};
