#pragma once
#include "app/popups/popup.h"

// "System/Popup_RemainTime_Notice_1Btn": a notice with a clock that runs down.
class RemainTimePopup : public Popup {
 public:
  struct Param : PopupParams {
    std::string remainTimeTitle;  // stands before the clock
    std::string timeFormat;       // of hours, minutes and seconds; empty: 26:03:04
    DateTime EndTime;             // unset or over: there is no clock
  };

  void OnBuild() override;
  void eachFrame() override;

  Ref<Object> timeBase;
  Ref<Label> remainTimeTitle, remainTime;
  FIELDS(RemainTimePopup, Popup, timeBase, remainTimeTitle, remainTime)

 private:
  bool timeActive_ = false;
  int64_t shownSecond_ = -1;  // of the server's time
  void Tick();
};
