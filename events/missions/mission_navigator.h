#pragma once
#include "app/texts/flow_title.h"

// A strip in the lobby with one mission of a special event.
class MissionNavigator : public View {
 public:
  struct Params {
    std::string title, subTitle;
    bool isRewardOn = false;  // its reward waits
    std::function<void()> clickedCallback;
  };
  using View::Refresh;
  void Refresh(const Params&);
  void OnGo();

  Ref<FlowTitle> title, subtitle;
  Ref<Object> goBtnObj, rewardBtnObj;
  FIELDS(MissionNavigator, View, title, subtitle, goBtnObj, rewardBtnObj, OnGo)

 private:
  std::function<void()> clicked_;
};
